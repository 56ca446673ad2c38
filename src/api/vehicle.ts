import { post, type Id, type Page } from './endpoint'
import type { VehicleFilter, VehicleRow } from './vehicleList'

export { carLongRentDiscount } from './user'

/** A vehicle as its owner published it, with the states that the back end keeps. */
export interface Vehicle {
  id: Id
  lb_uploading_user_id: Id
  lb_vehicle_name: string
  /** Id of its type. */
  lb_vehicle_type: Id
  /** In cc. */
  lb_displacement: number
  lb_vehicle_plate: string
  /** Date of first registration, with a time that nobody shows. */
  lb_license_plate_time: string
  lb_vehicle_daily_rent: number
  /** The higher daily rent before the last change. */
  lb_original_price: number | null
  lb_vehicle_roll_out_price: number | null
  /** Null where the service fee replaces it. */
  lb_deposit: number | null
  lb_dispatch_var_address: string
  /** Position of the address as GCJ-02. */
  lng: number
  lat: number
  /** One to six, joined by ",". */
  lb_vehicle_imgs: string
  /** The first of them. */
  lb_vehicle_img: string
  /** 1 rent only, 2 rent and sale. */
  lb_if_rentable_vendibility: number
  /** Service fee: 0 none, 1 8.8 %, 2 18.8 %. */
  lb_uploading_entrance: number
  /** 1 under review, 2 approved, 3 rejected. */
  lb_vehicle_audit: number
  /** 1 on the shelf, 2 off. */
  lb_is_shelf: number
  /** 2 = rented out. */
  lb_if_rent: number
  /** 1 published as a rental vehicle, otherwise as a used one: decides which pages show and edit it. */
  lb_if_vendibility_rentable: number
  /** 2 = has long-rent discounts. */
  lb_if_discounts: number
  /** 2 = run by the platform. */
  lb_if_autotrophy: number
  /** Shortest rental in days. */
  lb_rent_day: number | null
  /** In km. */
  lb_daily_limit_distance: number | null
  /** JSON text of a list of `config_name` and `select`. */
  lb_vehicle_configuration: string | null
  lb_vehicle_other_configuration: string | null
}

/** A tier's share of the rent in tenths: 8.5 is 85 %. The tiers begin at 7, 14, 21 and 28 days. */
export interface LongRentTier {
  lb_proportion: number | null
}

export type OrNull<Row> = { [Key in keyof Row]: Row[Key] | null }

/** The detail of a rental vehicle, as the user who asks sees it. Whatever an owner can leave out may be missing. */
export interface RentalVehicle extends Pick<Vehicle, 'id' | 'lb_uploading_user_id'>, OrNull<Omit<Vehicle, 'id' | 'lb_uploading_user_id'>> {
  /** What a renter who buys it still pays of the rent: "购车享租金2折". */
  lbName: string | null
  /** The owner: 2 merchant, 3 area partner, otherwise private. */
  lb_if_merchant: number
  /** 1 A, 2 B, otherwise C. */
  lb_merchant_grade: number | null
  merchantId: Id | null
  /** 0 = the merchant's services are shown. */
  vehicleServe: number
  vehicleServeList: { service_name: string; service_introduce: string }[]
  longRentDiscounts: LongRentTier[]
  /** 0 = no riding gear. */
  vehicleEquipment: number
  lbVehicleNotRentTimes: { lbNotRentStartTime: string; lbNotRentEndTime: string }[]
  /** 1 = among the user's favourites, under the id `vehicleCollectId`. */
  ifCollect: number
  vehicleCollectId: Id | null
}

/** What an owner tells of a vehicle that is for sale, too. Numbers go as typed; all are empty without a sale. */
export interface SaleTermsForm {
  lbVehiclePurchasePrice: string
  lbVehicleRollOutPrice: string
  /** In km. */
  lbVehicleMileage: string
  lbVehicleTransferNum: string
  /** Id of the rebate on the rent. */
  lbDiscountsId: Id
  lbRemark: string
}

/** What the owner's form sends; numbers go as typed. */
export interface VehicleForm extends SaleTermsForm {
  lbUploadingUserId: Id
  lbVehicleName: string
  lbVehicleType: Id
  lbDisplacement: string
  lbVehiclePlate: string
  /** "2021-06-01" */
  lbLicensePlateTime: string
  /** Empty where the service fee replaces it. */
  lbDeposit: string
  lbVehicleDailyRent: string
  lbDispatchVarAddress: string
  lng: number | ''
  lat: number | ''
  lbVehicleImgs: string[]
  lbVehicleImg: string
  lbVehicleDrivingLicense: string
  /** 1 rent only, 2 rent and sale. */
  lbIfRentableVendibility: number
  /** Service fee: 0 none, 1 8.8 %, 2 18.8 %. */
  lbUploadingEntrance: number
}

export interface SaleTerms {
  vehiclePurchasePrice: number | null
  vehicleRollOutPrice: number | null
  vehicleMileage: number | null
  vehicleTransferNum: number | null
  vehicleDiscountId: Id | null
  /** Name of that rebate on the rent. */
  lbName: string | null
  lbRemark: string | null
}

/** The owner's policies. Flags: 2 = held; then premium per day, photo of the policy and expiry date. */
export interface VehicleInsurances {
  lbIfDaoQiang: number
  lbDaoQiang: number | null
  lbDaoQiangImg: string | null
  lbDaoQiangExpireDate: string | null
  lbIfCarDamageInsurance: number
  lbCarDamageInsurance: number | null
  lbCarDamageInsuranceImg: string | null
  lbCarDamageInsuranceExpire: string | null
  lbIfTertiumQuid: number
  lbTertiumQuid: number | null
  lbTertiumQuidImg: string | null
  lbTertiumQuidExpireDate: string | null
  lbIfRidingAccident: number
  lbRidingAccident: number | null
  lbRidingAccidentImg: string | null
  lbRidingAccidentExpireDate: string | null
}

/** An entry of `lb_vehicle_configuration`. */
export interface ConfigurationItem {
  select: '请选择' | '有' | '无'
  config_name: string
}

/** A piece of riding gear as typed, with its pictures. */
export interface GearForm {
  equipmentName: string
  /** Yuan per day. */
  equipmentRent: string
  equipmentBrand: string
  equipmentSize: string
  equipmentImg: string[]
}

/** The owner's four policies as typed: price per day, photo and last day of each, all empty where there is none. */
export type InsuranceForm = { [Key in Exclude<keyof VehicleInsurances, `lbIf${string}`>]: string }

export interface VehicleStory {
  storyid: Id
  storydetails: string
  /** Joined by ",". */
  picture: string
  username: string
  headportrait: string
  createTime: string
}

interface VehicleStories {
  vehicleStory: VehicleStory | '' | null
  vehicleStoryPhotoList: { photo: string }[]
  vehicleStoryUserList: { username: string; createTime: string }[]
}

interface StoryForm {
  vehicleid: Id
  storydetails: string
  picture: string[]
  userid: Id
  username: string
  headportrait: string
}

export interface MerchantIntroduction {
  lb_wechat_url: string | null
  merchant_name: string
  /** 1 A, 2 B, otherwise C. */
  lb_merchant_grade: number | null
  vehicleNum: number
  rentCount: number
  totalEvaluate: number
  serviceNum: number
  /** Types: 1 text, 2 heading, 3 picture, 4 video. */
  section: { section_type: number; section_content: string }[]
}

export { vehicleDetails } from './start'
/** Feeds the list of vehicles that a user may like. */
export const addVehicleBrowse = post<{ userId: Id; vehicleTypeId: Id }>('/lbVehicleBrowse/addVehicleBrowse')

// Stories
export const selectVehicleStory = post<{ vehicleid: Id }, VehicleStories | null>('/lbVehicleStory/selectVehicleStory')
export const insertVehicleStory = post<StoryForm>('/lbVehicleStory/insertVehicleStory')
export const updateVehicleStory = post<StoryForm & { id: Id }>('/lbVehicleStory/updateVehicleStory')
export const insertVehicleStoryPhoto =
  post<{ vehicleid: Id; photoArr: string[] }>('/lbVehicleStory/insertVehicleStoryPhoto')

// Discounted rentals and the history of their search; pages count from 0
export const selectPreferentialCar = post<
  VehicleFilter & { carState: number | ''; concentText?: string },
  Page<VehicleRow>
>('/lbVehicle/selectPreferentialCar')
export const selectUserPretialHistory =
  post<{ userid: Id }, { content: string }[]>('/lbVehicle/selectUserPretialHistory')
export const insertUserPretialHistory = post<{ userid: Id; content: string }>('/lbVehicle/insertUserPretialHistory')
export const deleteUserPretialHistory = post<{ userid: Id }>('/lbVehicle/deleteUserPretialHistory')

// Owners
export const merchantIntroduce = post<{ merchantId: Id }, MerchantIntroduction>('/lbMerchant/merchantIntroduce')
/** `data` is the drawing as a data URL. */
export const signature = post<{ userId: Id; data: string }>('/lbUser/signature')
export const withdrawSumDeposit = post<{ userId: Id }, number | null>('/lbOwnerEarnings/withdrawSumDeposit')
