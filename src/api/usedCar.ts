import { post, type Id, type Page } from './endpoint'
import type { Payment } from './order'
import type { PersonInRow } from './user'
import type { OrNull, Vehicle } from './vehicle'
import type { VehicleFilter, VehicleRow } from './vehicleList'

export interface ConfigurationItem {
  allocalname: string
  allocaldetails: string
  /** 1 one of the fixed items, 2 the seller's own. */
  customstate: number
}

/** What the rental form, which can offer a vehicle for sale, too, doesn't ask for. */
type FromSaleForm = {
  lb_vehicle_condition: string
  /** The chosen promises and their names, each joined by ",". */
  lb_promise: string
  promisename: string
  /** None to six close-ups, joined by ",". */
  lb_locality_image: string
}

/** A vehicle for sale, as the user who asks sees it. Whatever its form can leave out may be missing. */
export interface UsedVehicle extends
  Pick<Vehicle, 'lb_uploading_user_id' | 'lb_vehicle_name' | 'lb_uploading_entrance' | 'lb_if_vendibility_rentable'>,
  OrNull<Pick<Vehicle, 'lb_vehicle_type' | 'lb_displacement' | 'lb_vehicle_plate' | 'lb_license_plate_time' | 'lb_daily_limit_distance'
    | 'lb_dispatch_var_address' | 'lng' | 'lat' | 'lb_vehicle_imgs' | 'lb_vehicle_img' | 'lb_vehicle_roll_out_price'
    | 'lb_vehicle_daily_rent' | 'lb_deposit' | 'lb_rent_day'>>,
  OrNull<FromSaleForm> {
  /** 1 on sale, otherwise sold. */
  lb_if_reserve: number
  /** 1 = somebody has paid for it, and may still not take it. */
  ifReserve?: number
  /** Why the user who asks can't buy it. */
  refusal?: string | null
  /** What a buyer must wait for after the payment. */
  waiting?: string | null
  /** 1 sale only, 2 sale and rent; nothing for a vehicle that is for rent alone. */
  lb_if_only_sell: number | null
  /** What the seller paid. */
  lb_vehicle_purchase_price: number | null
  /** In km. */
  lb_vehicle_mileage: number | null
  lb_vehicle_transfer_num: number | null
  lb_city: string | null
  /** Name of its type. */
  typename: string | null
  /** Its seller gets the picture of the licence. To others any text says that there is one. */
  lb_vehicle_driving_license: string | null
  /** For those who are signed in, while the seller offers something. */
  uploadingUserMobile: string | null
  /** 1 = among the user's favourites, under the id `collectnumId`. */
  collectnum: number
  collectnumId: Id | null
  /** 1 to 4: a renter who buys pays none, 10, 20 or 30 % of the rent; with its name. */
  lb_discounts_id: Id | null
  discountsname: string | null
  /** The rent paid for the rental order that was asked with, and what of it lowers the price. Nothing without one. */
  lb_vehicle_sum_rent: number | null
  buyCarReturnMoney: number | null
  // Some pages know them by these names.
  lbDeposit: number | null
  lbVehiclePlate: string | null
}

/** A vehicle in the market's list. */
export interface MarketRow extends
  Pick<Vehicle, 'id' | 'lb_vehicle_img' | 'lb_vehicle_name' | 'lb_if_vendibility_rentable'>,
  Pick<UsedVehicle, 'lb_city' | 'lb_if_only_sell' | 'lb_vehicle_roll_out_price'> {
  lb_county: string | null
  vehiclePlate: string
  /** "3小时前更新" */
  turnoverTime: string
}

/** A vehicle recommended under another one. */
export interface RecommendedRow extends
  Pick<Vehicle, 'id' | 'lb_vehicle_img' | 'lb_vehicle_name' | 'lb_dispatch_var_address' | 'lb_vehicle_plate'>,
  Pick<UsedVehicle, 'lb_vehicle_roll_out_price'> {
  /** Name of its type. */
  lb_name: string
  update_time: string
}

interface Written {
  id: Id
  /** Its author, of whom the operator tells only name and picture. */
  userid?: Id
  username: string
  headportrait: string
  comdetails: string
  createTime: string
}

/** What somebody asks or says in public under a vehicle. */
export interface VehicleMessage extends Written {
  likenum: number
  /** 0 = the user who asks hasn't liked it. */
  givelikenum: number
}

export interface ReplyNode {
  lbVehicleLeaveReply: Written & {
    /** Whom it answers. */
    becommentname: string
    /** 0 = answers the message, 1 = a reply. */
    commentbackstatus: number
  }
  replyNodes: ReplyNode[]
}

export interface MessageNode {
  lbVehicleLeaveComment: VehicleMessage
  replyNodes: ReplyNode[]
}

/** The purchase of a used vehicle. Names and avatars are the other party's. */
export interface PurchaseOrder extends PersonInRow {
  id: Id
  /** 1 unpaid, 2 paid, 3 completed, 4 the seller agreed, 5 the seller refused, 6 the buyer cancelled. */
  lb_status: number
  /** 1 WeChat mini-program, 2 Alipay, 3 WeChat. */
  lb_pay_type: number
  create_time: string
  lb_roll_out_money: number
  lb_pay_money: number
  /** 2 = the buyer had rented the vehicle, and part of the rent counts. */
  lb_if_direct_buy: number
  lb_vehicle_sum_rent: number | null
  /** Per cent of the rent that is still charged. */
  lb_discount: number | null
  lb_rent_money: number | null
  /** The buyer. */
  lb_rent_id: Id
  /** The seller. */
  lb_update_id: Id
  lb_vehicle_id: Id
  lb_vehicle_img: string
  lb_vehicle_name: string
  lb_vehicle_plate: string
}

/** The lists name buyer and seller by other keys. */
export interface PurchaseOrderRow extends PurchaseOrder {
  lb_tenant_id: Id
  lb_upload_people_id: Id
  /** The buyer's phone number. */
  zKMobile: string | null
}

interface OrderId {
  orderId: Id
}
interface PurchasePage {
  userId: Id
  lbRenterType: string | number
  pageNum: number
  pageSize: number
}
interface MessageLike {
  leaveid: Id
  userid: Id
}

export { nominator } from './start'

// Lists of vehicles; pages count from 0
export const guessYouLikeCar = post<VehicleFilter & { userId: Id }, Page<VehicleRow>>('/lbVehicle/guessYouLikeCar')
export const queryTenantableVendibilityCar = post<
  VehicleFilter,
  Page<VehicleRow & Pick<Vehicle, 'lb_if_vendibility_rentable'>>
>('/lbVehicle/queryTenantableVendibilityCar')
export const queryVendibilityCar = post<{
  lb_province: string
  lb_city: string
  lb_county: string
  lat: string | number
  lng: string | number
  page: number
  size: number
  lbVehicleType: string | number
  lbVehiclePurchasePriceType: number
  lbDisplacementType: number
  carType: number
  carSource: number
  concentText: string
}, Page<MarketRow>>('/lbVehicle/queryVendibilityCar')
export const selectSecondRemCar =
  post<{ vehicleid: Id; pageNum: number; pageSize: number }, Page<RecommendedRow>>('/lbVehicle/selectSecondRemCar')

// One vehicle
export { selectSecondVehicle } from './start'
export const selectAllocationInfo = post<{ vehicleid: Id }, ConfigurationItem[]>('/lbVehicle/selectAllocationInfo')
export const insertVehicleReport =
  post<{ vehicleid: Id; reportid: Id; userid: Id }>('/lbVehicle/insertVehicleReport')

// Messages on a vehicle
export const selectLeaveCommentList =
  post<{ userid: Id; vehicleid: Id; page: number; size: number }, Page<MessageNode>>('/lbVehicleLeaveComment/selectLeaveCommentList')
export const insertLeaveComment = post<{
  vehicleid: Id
  comdetails: string
  userid: Id
  username: string
  headportrait: string
}>('/lbVehicleLeaveComment/insertLeaveComment')
/** `commentbackstatus` 0 answers a message, 1 a reply. */
export const insertLeaveReply = post<{
  commentbackid: Id
  commentbackstatus: string | number
  becommentname: string
  comdetails: string
  username: string
  headportrait: string
}>('/lbVehicleLeaveComment/insertLeaveReply')
export const insertLeaveGiveLike = post<MessageLike>('/lbVehicle/insertLeaveGiveLike')
export const delLeaveGiveLike = post<MessageLike>('/lbVehicle/delLeaveGiveLike')
/** `commentback` 0 reports a message, 1 a reply. */
export const insertCommentReport = post<
  MessageLike & { commentback: number; reportid: Id }
>('/lbVehicleLeaveComment/insertCommentReport')

// Buying
export const immediatelyBuyCar = post<
  { vehicleId: Id; type: number; money: string | number; userId: Id },
  Payment & OrderId
>('/lbOrderBuyCar/immediatelyBuyCar')
/** Buys the vehicle that was rented with the order. */
export const buyUsedCar =
  post<OrderId & { surplusMoney: string | number; type: number }, Payment & OrderId>('/lbOrder/buyUsedCar')
export const rentPaymentOrder = post<OrderId, Payment>('/lbOrderBuyCar/rentPaymentOrder')
/** `ifReserve` 0 free, 1 reserved by somebody else, otherwise ordered by this user. */
export const buyNow = post<{ vehicleId: Id; userId: Id }, { ifReserve: number }>('/lbOrderBuyCar/buyNow')

// Purchase orders; pages count from 0
export const rentOrderBuyCarList = post<PurchasePage, Page<PurchaseOrderRow>>('/lbOrderBuyCar/rentOrderBuyCarList')
export const ownerOrderBuyCarList = post<PurchasePage, Page<PurchaseOrderRow>>('/lbOrderBuyCar/ownerOrderBuyCarList')
export const selectOrderDetails = post<OrderId, PurchaseOrder>('/lbOrderBuyCar/selectOrderDetails')
export const ownerAgreeGetCar = post<OrderId>('/lbOrderBuyCar/ownerAgreeGetCar')
export const ownerRefuseGetCar = post<OrderId>('/lbOrderBuyCar/ownerRefuseGetCar')
export const tenantAgreeCollectionCar = post<OrderId>('/lbOrderBuyCar/tenantAgreeCollectionCar')
export const rentCancelOrder = post<OrderId>('/lbOrderBuyCar/rentCancelOrder')
export const rentDeleteOrder = post<OrderId & { userId: Id }>('/lbOrderBuyCar/rentDeleteOrder')
