import { index, integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id, yuan } from './columns'

/** Riding gear as an order rented it, whatever the vehicle offers later. */
interface OrderedEquipment {
  id: string
  lb_riding_equipment_name: string
  lb_riding_equipment_rent: number
  /** Paid for the whole period */
  lb_equipment_money: number
}

/** The period that a relet (status 5) or a change of period (status 23) asks for; before it is paid, what will be asked for. */
export interface AskedPeriod {
  /** Names this request in its payment: only the newest one can be paid */
  no: string
  lbStartTime: string
  lbEndTime: string
  /** The new duration, as "3天 2小时" */
  lbUpdateTime: string
  /** 1 = `lbMoney` goes back to the tenant, 2 = the tenant has paid it */
  lbType: 1 | 2
  lbMoney: number
  /** By how much each part of the order's price changes */
  bill: { rent: number; gear: number[]; insurances: number[]; total: number }
}

const money = <Name extends string>(name: Name) => yuan<Name>(name).notNull().$default(() => 0)

/** One rental, in the status that `lbStatus` (1 to 25) tells. What it needs of the vehicle it keeps for itself. */
export const orders = sqliteTable('lb_order', {
  id: id(),
  lbOrderNo: text('lb_order_no').notNull().unique(),
  /** The confirmation page's key: the same page orders only once */
  orderKey: text('order_key').unique(),
  lbStatus: code('lb_status'),
  createTime: createTime(),

  lbTenantId: text('lb_tenant_id').notNull(),
  /** Who deals with the tenant: always one person, under the two names that pages read */
  lbOwnerId: text('lb_owner_id').notNull(),
  lbUploadPeopleId: text('lb_upload_people_id').notNull(),
  /** Whose wallet has the owner's part: the publisher, or the owner of the merchant they work for */
  earnerId: text('earner_id').notNull(),
  /** The merchant's store that it was rented from, and who had published the motorcycle there. Both stay, whatever becomes of them. */
  storeId: text('store_id'),
  publisherId: text('publisher_id').notNull(),
  /** What it has brought `earnerId`, and since when this is free; until then empty */
  earned: yuan('earned'),
  earnedTime: text('earned_time'),
  /** The area partners who share in the platform's fee since then: who had invited the publisher, and the tenant */
  publisherPartnerId: text('publisher_partner_id'),
  tenantPartnerId: text('tenant_partner_id'),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  lbVehicleName: text('lb_vehicle_name').notNull().$default(() => ''),
  lbVehicleImg: text('lb_vehicle_img').notNull().$default(() => ''),
  lbVehiclePlate: text('lb_vehicle_plate').notNull().$default(() => ''),
  lbIfRentableVendibility: code('lb_if_rentable_vendibility'),
  /** Service-fee port: the platform's share of the rent */
  lbUploadingEntrance: code('lb_uploading_entrance', 0),
  lbDailyLimitDistance: integer('lb_daily_limit_distance'),

  lbCollectionTime: text('lb_collection_time').notNull(),
  lbReturnTime: text('lb_return_time').notNull(),
  lbOwnerRealityReturnTime: text('lb_owner_reality_return_time'),
  /** When the tenant last asked for a relet, for another period or to cancel */
  requestTime: text('request_time'),
  askedPeriod: text('asked_period', { mode: 'json' }).$type<AskedPeriod>(),

  /** 1 WeChat mini-program, 2 Alipay, 3 WeChat app */
  lbPayType: code('lb_pay_type', 3),
  /** Rent per day, and of the whole period */
  lbVehicleRent: yuan('lb_vehicle_rent').notNull(),
  lbVehicleSumRent: yuan('lb_vehicle_sum_rent').notNull(),
  /** The discount of a long rent, in tenths that are paid; 0 = none */
  longRent: real('long_rent').notNull().$default(() => 0),
  lbVehicleServiceCharge: money('lb_vehicle_service_charge'),
  lbVehicleCarDeposit: money('lb_vehicle_car_deposit'),
  lbVehicleIllegalDeposit: money('lb_vehicle_illegal_deposit'),
  lbVehicleRealityPayDeposit: money('lb_vehicle_reality_pay_deposit'),
  /** The whole amount, paid or to be paid */
  lbPracticalMoney: yuan('lb_practical_money').notNull(),
  lbChangePriceBefore: yuan('lb_change_price_before'),
  /** 1 = the tenant may act on the unpaid order */
  lbRenterType: code('lb_renter_type'),

  /** Violation deposit: 1 taken over from an earlier order, 2 paid with this one */
  lbIllegalDepositIf: integer('lb_illegal_deposit_if'),
  /** The order that it was taken over from */
  depositFrom: text('deposit_from'),
  /** 1 held, 2 refunded, or taken over by the later order `depositTo` */
  lbIllegalDepositType: integer('lb_illegal_deposit_type'),
  depositTo: text('deposit_to'),
  /** 1 = the vehicle deposit is refunded through the order */
  lbIfDepositRefund: code('lb_if_deposit_refund', 2),
  /** What the tenant gets back of the two deposits, and of everything when the order comes to nothing */
  lbDeposit: yuan('lb_deposit'),
  lbIllegalDeposit: yuan('lb_illegal_deposit'),
  lbTenantRefund: yuan('lb_tenant_refund'),
  /** What a late cancellation costs the tenant besides the premiums; 0 where the owner has waived it */
  penalty: yuan('penalty'),

  /** The four insurances: 1 not bought, 2 bought; copies; price of a copy for a day; premium; 2 = the owner's policy */
  lbIfRidingInsurance: code('lb_if_riding_insurance'),
  lbIfRidingInsuranceNum: code('lb_if_riding_insurance_num', 0),
  lbIfRidingInsuranceUnitPrice: money('lb_if_riding_insurance_unit_price'),
  lbIfRidingInsuranceMoney: money('lb_if_riding_insurance_money'),
  ifRidingInsurancePlatform: code('if_riding_insurance_platform'),
  lbIfCarDamageInsurance: code('lb_if_car_damage_insurance'),
  lbIfCarDamageInsuranceNum: code('lb_if_car_damage_insurance_num', 0),
  lbIfCarDamageUnitPrice: money('lb_if_car_damage_unit_price'),
  lbIfCarDamageInsuranceMoney: money('lb_if_car_damage_insurance_money'),
  ifCarDamageInsurancePlatform: code('if_car_damage_insurance_platform'),
  lbIfThreeInsurance: code('lb_if_three_insurance'),
  lbIfThreeInsuranceNum: code('lb_if_three_insurance_num', 0),
  lbIfThreeUnitPrice: money('lb_if_three_unit_price'),
  lbIfThreeInsuranceMoney: money('lb_if_three_insurance_money'),
  ifThreeInsurancePlatform: code('if_three_insurance_platform'),
  lbIfDaoqiangInsurance: code('lb_if_daoqiang_insurance'),
  lbIfDaoqiangInsuranceNum: code('lb_if_daoqiang_insurance_num', 0),
  lbIfDaoqiangUnitPrice: money('lb_if_daoqiang_unit_price'),
  lbIfDaoqiangInsuranceMoney: money('lb_if_daoqiang_insurance_money'),
  ifDaoqiangInsurancePlatform: code('if_daoqiang_insurance_platform'),

  /** 2 = with riding gear, listed in `equipments` */
  lbIfRidingEquipment: code('lb_if_riding_equipment'),
  equipments: text('equipments', { mode: 'json' }).$type<OrderedEquipment[]>().notNull().$default(() => []),

  /** Odometer and photos at the pick-up (renter) and at the return (owner) */
  lbRenterVehicleMileage: real('lb_renter_vehicle_mileage'),
  lbRenterMileageImg: text('lb_renter_mileage_img'),
  lbRenterCarDamageImg: text('lb_renter_car_damage_img'),
  lbRenterEquipmentImg: text('lb_renter_equipment_img'),
  lbOwnerVehicleMileage: real('lb_owner_vehicle_mileage'),
  lbOwnerMileageImg: text('lb_owner_mileage_img'),
  lbOwnerCarDamageImg: text('lb_owner_car_damage_img'),
  lbOwnerEquipmentImg: text('lb_owner_equipment_img'),

  /** Extra charge at the return: 2 too late, 3 too far */
  lbIfOvertimeOutrange: code('lb_if_overtime_outrange'),
  lbIfOvertimeOutrangeMoney: yuan('lb_if_overtime_outrange_money'),
  lbIfOvertimeNum: text('lb_if_overtime_num'),
  lbIfOvertimePrice: yuan('lb_if_overtime_price'),
  /** Make-up payment after the return: 1 too late, 2 too far */
  lbRepairType: integer('lb_repair_type'),
  lbRepairPayMoney: yuan('lb_repair_pay_money'),
  lbRepairOrderNo: text('lb_repair_order_no').unique(),

  /** 1 not yet evaluated, 2 evaluated */
  lbIfComment: code('lb_if_comment'),
  /** 1 = the vehicle has been sold to this tenant */
  lbVehicleSale: code('lb_vehicle_sale', 0),
  /** 2 the tenant may buy the vehicle, 3 the owner has offered it */
  lbVehicleStatus: integer('lb_vehicle_status'),
  /** Rent still charged to a tenant who buys, in per cent */
  lbDiscount: integer('lb_discount'),
}, table => [
  index('order_tenant').on(table.lbTenantId, table.createTime),
  index('order_owner').on(table.lbOwnerId, table.createTime),
  index('order_earner').on(table.earnerId, table.earnedTime, table.id, table.lbStatus),
  // These sum up what a store or a person has earned without reading the orders.
  index('order_store').on(table.storeId, table.earnedTime, table.id, table.earned),
  index('order_publisher').on(table.publisherId, table.earnedTime, table.id, table.storeId, table.earned),
  index('order_vehicle').on(table.lbVehicleId, table.lbStatus, table.lbCollectionTime),
  index('order_status').on(table.lbStatus, table.createTime),
])

export type Order = typeof orders.$inferSelect
