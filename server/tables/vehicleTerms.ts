import { index, integer, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, id, yuan } from './columns'

/** Four tiers or none: from 7, 14, 21 and 28 days. */
export const longRentDiscounts = sqliteTable('lb_long_rent_discount', {
  lbVehicleId: text('lb_vehicle_id').notNull(),
  /** 1 to 4 */
  lbType: integer('lb_type').notNull(),
  /** In tenths of the price: 8.5 = 85 % */
  lbProportion: real('lb_proportion').notNull(),
}, table => [primaryKey({ columns: [table.lbVehicleId, table.lbType] })])

/** The owner's own policies: a flag of 2 = there is one, then its price per day, its photo and its last day. */
export const vehicleInsurances = sqliteTable('lb_vehicle_insurance', {
  lbVehicleId: text('lb_vehicle_id').primaryKey(),
  lbIfDaoQiang: code('lb_if_dao_qiang'),
  lbDaoQiang: yuan('lb_dao_qiang'),
  lbDaoQiangImg: text('lb_dao_qiang_img'),
  lbDaoQiangExpireDate: text('lb_dao_qiang_expire_date'),
  lbIfCarDamageInsurance: code('lb_if_car_damage_insurance'),
  lbCarDamageInsurance: yuan('lb_car_damage_insurance'),
  lbCarDamageInsuranceImg: text('lb_car_damage_insurance_img'),
  lbCarDamageInsuranceExpire: text('lb_car_damage_insurance_expire'),
  lbIfTertiumQuid: code('lb_if_tertium_quid'),
  lbTertiumQuid: yuan('lb_tertium_quid'),
  lbTertiumQuidImg: text('lb_tertium_quid_img'),
  lbTertiumQuidExpireDate: text('lb_tertium_quid_expire_date'),
  lbIfRidingAccident: code('lb_if_riding_accident'),
  lbRidingAccident: yuan('lb_riding_accident'),
  lbRidingAccidentImg: text('lb_riding_accident_img'),
  lbRidingAccidentExpireDate: text('lb_riding_accident_expire_date'),
})

export const ridingEquipment = sqliteTable('lb_riding_equipment', {
  id: id(),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  lbRidingEquipmentName: text('lb_riding_equipment_name').notNull(),
  lbRidingEquipmentBrand: text('lb_riding_equipment_brand'),
  lbRidingEquipmentSize: text('lb_riding_equipment_size'),
  lbRidingEquipmentRent: yuan('lb_riding_equipment_rent').notNull(),
  lbRidingEquipmentImg: text('lb_riding_equipment_img'),
}, table => [index('equipment_vehicle').on(table.lbVehicleId)])

export const notRentTimes = sqliteTable('lb_vehicle_not_rent_time', {
  id: id(),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  lbNotRentStartTime: text('lb_not_rent_start_time').notNull(),
  lbNotRentEndTime: text('lb_not_rent_end_time').notNull(),
}, table => [index('not_rent_vehicle').on(table.lbVehicleId, table.lbNotRentStartTime)])

/** A vehicle's configuration items, replaced as a whole. Their keys have no word breaks on the wire. */
export const allocationItems = sqliteTable('lb_allocation_item', {
  vehicleid: text('vehicleid').notNull(),
  position: integer('position').notNull(),
  allocalname: text('allocalname').notNull(),
  allocaldetails: text('allocaldetails').notNull(),
  /** 1 one of the fixed items, 2 the owner's own */
  customstate: code('customstate'),
}, table => [primaryKey({ columns: [table.vehicleid, table.position] })])
