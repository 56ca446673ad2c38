import { sql, type SQLWrapper } from 'drizzle-orm'
import { index, integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { stamp } from '../time'
import { code, createTime, id, yuan } from './columns'

export const vehicleTypes = sqliteTable('lb_vehicle_type', { id: id(), lbName: text('lb_name').notNull() })

export const vehicleBrands = sqliteTable('lb_vehicle_brand', { id: id(), lbName: text('lb_name').notNull() })

/** What a seller can promise the buyer. */
export const promises = sqliteTable('lb_promise', { id: id(), promisename: text('promisename').notNull() })

/** What a search looks through. The index of the lists holds it ready; another wording of it here would not be found there. */
export const searchedText = ({ lbVehicleName, lbDispatchVarAddress }: Record<'lbVehicleName' | 'lbDispatchVarAddress', SQLWrapper>) =>
  sql`lower(replace(${lbVehicleName}, ' ', '') || coalesce(${lbDispatchVarAddress}, ''))`

/**
 * A motorcycle for rent, for sale or for both. Lists show those with `lbVehicleAudit` 2 and `lbIsShelf` 1, for sale only
 * while `lbIfReserve` is 1.
 */
export const vehicles = sqliteTable('lb_vehicle', {
  id: id(),
  lbUploadingUserId: text('lb_uploading_user_id').notNull(),
  lbVehicleName: text('lb_vehicle_name').notNull(),
  lbVehicleType: text('lb_vehicle_type'),
  lbVehicleBrand: text('lb_vehicle_brand'),
  lbDisplacement: integer('lb_displacement'),
  lbVehiclePlate: text('lb_vehicle_plate'),
  lbLicensePlateTime: text('lb_license_plate_time'),

  /** 0 sale only, 1 rent only, 2 both */
  lbIfRentableVendibility: code('lb_if_rentable_vendibility'),
  /** The form that made it and edits it: 1 rental, 2 sale */
  lbIfVendibilityRentable: code('lb_if_vendibility_rentable'),
  /** Of a vehicle for sale: 1 sale only, 2 rent too */
  lbIfOnlySell: integer('lb_if_only_sell'),
  /** Service-fee port: 0 none, 1 8.8 %, 2 18.8 % */
  lbUploadingEntrance: code('lb_uploading_entrance', 0),
  /** 1 = stands in the merchant garage */
  type2: text('type2'),

  /** 1 under review, 2 approved, 3 rejected */
  lbVehicleAudit: code('lb_vehicle_audit'),
  /** Waits for the staff's next look since then */
  reviewSince: text('review_since'),
  /** 1 on the shelf, 2 off */
  lbIsShelf: code('lb_is_shelf'),
  shelfTime: text('shelf_time').notNull().$default(() => stamp()),
  /** 1 free, 2 rented out */
  lbIfRent: code('lb_if_rent'),
  /** 1 on sale, 2 sold */
  lbIfReserve: code('lb_if_reserve'),
  /** 1 = was a gift */
  donation: code('donation', 0),
  /** Since then only its orders know it */
  deletedTime: text('deleted_time'),
  /** 2 = run by the platform itself */
  lbIfAutotrophy: code('lb_if_autotrophy'),

  lbProvince: text('lb_province'),
  lbCity: text('lb_city'),
  lbCounty: text('lb_county'),
  lbDispatchVarAddress: text('lb_dispatch_var_address'),
  lng: real('lng'),
  lat: real('lat'),

  lbVehicleDailyRent: yuan('lb_vehicle_daily_rent'),
  /** The rent before it was lowered, else empty */
  lbOriginalPrice: yuan('lb_original_price'),
  lbDeposit: yuan('lb_deposit'),
  /** Paid once with each order, for the papers */
  lbVehicleServiceCharge: yuan('lb_vehicle_service_charge'),
  lbRentDay: integer('lb_rent_day'),
  lbDailyLimitDistance: integer('lb_daily_limit_distance'),
  /** 2 = `longRentDiscounts` has its four tiers */
  lbIfDiscounts: code('lb_if_discounts'),

  lbVehiclePurchasePrice: yuan('lb_vehicle_purchase_price'),
  lbVehicleRollOutPrice: yuan('lb_vehicle_roll_out_price'),
  lbVehicleMileage: integer('lb_vehicle_mileage'),
  lbVehicleTransferNum: integer('lb_vehicle_transfer_num'),
  /** Rent still charged to a renter who buys: 1 none, 2 to 4 = 10 to 30 % */
  lbDiscountsId: text('lb_discounts_id'),

  lbVehicleImg: text('lb_vehicle_img'),
  lbVehicleImgs: text('lb_vehicle_imgs'),
  lbLocalityImage: text('lb_locality_image'),
  lbVehicleDrivingLicense: text('lb_vehicle_driving_license'),
  /** Ids of the seller's service promises, joined by "," */
  lbPromise: text('lb_promise'),
  lbRemark: text('lb_remark'),
  lbVehicleCondition: text('lb_vehicle_condition'),
  /** JSON text of `{ config_name, select }` entries; ABS first, phone holder second */
  lbVehicleConfiguration: text('lb_vehicle_configuration'),
  lbVehicleOtherConfiguration: text('lb_vehicle_other_configuration'),
  createTime: createTime(),
}, table => [
  index('vehicle_city').on(table.lbCity, table.lbIsShelf, table.shelfTime),
  // Has all that the lists sort and choose by, so that of thousands only the vehicles shown are read.
  index('vehicle_list').on(
    table.lbIsShelf, table.lbVehicleAudit, table.lbCity, table.lbIfRentableVendibility, table.lbVehicleDailyRent, table.lbProvince,
    table.lbCounty, table.lbIfVendibilityRentable, table.lbOriginalPrice, table.lbDeposit, table.lbDisplacement, table.lbVehicleRollOutPrice,
    table.lbVehiclePurchasePrice, table.lbVehicleType, table.lbUploadingUserId, table.type2, table.lbIfReserve, table.shelfTime, table.lat, table.lng, table.id,
    searchedText(table),
  ),
  index('vehicle_owner').on(table.lbUploadingUserId, table.createTime),
  index('vehicle_plate').on(table.lbVehiclePlate),
  index('vehicle_review').on(table.reviewSince),
])

/** An owner wants to give the vehicle to another user, who has not answered yet. The newest offer counts. */
export const vehicleTransfers = sqliteTable('lb_vehicle_transfer', {
  id: id(),
  vehicleId: text('vehicle_id').notNull().unique(),
  /** Who has published it, or the owner of the merchant whose it is */
  giverId: text('giver_id').notNull(),
  receiverId: text('receiver_id').notNull(),
}, table => [index('transfer_receiver').on(table.receiverId)])

export type Vehicle = typeof vehicles.$inferSelect
