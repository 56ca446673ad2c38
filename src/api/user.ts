import type { PictureList } from './circle'
import { post, type Id, type Page } from './endpoint'
import type { Payment, PeriodTerms } from './order'
import type { InsuranceForm, LongRentTier, SaleTerms, VehicleForm, VehicleInsurances } from './vehicle'

export { sellCar } from './order'
export { recommendVehicles, selectVehicleSeries } from './vehicleList'

/** A user's own row. What only the user and the other party of an order may see is null for everybody else. */
export interface Account {
  id: Id
  lbMobile: string | null
  lbNickname: string | null
  lbHeadUrl: string | null
  lbWechatNickname: string | null
  lbWechatUrl: string | null
  lbAlipayNickname: string | null
  lbAlipayUrl: string | null
  lbAppOpenid: string | null
  lbUnionid: string | null
  lbAlipayId: string | null
  /** 2 = real name verified. */
  lbAuthStatus: number
  lbName: string | null
  lbIdCard: string | null
  /** 1 unknown, 2 male, 3 female. */
  lbSex: number
  /** In cm. */
  lbStature: number | null
  /** The model named at the real-name check; the profile shows it as the licensed class. */
  lbNowDrivingModel: string | null
  lbNowModels: string | null
  /** 0 to 2 from the real-name form, the level's name from the profile editor. */
  lbDriveExperience: string | null
  /** When the first driving licence was issued. */
  lbLssueDate: string | null
  /** In cc. */
  lbMaxDisplacement: number | null
  lbAutograph: string | null
  lbBackgroundImage: string | null
  lbEmergencyContactName: string | null
  lbEmergencyContactPhone: string | null
  lbProvince: string | null
  lbCity: string | null
  lbIdCardUrl: string | null
  lbDrivingLicenceImg: string | null
  lbSignaTure: string | null
  /** 1 private owner, 2 merchant, 3 area partner. */
  lbIfMerchant: number
  /** 1 A, 2 B, 3 C. */
  lbMerchantGrade: number | null
  /** 2 = the credit score may be read. */
  lbIfSesameAuthentication: number
  lbSesameCredit: number | null
}

export interface UserProfile extends Account {
  /** The plain row again; phone number, Alipay id and credit are read from here. */
  lbUser: Account
  lbDeposit: number | null
  earningsAll: number | null
  /** Earned with riding activities. */
  revenue_money: number | null
  /** How a tenant's finished rentals ended. */
  lbCarRentalCount: number | null
  lbPunctualityCount: number | null
  lbOvertimeCount: number | null
  lbOutrangeCount: number | null
  /** Likes received. */
  praise: number
  /** Users whom this one follows. */
  followCount: number
  /** Users who follow this one. */
  focusCount: number
  circleCount: number
  articleCount: number
  videoCount: number
  /** 1 = may ask for invoices. */
  invoiceState: number
  /** 1 = no entry to the merchant's garage. */
  isHide: number
  /** 1 = may manage reviews. */
  evaluationManage: number
}

/** A user's names and avatars as the rows of lists carry them. */
export interface PersonInRow {
  lb_wechat_nickname: string | null
  lb_alipay_nickname: string | null
  lb_nickname: string | null
  lb_wechat_url: string | null
  lb_alipay_url: string | null
  lb_head_url: string | null
}

// The user record
export { userInfo, userInfo as userInfos } from './start'
/** The states that decide what a user may do. */
export interface UserStatus {
  id: Id
  /** 2 = real name verified. */
  lb_auth_status: number
  /** 1 private owner, 2 merchant, 3 area partner. */
  lb_if_merchant: number
  /** 1 A, 2 B, otherwise C. */
  lb_merchant_grade: number | null
}
/** Code 101 means that the account is gone. */
export const queryLbUserById = post<{ userId: Id }, UserStatus>('/lbUser/queryLbUserById')
/** Changes what is sent, as far as it is the user's to change. */
export const updateUser = post<{ id: Id } & { [Key in keyof Account]?: Account[Key] | string }>('/lbUser/updateUser')
/** Gives an account without a phone number its number and password. */
export const updateUserOldPhone =
  post<{ id: Id; mobile: string; code: string; password: string }>('/lbUser/updateUserOldPhone')
export const userLogout = post<{ userId: Id }>('/lbUser/userLogout')
export { ifUserLogout, selectUserBannedState } from './start'

// Identity papers and credit
export const authentication = post<{
  userId: Id
  name: string
  idCard: string
  /** 2 male, 3 female. */
  sex: number
  stature: string
  lbNowDrivingModel: string
  driveExperience: number
}>('/lbUser/realNameAuthentication')
/** What stands on ID card and driving licence. Dates as "20210601". */
export interface PapersForm {
  name: string
  id_number: string
  /** 2 male, 3 female. */
  gender: string
  gender_name?: string
  license_number: string
  vehicle_type: string
  issue_date: string
  start_date: string
  end_date: string
}
/** `code1` "manual_input" asks for the form, and `result` then has what could be read. */
export const idcertificates = post<
  { userId: Id; idCardUrl: string; drivingLicenceImg: string } & Partial<PapersForm>,
  Partial<PapersForm> | null
>('/lbUser/updateUserInfoImg')
export const updateAliUserId =
  post<{ userId: Id; aliUserId: string; aliName: string; aliImg: string }>('/lbUser/updateAliUserId')
export const zhimaAuthInfoAuthqueryRequest = post<{ aliUserId: string }>('/lbUser/zhimaAuthInfoAuthqueryRequest')

// Publishing a rental vehicle
export const queryIfJoinMerchant = post<{ userId: Id }, { type: number } | null>('/lbMerchantEmployee/queryIfJoinMerchant')
/** `type2` "1" puts the vehicle into the merchant's garage. */
export const insertNewVehicle = post<VehicleForm & { type2: string }, { id: Id }>('/lbVehicle/insertNewVehicle')
/** What is not sent stays as it is. `lbOriginalPrice` is the rent before this edit if that was higher, else empty. */
export const updateCar = post<Partial<VehicleForm> & { id: Id; lbOriginalPrice?: string }>('/lbVehicle/editVehicle')
export const insertOptionalVehicle = post('/lbVehicle/insertOptionalVehicle')
/** For the owner only: it shows the licence. */
export const selectByid = post<{ id: Id }, {
  lbVehicleName: string
  lbVehicleType: Id | null
  lbDeposit: number | null
  lbDisplacement: number | null
  lbVehiclePlate: string | null
  lbLicensePlateTime: string | null
  lbVehicleDailyRent: number | null
  lbDispatchVarAddress: string | null
  lng: number | null
  lat: number | null
  lbVehicleImgs: string | null
  lbVehicleDrivingLicense: string | null
  lbUploadingEntrance: number
}>('/lbVehicle/selectByid')
export const selectVehicleDiscount =
  post<{ vehicleId?: Id }, { id: Id; lbName: string }[]>('/lbVehicle/selectVehicleDiscount')
export const tenantableVendibilityEcho = post<{ vehicleId: Id }, SaleTerms>('/lbVehicle/tenantableVendibilityEcho')
export const updateVehicleInfo = post<{
  id: Id
  lb_rent_day?: string | number
  lb_daily_limit_distance?: string | number
  lb_vehicle_configuration?: string
  lb_vehicle_other_configuration?: string
}>('/lbVehicle/updateVehicleInfo')

// Long-rent discounts
interface LongRentTiers {
  vehicleId: Id
  lb_typeArr: number[]
  lb_proportionArr: (string | number)[]
}
export const carLongRentDiscount = post<{ vehicleId: Id }, LongRentTier[]>('/lbVehicle/carLongRentDiscount')
export const insertProportion = post<LongRentTiers>('/lbVehicle/insertProportion')
export const updateProportion = post<LongRentTiers>('/lbVehicle/updateProportion')

// Insurances that the owner holds
/** Empty or nothing until the owner has set them. */
export const queryOneByVehicleId = post<{ vehicleId: Id }, Partial<VehicleInsurances> | null>('/lbVehicle/queryOneByVehicleId')
/** An empty request is a normal one: the owner has no policy. */
export const updateInsurance = post<{ id: Id } & Partial<InsuranceForm>>('/lbVehicle/updateInsurance')

// Riding gear
export const carRidingEquipment = post<{ vehicleId: Id }, {
  id: Id
  equipmentName: string
  equipmentRent: number
  equipmentBrand: string
  equipmentSize: string
  equipmentImg: string
}[]>('/lbVehicle/carRidingEquipment')
export const selectEquipmentById = post<{ id: Id }, {
  lbRidingEquipmentName: string
  lbRidingEquipmentRent: number
  lbRidingEquipmentBrand: string
  lbRidingEquipmentSize: string
  lbRidingEquipmentImg: string
}>('/lbVehicle/selectEquipmentById')
/** Adds items. Their pictures come as one text: "u1,u2;u3" is two for the first item and one for the second. */
export const insertEquipment = post<{
  vehicleId: Id
  equipmentImgArr: string
  equipmentRentArr: string[]
  equipmentNameArr: string[]
  equipmentSizeArr: string[]
  equipmentBrandArr: string[]
}>('/lbVehicle/insertEquipment')
export const insertEquipment1 = post('/lbVehicle/insertEquipment1')
export const updateEquipment = post<{
  id: Id
  vehicleId: Id
  lbRidingEquipmentName: string
  lbRidingEquipmentRent: string | number
  lbRidingEquipmentBrand: string
  lbRidingEquipmentSize: string
  lbRidingEquipmentImg: string[]
}>('/lbVehicle/updateEquipment')
export const deleteEquipment = post<{ id: Id }>('/lbVehicle/deleteEquipment')

// Periods in which a vehicle is not for rent
export const queryMyCarNotTimeVehicle = post<
  { userId: Id; type: string | number },
  { id: Id; lb_vehicle_name: string; lb_vehicle_plate: string | null }[]
>('/lbVehicle/queryMyCarNotTimeVehicle')
export const carNotTenantableTime = post<
  { vehicleId: Id },
  { id: Id; lb_not_rent_start_time: string; lb_not_rent_end_time: string }[]
>('/lbVehicle/carNotTenantableTime')
export const queryMyCarNotTime = post('/lbVehicle/queryMyCarNotTime')
export const addOrUpdateCarNotTime =
  post<{ vehicleId: Id; startTime: string; endTime: string }>('/lbVehicle/addOrUpdateCarNotTime')
export const updateCarNotTenantableTime =
  post<{ id: Id; startTime: string; endTime: string }>('/lbVehicle/updateCarNotTenantableTime')
export const removeCarNotTenantableTime = post<{ id: Id }>('/lbVehicle/removeCarNotTenantableTime')

// Rental orders: deposits held, change of the period
/** `lb_illegal_deposit` can be asked for, by the order's `id`; the others wait for their turn. Null while nothing is held. */
export const queryDeposit = post<
  { userId: Id },
  { id: Id; lb_vehicle_deposit: number; lb_illegal_deposit: number; lb_other_illegal_deposit?: number } | null
>('/lbOrder/queryDeposit')
export const queryUpdateOrderTime = post<{ orderId: Id }, PeriodTerms>('/lbOrder/queryUpdateOrderTime')
/** The payment is there when `payMoney`, what the new period costs more, is above 0. */
export const renterChangeTime = post<{
  orderId: Id
  collectionTime: string
  returnTime: string
  payMoney: string
  type: number
}, Payment & { orderId: Id }>('/lbOrder/renterChangeTime')

// Likes received, own topics, feedback
export interface ArticleLike extends PersonInRow {
  id: Id
  create_time: string
  title: string
  imagesarr: PictureList
}
export const selectBeArticleLikeList =
  post<{ userid: Id; page: number; size: number }, Page<ArticleLike>>('/lbCircleArticle/selectBeArticleLikeList')
export const deleteArticleGlikeInfo = post<{ id: Id }>('/lbCircleArticle/deleteArticleGlikeInfo')
/** A like of a ride's review, with who likes it, the ride and the review. */
export interface ReviewLike extends PersonInRow {
  fabulous_id: Id
  create_time: string
  cover_photo: string
  lb_release_theme: string
  lb_evaluation_content: string
}
export const CommentLike = post<{ userid: Id; pageNo: number; pageSize: number }, ReviewLike[]>('/lbEvaluationFabulous/CommentLike')
export const deleteFabulous = post<{ fabulous_id: Id }>('/lbEvaluationFabulous/deleteFabulous')
export const deleteTopicInfo = post<{ id: Id }>('/lbCircleTopic/deleteTopicInfo')
export const addUserOpinionOne =
  post<{ userId: Id; lbContent: string; lbImgs: string[] }>('/lbUserOpinion/addUserOpinionOne')

export interface Announcement {
  id: Id
  title: string
  createTime: string
}

/** Pages count from 0. */
export const selecSystemNoticeList = post<{ page: number; size: number }, Page<Announcement>>('/lbSystemNotice/selecSystemNoticeList')
/** `content` is HTML. */
export const selecNoticeById =
  post<{ id: Id }, { title: string; content: string }>('/lbSystemNotice/selecNoticeById')

/** Tells the staff to take out, or to cancel, a policy for a rider. */
export interface InsuranceNotice {
  id: Id
  /** 1 take out, 2 cancel. */
  lbInsureCode: number
  /** 1 not yet insured, 2 insured. */
  lbInsureStatus: number
  createTime: string
  /** 1 rental, otherwise a riding activity. */
  lbInsureType: number
  lbVehicleName: string | null
  lbVehiclePlate: string | null
  /** Copies. */
  lbInsureNum: number | null
  lbRentName: string | null
  lbRentMobile: string | null
  lbRentCardId: string | null
  lbCollectionTime: string
  lbReturnTime: string
}

// Riding insurance notices for the staff; pages count from 0
export const queryRidingInsuranceList =
  post<{ pageNum: number; pageSize: number }, Page<InsuranceNotice>>('/lbRidingInsurance/queryRidingInsuranceList')
export const affirmInsure = post<{ userId: Id; type: number; id: Id }>('/lbRidingInsurance/affirmInsure')

// Invoices
export const selectTaxPointList = post<void, { taxpoint: number }[]>('/lbInvoice/selectTaxPointList')
export const insertUserInvoice = post<{
  userid: Id
  orderid: Id
  ordernum: string
  amount: number
  /** 1 personal, 2 company. */
  invoicetype: number
  unitname: string
  creditcode: string
  ticketphone: string
  ticketemail: string
  /** 1 Alipay, 3 WeChat: other codes than those of orders. */
  payway: number
  payamount: string
}, Payment>('/lbInvoice/insertUserInvoice')
