import { customType, index, integer, primaryKey, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { stamp } from './time'

/**
 * The records of the market. A column's name is its key on the wire in snake_case, its field the one in camelCase, so
 * both spellings of a record come from one row. Ids are texts, times are local "2021-06-01 08:30:00", lists of pictures
 * are their addresses joined by ",". A column may be empty unless it is `notNull`.
 */

/** Yuan in the app, whole fen in the file: sums stay exact. In an SQL expression of your own, count in fen. */
export const yuan = customType<{ data: number; driverData: number }>({
  dataType: () => 'integer',
  toDriver: value => Math.round(value * 100),
  fromDriver: value => value / 100,
})

let made = 0

/** 19 digits that rise with time, so that a newer record has the higher id. */
export const newId = () => `${Date.now()}${String(made++ % 1e6).padStart(6, '0')}`

const id = () => text('id').primaryKey().$default(newId)
const createTime = () => text('create_time').notNull().$default(() => stamp())
/** A code that starts as 1, which mostly means "no". */
const code = <Name extends string>(name: Name, start = 1) => integer(name).notNull().$default(() => start)

// ---------------------------------------------------------------- people

/** What can be counted (rentals, likes, fans, earnings, the held deposit) is counted when a profile is asked for. */
export const users = sqliteTable('lb_user', {
  id: id(),
  lbMobile: text('lb_mobile').unique(),
  /** Never leaves the back end. */
  passwordHash: text('password_hash'),
  lbNickname: text('lb_nickname'),
  lbHeadUrl: text('lb_head_url'),
  lbWechatNickname: text('lb_wechat_nickname'),
  lbWechatUrl: text('lb_wechat_url'),
  lbAlipayNickname: text('lb_alipay_nickname'),
  lbAlipayUrl: text('lb_alipay_url'),
  lbAppOpenid: text('lb_app_openid').unique(),
  lbUnionid: text('lb_unionid'),
  lbAlipayId: text('lb_alipay_id').unique(),
  /** 2 = real name verified */
  lbAuthStatus: code('lb_auth_status', 0),
  lbName: text('lb_name'),
  lbIdCard: text('lb_id_card'),
  /** 1 unknown, 2 male, 3 female */
  lbSex: code('lb_sex'),
  lbStature: integer('lb_stature'),
  lbNowDrivingModel: text('lb_now_driving_model'),
  lbNowModels: text('lb_now_models'),
  /** 0 to 2, or the level's name */
  lbDriveExperience: text('lb_drive_experience'),
  lbLssueDate: text('lb_lssue_date'),
  lbMaxDisplacement: integer('lb_max_displacement'),
  lbAutograph: text('lb_autograph'),
  lbBackgroundImage: text('lb_background_image'),
  lbEmergencyContactName: text('lb_emergency_contact_name'),
  lbEmergencyContactPhone: text('lb_emergency_contact_phone'),
  lbProvince: text('lb_province'),
  lbCity: text('lb_city'),
  lbIdCardUrl: text('lb_id_card_url'),
  lbDrivingLicenceImg: text('lb_driving_licence_img'),
  lbSignaTure: text('lb_signa_ture'),
  /** 1 private owner, 2 merchant, 3 area partner */
  lbIfMerchant: code('lb_if_merchant'),
  /** 1 A, 2 B, 3 C */
  lbMerchantGrade: integer('lb_merchant_grade'),
  /** 2 = Sesame credit authorised */
  lbIfSesameAuthentication: code('lb_if_sesame_authentication'),
  lbSesameCredit: integer('lb_sesame_credit'),
  /** Who brought this user in */
  lbSuperiorId: text('lb_superior_id'),
  /** 2 = the account was deleted */
  ifUserLogout: code('if_user_logout'),
  /** May post nothing until then */
  bannedDuration: text('banned_duration'),
  /** 1 = may ask for invoices */
  invoiceState: code('invoice_state'),
  /** 1 = without the merchant garage */
  isHide: code('is_hide', 0),
  /** 1 = may manage reviews */
  evaluationManage: code('evaluation_manage', 0),
  createTime: createTime(),
}, table => [index('user_unionid').on(table.lbUnionid)])

export type User = typeof users.$inferSelect

export const sessions = sqliteTable('lb_session', {
  tokenHash: text('token_hash').primaryKey(),
  userId: text('user_id').notNull(),
  createTime: createTime(),
}, table => [index('session_user').on(table.userId)])

/** The newest code of a phone is the one that counts. */
export const smsCodes = sqliteTable('lb_sms_code', {
  id: id(),
  lbMobile: text('lb_mobile').notNull(),
  codeHash: text('code_hash').notNull(),
  expireTime: text('expire_time').notNull(),
  triesLeft: code('tries_left', 5),
  used: integer('used', { mode: 'boolean' }).notNull().$default(() => false),
  createTime: createTime(),
}, table => [index('sms_code_mobile').on(table.lbMobile, table.createTime)])

/** Head stores, and their branches below them. Grade and avatar are the user's. */
export const merchants = sqliteTable('lb_merchant', {
  id: id(),
  userId: text('user_id').notNull(),
  /** "0" for a head store, the head store's id for a branch */
  merchantId: text('merchant_id').notNull().$default(() => '0'),
  merchantNumber: text('merchant_number'),
  merchantName: text('merchant_name').notNull(),
  ownerName: text('owner_name'),
  /** 1 single store, 2 multi-store */
  merchantType: code('merchant_type'),
  /** 1 A, 2 B, 3 C */
  merchantGrade: integer('merchant_grade'),
  shopPhoto: text('shop_photo'),
  businessLicense: text('business_license'),
  createTime: createTime(),
}, table => [index('merchant_user').on(table.userId), index('merchant_head').on(table.merchantId)])

export const merchantServices = sqliteTable('lb_merchant_service', {
  id: id(),
  merchantId: text('merchant_id').notNull(),
  serviceName: text('service_name').notNull(),
  serviceIntroduce: text('service_introduce'),
}, table => [index('service_merchant').on(table.merchantId)])

/** A merchant's introduction of itself, block by block. */
export const merchantSections = sqliteTable('lb_merchant_section', {
  merchantId: text('merchant_id').notNull(),
  position: integer('position').notNull(),
  /** 1 text, 2 heading, 3 picture, 4 video */
  sectionType: integer('section_type').notNull(),
  sectionContent: text('section_content').notNull(),
}, table => [primaryKey({ columns: [table.merchantId, table.position] })])

// ---------------------------------------------------------------- vehicles

export const vehicleTypes = sqliteTable('lb_vehicle_type', { id: id(), lbName: text('lb_name').notNull() })

export const vehicleBrands = sqliteTable('lb_vehicle_brand', { id: id(), lbName: text('lb_name').notNull() })

/** What a seller can promise the buyer. */
export const promises = sqliteTable('lb_promise', { id: id(), promisename: text('promisename').notNull() })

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
  /** 1 on the shelf, 2 off */
  lbIsShelf: code('lb_is_shelf'),
  shelfTime: text('shelf_time').notNull().$default(() => stamp()),
  /** 1 free, 2 rented out */
  lbIfRent: code('lb_if_rent'),
  /** 1 on sale, 2 sold */
  lbIfReserve: code('lb_if_reserve'),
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
    table.lbVehiclePurchasePrice, table.lbVehicleType, table.lbUploadingUserId, table.lbIfReserve, table.shelfTime, table.lat, table.lng, table.id,
  ),
  index('vehicle_owner').on(table.lbUploadingUserId, table.createTime),
  index('vehicle_plate').on(table.lbVehiclePlate),
])

export type Vehicle = typeof vehicles.$inferSelect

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

export const vehicleCollects = sqliteTable('lb_vehicle_collect', {
  id: id(),
  userId: text('user_id').notNull(),
  vehicleId: text('vehicle_id').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('collect_once').on(table.userId, table.vehicleId)])

/** Who looked at what: makes a vehicle popular, and tells what somebody likes. */
export const vehicleBrowses = sqliteTable('lb_vehicle_browse', {
  id: id(),
  userId: text('user_id'),
  vehicleId: text('vehicle_id'),
  vehicleTypeId: text('vehicle_type_id'),
  createTime: createTime(),
}, table => [
  index('browse_vehicle').on(table.vehicleId, table.createTime),
  index('browse_user').on(table.userId, table.vehicleTypeId),
])

/**
 * One row for each version of a vehicle's story: the newest approved one is shown, and everybody who wrote one is thanked.
 */
export const vehicleStories = sqliteTable('lb_vehicle_story', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  storydetails: text('storydetails').notNull(),
  picture: text('picture').notNull(),
  userid: text('userid').notNull(),
  username: text('username'),
  headportrait: text('headportrait'),
  /** 1 under review, 2 approved, 3 rejected */
  audit: code('audit'),
  createTime: createTime(),
}, table => [index('story_vehicle').on(table.vehicleid, table.createTime)])

export const vehicleStoryPhotos = sqliteTable('lb_vehicle_story_photo', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  photo: text('photo').notNull(),
  userid: text('userid').notNull(),
  createTime: createTime(),
}, table => [index('story_photo_vehicle').on(table.vehicleid, table.createTime)])

export const vehicleEvaluations = sqliteTable('lb_vehicle_evaluate', {
  id: id(),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  orderId: text('order_id').unique(),
  lbUserId: text('lb_user_id').notNull(),
  lbUserName: text('lb_user_name'),
  lbUserHeadportrait: text('lb_user_headportrait'),
  lbCount: text('lb_count').notNull(),
  lbEvaluateUrl: text('lb_evaluate_url'),
  lbEvaluateTime: text('lb_evaluate_time').notNull().$default(() => stamp()),
  /** Stars, 1 to 5 */
  lbBasicsCarCondition: integer('lb_basics_car_condition').notNull(),
  lbDriveExperience: integer('lb_drive_experience').notNull(),
  lbOwnerAttitude: integer('lb_owner_attitude').notNull(),
  /** 1 good, 2 medium, 3 poor, as `evaluationClass` tells from the stars */
  type: integer('type').notNull(),
}, table => [
  index('evaluation_vehicle').on(table.lbVehicleId, table.type, table.lbEvaluateTime),
  index('evaluation_user').on(table.lbUserId, table.lbEvaluateTime),
])

/** Good from 4 stars on average, poor below 2.5. */
export function evaluationClass(...stars: number[]) {
  const average = stars.reduce((sum, star) => sum + star, 0) / stars.length
  return average >= 4 ? 1 : average >= 2.5 ? 2 : 3
}

export const evaluationLikes = sqliteTable('lb_evaluate_give_like', {
  lbVehicleEvaluateId: text('lb_vehicle_evaluate_id').notNull(),
  lbUserId: text('lb_user_id').notNull(),
}, table => [primaryKey({ columns: [table.lbVehicleEvaluateId, table.lbUserId] })])

export const searchHistories = sqliteTable('lb_search_history', {
  id: id(),
  userid: text('userid').notNull(),
  content: text('content').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('search_once').on(table.userid, table.content)])

// ---------------------------------------------------------------- orders

/** Riding gear as an order rented it, whatever the vehicle offers later. */
export interface OrderedEquipment {
  id: string
  lb_riding_equipment_name: string
  lb_riding_equipment_rent: number
  /** Paid for the whole period */
  lb_equipment_money: number
}

/** The period that a relet (status 5) or a change of period (status 23) asks for. */
export interface AskedPeriod {
  lbStartTime: string
  lbEndTime: string
  /** The new duration, as "3天 2小时" */
  lbUpdateTime: string
  /** 1 = `lbMoney` goes back to the tenant, 2 = the tenant has paid it */
  lbType: 1 | 2
  lbMoney: number
}

/** One rental, in the status that `lbStatus` (1 to 25) tells. What it needs of the vehicle it keeps for itself. */
export const orders = sqliteTable('lb_order', {
  id: id(),
  lbOrderNo: text('lb_order_no').notNull().unique(),
  /** The confirmation page's key: the same page orders only once */
  orderKey: text('order_key').unique(),
  lbStatus: code('lb_status'),
  createTime: createTime(),

  lbTenantId: text('lb_tenant_id').notNull(),
  lbOwnerId: text('lb_owner_id').notNull(),
  lbUploadPeopleId: text('lb_upload_people_id').notNull(),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  lbVehicleName: text('lb_vehicle_name'),
  lbVehicleImg: text('lb_vehicle_img'),
  lbVehiclePlate: text('lb_vehicle_plate'),
  lbIfRentableVendibility: code('lb_if_rentable_vendibility'),

  lbCollectionTime: text('lb_collection_time').notNull(),
  lbReturnTime: text('lb_return_time').notNull(),
  lbOwnerRealityReturnTime: text('lb_owner_reality_return_time'),
  askedPeriod: text('asked_period', { mode: 'json' }).$type<AskedPeriod>(),

  /** 1 WeChat mini-program, 2 Alipay, 3 WeChat app */
  lbPayType: integer('lb_pay_type'),
  /** Rent per day, and of the whole period */
  lbVehicleRent: yuan('lb_vehicle_rent').notNull(),
  lbVehicleSumRent: yuan('lb_vehicle_sum_rent').notNull(),
  lbVehicleServiceCharge: yuan('lb_vehicle_service_charge'),
  lbVehicleCarDeposit: yuan('lb_vehicle_car_deposit'),
  lbVehicleIllegalDeposit: yuan('lb_vehicle_illegal_deposit'),
  lbVehicleRealityPayDeposit: yuan('lb_vehicle_reality_pay_deposit'),
  /** The whole amount, paid or to be paid */
  lbPracticalMoney: yuan('lb_practical_money').notNull(),
  lbChangePriceBefore: yuan('lb_change_price_before'),
  /** 1 = the tenant may act on the unpaid order */
  lbRenterType: code('lb_renter_type'),

  /** Violation deposit: 1 taken over from an earlier order, 2 paid with this one */
  lbIllegalDepositIf: integer('lb_illegal_deposit_if'),
  /** 1 held, 2 refunded */
  lbIllegalDepositType: integer('lb_illegal_deposit_type'),
  /** 1 = the vehicle deposit is refunded through the order */
  lbIfDepositRefund: integer('lb_if_deposit_refund'),
  lbDeposit: yuan('lb_deposit'),
  lbIllegalDeposit: yuan('lb_illegal_deposit'),
  lbTenantRefund: yuan('lb_tenant_refund'),
  /** What a cancellation asked for (status 18) costs the tenant */
  penalty: yuan('penalty'),

  /** The four insurances: 1 not bought, 2 bought; copies; price of a copy for a day; premium; 2 = the owner's policy */
  lbIfRidingInsurance: code('lb_if_riding_insurance'),
  lbIfRidingInsuranceNum: integer('lb_if_riding_insurance_num'),
  lbIfRidingInsuranceUnitPrice: yuan('lb_if_riding_insurance_unit_price'),
  lbIfRidingInsuranceMoney: yuan('lb_if_riding_insurance_money'),
  ifRidingInsurancePlatform: integer('if_riding_insurance_platform'),
  lbIfCarDamageInsurance: code('lb_if_car_damage_insurance'),
  lbIfCarDamageInsuranceNum: integer('lb_if_car_damage_insurance_num'),
  lbIfCarDamageUnitPrice: yuan('lb_if_car_damage_unit_price'),
  lbIfCarDamageInsuranceMoney: yuan('lb_if_car_damage_insurance_money'),
  ifCarDamageInsurancePlatform: integer('if_car_damage_insurance_platform'),
  lbIfThreeInsurance: code('lb_if_three_insurance'),
  lbIfThreeInsuranceNum: integer('lb_if_three_insurance_num'),
  lbIfThreeUnitPrice: yuan('lb_if_three_unit_price'),
  lbIfThreeInsuranceMoney: yuan('lb_if_three_insurance_money'),
  ifThreeInsurancePlatform: integer('if_three_insurance_platform'),
  lbIfDaoqiangInsurance: code('lb_if_daoqiang_insurance'),
  lbIfDaoqiangInsuranceNum: integer('lb_if_daoqiang_insurance_num'),
  lbIfDaoqiangUnitPrice: yuan('lb_if_daoqiang_unit_price'),
  lbIfDaoqiangInsuranceMoney: yuan('lb_if_daoqiang_insurance_money'),
  ifDaoqiangInsurancePlatform: integer('if_daoqiang_insurance_platform'),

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
  index('order_vehicle').on(table.lbVehicleId, table.lbStatus, table.lbCollectionTime),
  index('order_status').on(table.lbStatus, table.createTime),
])

export type Order = typeof orders.$inferSelect

// ---------------------------------------------------------------- home, messages, chat

export const advertisements = sqliteTable('lb_advertisement', {
  id: id(),
  /** "home_banner", "home_hot_list", "home_rent_list" or "home_sale_list" */
  placement: text('placement').notNull(),
  position: integer('position').notNull(),
  adImgUrl: text('ad_img_url').notNull(),
  adOpenUrl: text('ad_open_url').notNull().$default(() => ''),
})

export const appReleases = sqliteTable('lb_app_update', {
  id: id(),
  /** 1 Android, 2 iOS */
  type: integer('type').notNull(),
  versionnumber: text('versionnumber').notNull(),
  updateaddress: text('updateaddress').notNull(),
  createTime: createTime(),
})

/** The message centre. Types 1 to 15, 24 and 25 are about orders, 16 and 17 notices, 18 to 20 rides, 26 to 30 interactions. */
export const systemMessages = sqliteTable('lb_message', {
  id: id(),
  userId: text('user_id').notNull(),
  lbMessageMsgtype: integer('lb_message_msgtype').notNull(),
  lbMessageTit: text('lb_message_tit').notNull(),
  lbMessageMsg: text('lb_message_msg').notNull(),
  /** 2 unread, 1 read */
  lbMessageReadonly: code('lb_message_readonly', 2),
  lbOrderId: text('lb_order_id'),
  lbVehicleId: text('lb_vehicle_id'),
  lbVehicleRent: yuan('lb_vehicle_rent'),
  createTime: createTime(),
}, table => [
  index('message_user').on(table.userId, table.createTime),
  index('message_unread').on(table.userId, table.lbMessageReadonly, table.lbMessageMsgtype),
])

export const chatRooms = sqliteTable('lb_chat_room', {
  id: id(),
  /** Of a private room the two chat users' ids, sorted and joined by ",": the two have one room; empty for a group */
  pair: text('pair').unique(),
  /** Of a group only: a private room shows the other one's name and picture */
  chatRoomName: text('chat_room_name'),
  chatRoomImg: text('chat_room_img'),
  createTime: createTime(),
})

export const chatRoomMembers = sqliteTable('lb_chat_room_member', {
  chatRoomId: text('chat_room_id').notNull(),
  chatUserUuid: text('chat_user_uuid').notNull(),
  noReadOnlyCount: code('no_read_only_count', 0),
  /** Deleted from this member's list until the next message */
  hidden: integer('hidden', { mode: 'boolean' }).notNull().$default(() => false),
}, table => [
  primaryKey({ columns: [table.chatRoomId, table.chatUserUuid] }),
  index('member_rooms').on(table.chatUserUuid),
])

export const chatMessages = sqliteTable('lb_chat_message', {
  /** Counts up by itself */
  chatRoomMessageSingId: integer('chat_room_message_sing_id').primaryKey(),
  chatRoomId: text('chat_room_id').notNull(),
  chatRoomMessageSingFrom: text('chat_room_message_sing_from').notNull(),
  /** "-1" in a group */
  chatRoomMessageSingTo: text('chat_room_message_sing_to').notNull(),
  /** JSON text of `{ type, content }` */
  chatRoomMessageSingContent: text('chat_room_message_sing_content').notNull(),
  chatRoomMessageSingTime: text('chat_room_message_sing_time').notNull().$default(() => stamp()),
}, table => [index('chat_message_room').on(table.chatRoomId, table.chatRoomMessageSingId)])

// ---------------------------------------------------------------- payments

/** What WeChat Pay and Alipay have been paid. */
export const payments = sqliteTable('payment', {
  /** What was paid for: an order, an activity … */
  kind: text('kind').notNull(),
  orderNo: text('order_no').notNull(),
  amount: yuan('amount').notNull(),
  createTime: createTime(),
}, table => [primaryKey({ columns: [table.kind, table.orderNo] })])
