/** The mall. Pages count from 0. */
import { post, type Id, type Page } from './endpoint'
import type { Evaluations, VehicleEvaluation } from './evaluate'
import type { Payment } from './order'

interface Paging {
  pageNum: number
  pageSize: number
}

// Products

export interface ProductRow {
  id: Id
  lbTwoclassifyId: Id
  lbProductName: string
  lbProductCoverimg: string
  lbBrand: string
  /** 1 = new. */
  ifNewProduct: number
  /** 1 free delivery, 2 postage charged. */
  lbIfPostage: number
  productMoney: number
  /** How many have bought it. */
  lbPayNum: number
}

export interface Product {
  id: Id
  lbTwoclassifyId: Id
  lbProductName: string
  lbProductSubhead: string | null
  lbBrand: string
  /** Pictures joined by ",". */
  lbProductimg: string
  lbProductDetails: string | null
  minproductMoney: number
  maxproductMoney: number
  lbPayNum: number
  /** 1 free delivery, 2 postage charged: `lbDespatchMoney` a piece. */
  lbIfPostage: number
  lbDespatchMoney: number
  /** 1 = new. */
  ifNewProduct: number
  /** 2 = sells well. */
  lbIfHotSale: number
  // 2 = promised, for the three: sent fast, genuine, can be paid on arrival
  lbExpress: number
  lbQuality: number
  lbGoodsArrived: number
  /** Where it is sent from. */
  address: { lb_province: string; lb_city: string; lb_district: string; lb_minute_address: string } | null
  productSpecifications: { lbProductSpecification: string }[]
  productParameter: { lbParameterName: string; lbParameterContent: string }[]
  /** 2 = among the user's favourites. */
  ifCollect: number
}

export interface ProductSpecification {
  id: Id
  lbProductSpecification: string
  lbProductMoney: number
  lbResultImg: string
  lbProductColour: string | null
}

export const queryStairclassify = post<void, { id: Id; lbStairclassifyName: string }[]>('/scStairclassify/queryStairclassify')
export const queryTwoclassify =
  post<{ lbStairclassifyId: Id }, { id: Id; lbTwoclassifyName: string; lb_twoclassify_img: string }[]>(
    '/scTwoclassify/queryTwoclassify')
/** An empty category or name means any. */
export const queryProducts =
  post<Paging & { stairclassifyId: Id; twoclassifyId: Id; productName: string }, Page<ProductRow>>('/scProduct/queryProducts')
export const queryProductDetails = post<{ productId: Id; userId: Id }, Product>('/scProduct/queryProductDetails')
export const queryProductRecommendAndColour = post<{ productId: Id },
  | { ifHaveColour: 1; list: { lbProductColour: string; productSpecification: ProductSpecification[] }[] }
  | { ifHaveColour: 2; list: ProductSpecification[] }
>('/scProduct/queryProductRecommendAndColour')
export const queryProductRecommend =
  post<Paging & { productId: Id; twoclassifyId: Id }, Page<ProductRow>>('/scProduct/queryProductRecommend')

/** `ifCollect` is the new state: 2 favourite, 1 not. */
export const addOrCancelProductCollect =
  post<{ productId: Id; userId: Id }, { ifCollect: number }>('/scProductCollect/addOrCancelProductCollect')
type FavouriteProduct = Omit<ProductRow, 'id'> & { lbProductId: Id }
export const queryProductCollectList = post<Paging & { userId: Id }, Page<FavouriteProduct>>('/scProductCollect/queryProductCollectList')

// Delivery addresses

interface AddressForm {
  lbConsignee: string
  lbMobile: string
  lbProvince: string
  lbCity: string
  lbDistrict: string
  /** Street and door. */
  lbMinuteAddress: string
}

export interface Address extends AddressForm {
  id: Id
  lbUserId: Id
  /** 2 = the default one. */
  lbIfDefault: number
}

export const queryAdderssByUserId = post<Paging & { lbUserId: Id }, Page<Address> | null>('/scAddress/queryAdderssByUserId')
export const queryDefaultAddressByUserId = post<{ userId: Id }, Address | null>('/scAddress/queryDefaultAddressByUserId')
export const addProductAdderss = post<AddressForm & { lbUserId: Id }>('/scAddress/addProductAdderss')
export const updateAdderssById = post<AddressForm & { addressId: Id }>('/scAddress/updateAdderssById')
export const updateAdderssDefaultById = post<{ addressId: Id; userId: Id }>('/scAddress/updateAdderssDefaultById')
export const deleteAdderssById = post<{ addressId: Id }>('/scAddress/deleteAdderssById')

/** A province, city or district. These two take JSON: the region picker asks them through a client of its own, where an id stays the number that it came as. */
export interface Region {
  id: Id
  name: string
}

export const selectProvinceAddress = post<object, Region[]>('/scAddress/selectProvinceAddress')
export const selectGaoDeCityOrDistrict = post<Pick<Region, 'id'>, Region[]>('/scAddress/selectGaoDeCityOrDistrict')

// Orders

export interface ProductOrder {
  id: Id
  lbOrderNo: string
  /** 1 unpaid, 2 to be sent, 3 sent, 4 completed, 5 refund asked for, 6 refunded, 7 refund failed. */
  lbStatus: number
  /** 1 to 7 the steps of a refund, 9 to 11 an order without one. */
  lbOrderDetailsType: number
  createTime: string
  lbProductImg: string
  lbProductName: string
  lbProductColour: string | null
  lbProductSpecification: string
  lbUnitPrice: number
  lbPayNum: number
  /** The goods alone. */
  lbPayProductMoney: number
  /** 1 free delivery, 2 postage charged. */
  lbIfPostage: number
  lbPayFreightMoney: number
  /** With the postage. */
  lbPayMoney: number
  lbOrderRemark: string | null
  /** The parcel's tracking number. */
  lbKuaidiOrder: string | null
  /** 2 = the buyer has reviewed it. */
  lbIfEvaluate: number
  lbRefundMoney: number | null
  /** 2 Alipay, else WeChat. */
  lb_pay_type: number
  // when the refund was asked for, the return agreed to, the return parcel sent, the refund refused, the refund paid
  lbBuyerApplyForTime: string | null
  lbConsenTime: string | null
  lbOddTime: string | null
  lbTurnDownTime: string | null
  lbConsentTime: string | null
  /** When a cancelled order was paid back. */
  lbConsentMoneybackTime: string | null
}

/** `payType`: 2 Alipay, 3 WeChat. */
export const createProductOrder = post<{
  productId: Id
  productSpecificationId: Id
  payNum: number
  payMoney: string
  payType: number
  lbOrderRemark: string
  userId: Id
}, Payment & { orderId: Id }>('/scProductOrder/createProductOrder')
export const againPayProduct =
  post<{ productOrderId: Id; userId: Id; type: number }, Payment & { orderId: Id }>('/scProductOrder/againPayProduct')
/** `lbPayStatus`: empty all, 1 unpaid, 2 to be sent, 3 sent, 4 refunds. */
export const myProductOrderList =
  post<Paging & { userId: Id; lbPayStatus: string | number }, Page<ProductOrder>>('/scProductOrder/myProductOrderList')
export const myProductOrderNum =
  post<{ userId: Id }, { noPay: number; sendGoods: number; shipped: number; salesReturn: number }>(
    '/scProductOrder/myProductOrderNum')
export const queryProductOrderDetails = post<{ productOrderId: Id }, ProductOrder>('/scProductOrder/queryProductOrderDetails')
export const remindDeliverGoods = post<{ productOrderId: Id }>('/scProductOrder/remindDeliverGoods')
export const affirmConsignee = post<{ productOrderId: Id }>('/scProductOrder/affirmConsignee')
/** Cancels an unpaid order, deletes a closed one. */
export const deleteProductOrder = post<{ productOrderId: Id }>('/scProductOrder/deleteProductOrder')
export const findKuaiDiCode =
  post<{ trackingNumber: string }, { logisticsCompany: string; data: { time: string; ftime: string; context: string }[] }>(
    '/scProductOrder/findKuaiDiCode')

// Refunds and returns

/** `type` 1 = refund only, else the goods go back. */
export const applyRefundProductOrderDetails =
  post<{ productOrderId: Id }, { money: number; type: number }>('/scProductOrder/applyRefundProductOrderDetails')
export const applyForRefundProductNoDeliverGoods =
  post<{ productOrderId: Id; lbRefundReason: string; lbRefundImg: string[] }>(
    '/scProductOrder/applyForRefundProductNoDeliverGoods')
export const salesReturnRefundProductOrderDetails = post<{ productOrderId: Id }, Pick<ProductOrder,
  'lbProductImg' | 'lbProductName' | 'lbProductColour' | 'lbProductSpecification' | 'lbPayProductMoney' | 'lbPayNum'
>>('/scProductOrder/salesReturnRefundProductOrderDetails')
export const salesReturnRefund = post<{
  productOrderId: Id
  lbRefundKuaidiOrder: string
  lbRefundKuaidiCompany: string
  lbTrackingNumberImg: string[]
}>('/scProductOrder/salesReturnRefund')

// Reviews; a score that was not given is empty

export interface ProductReview extends VehicleEvaluation {
  lb_user_name: string
  createTime: string
}

/** `type` 0 all, 1 good, 2 medium, 3 poor, 4 for the product's page; `status` 1 for the product's page, 2 for the list. */
export const queryProductComments = post<Paging & { productId: Id; userId: Id; type: number; status: number }, Evaluations<ProductReview>>(
  '/scProductComment/queryProductComments')
/** The review is a product's, whatever its key says. */
export const giveLikeOrCancelGiveLikeProductCommentLike =
  post<{ userId: Id; lbVehicleEvaluateId: Id }>('/scProductCommentLike/giveLikeOrCancelGiveLikeProductCommentLike')
/** The scores are for the goods, the packing and the delivery. */
export const orderProductEvaluate = post<{
  orderId: Id
  lbCount: string
  lbBasicsCarCondition: string | number
  lbDriveExperience: string | number
  lbOwnerAttitude: string | number
  lbEvaluateUrl: string[]
}>('/scProductComment/orderProductEvaluate')

// Reviews under a managed identity

export const selectProductNameOne =
  post<{ productName: string }, { id: Id; lbProductName: string } | null>('/scProductComment/selectProductNameOne')
export const robotProductEvaluate = post<{
  lbProductId: Id
  lbProductEvaluate: string | number
  lbExpressWrap: string | number
  lbDeliveryVelocity: string | number
  lbCommentContent: string
  /** Joined by ",". */
  lbCommentImgs: string
  lbUserId: Id
  lbCommentName: string
  lbCommentHeadPortrait: string
  LbEvaluateTime: string
}>('/scProductComment/robotProductEvaluate')
