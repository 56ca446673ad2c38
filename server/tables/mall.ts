import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { productOrderState as at } from '../../src/shared/mall/productOrderState'
import { code, createTime, id, yuan } from './columns'
import { evaluation } from './evaluations'

/** The mall: riding gear that the operator sells. */

const position = () => integer('position').notNull()

export const productCategories = sqliteTable('sc_stairclassify', {
  id: id(),
  lbStairclassifyName: text('lb_stairclassify_name').notNull(),
  position: position(),
})

export const productSubcategories = sqliteTable('sc_twoclassify', {
  id: id(),
  lbStairclassifyId: text('lb_stairclassify_id').notNull(),
  lbTwoclassifyName: text('lb_twoclassify_name').notNull(),
  lbTwoclassifyImg: text('lb_twoclassify_img').notNull(),
  position: position(),
}, table => [index('subcategory_above').on(table.lbStairclassifyId, table.position)])

export const products = sqliteTable('sc_product', {
  id: id(),
  lbStairclassifyId: text('lb_stairclassify_id').notNull(),
  /** Empty where the category has no others below it */
  lbTwoclassifyId: text('lb_twoclassify_id').notNull(),
  lbProductName: text('lb_product_name').notNull(),
  lbProductSubhead: text('lb_product_subhead').notNull(),
  lbBrand: text('lb_brand').notNull(),
  lbProductCoverimg: text('lb_product_coverimg').notNull(),
  lbProductimg: text('lb_productimg').notNull(),
  lbProductDetails: text('lb_product_details').notNull(),
  /** Of its specifications, so that a long list needn't ask them */
  minproductMoney: yuan('minproduct_money').notNull(),
  maxproductMoney: yuan('maxproduct_money').notNull(),
  /** How many have paid for it */
  lbPayNum: integer('lb_pay_num').notNull(),
  /** 1 free delivery, 2 postage charged: `lbDespatchMoney` a piece */
  lbIfPostage: code('lb_if_postage'),
  lbDespatchMoney: yuan('lb_despatch_money').notNull(),
  /** 1 = new */
  ifNewProduct: integer('if_new_product').notNull(),
  /** 2 = yes, for these four */
  lbIfHotSale: code('lb_if_hot_sale'),
  lbExpress: code('lb_express'),
  lbQuality: code('lb_quality'),
  lbGoodsArrived: code('lb_goods_arrived'),
  productParameter: text('product_parameter', { mode: 'json' }).$type<{ lbParameterName: string; lbParameterContent: string }[]>().notNull(),
  /** The warehouse that sends it, and takes it back */
  lbProvince: text('lb_province').notNull(),
  lbCity: text('lb_city').notNull(),
  lbDistrict: text('lb_district').notNull(),
  lbMinuteAddress: text('lb_minute_address').notNull(),
}, table => [
  index('product_bought').on(table.lbPayNum, table.id),
  index('product_category').on(table.lbStairclassifyId, table.lbPayNum, table.id),
  index('product_subcategory').on(table.lbTwoclassifyId, table.lbPayNum, table.id),
])

export const productSpecifications = sqliteTable('sc_product_specification', {
  id: id(),
  productId: text('product_id').notNull(),
  position: position(),
  lbProductColour: text('lb_product_colour'),
  lbProductSpecification: text('lb_product_specification').notNull(),
  lbProductMoney: yuan('lb_product_money').notNull(),
  lbResultImg: text('lb_result_img').notNull(),
}, table => [index('specification_product').on(table.productId, table.position)])

export const productCollects = sqliteTable('sc_product_collect', {
  id: id(),
  userId: text('user_id').notNull(),
  lbProductId: text('lb_product_id').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('product_collect_once').on(table.userId, table.lbProductId)])

/** Where something goes, and who takes it. */
const receiver = {
  lbConsignee: text('lb_consignee').notNull(),
  lbMobile: text('lb_mobile').notNull(),
  lbProvince: text('lb_province').notNull(),
  lbCity: text('lb_city').notNull(),
  lbDistrict: text('lb_district').notNull(),
  lbMinuteAddress: text('lb_minute_address').notNull(),
}

export const addresses = sqliteTable('sc_address', {
  id: id(),
  lbUserId: text('lb_user_id').notNull(),
  ...receiver,
  /** 2 = the default one */
  lbIfDefault: code('lb_if_default'),
}, table => [index('address_user').on(table.lbUserId)])

/** What the buyer has seen and agreed to stays as it was, whatever becomes of product and address. */
export const productOrders = sqliteTable('sc_product_order', {
  id: id(),
  lbOrderNo: text('lb_order_no').notNull(),
  lbUserId: text('lb_user_id').notNull(),
  /** One of `productOrderState` */
  lbOrderDetailsType: code('lb_order_details_type', at.unpaid),
  createTime: createTime(),
  /** When merchant or clock take it one step on. Without it they leave it alone until the buyer acts. */
  dueTime: text('due_time'),
  hidden: integer('hidden', { mode: 'boolean' }).notNull().$default(() => false),

  lbProductId: text('lb_product_id').notNull(),
  lbProductImg: text('lb_product_img').notNull(),
  lbProductName: text('lb_product_name').notNull(),
  lbProductColour: text('lb_product_colour'),
  lbProductSpecification: text('lb_product_specification').notNull(),
  lbUnitPrice: yuan('lb_unit_price').notNull(),
  lbPayNum: integer('lb_pay_num').notNull(),
  lbPayProductMoney: yuan('lb_pay_product_money').notNull(),
  lbIfPostage: code('lb_if_postage'),
  lbPayFreightMoney: yuan('lb_pay_freight_money').notNull(),
  lbPayMoney: yuan('lb_pay_money').notNull(),
  /** 2 Alipay, 3 WeChat */
  lbPayType: code('lb_pay_type', 3),
  lbOrderRemark: text('lb_order_remark'),
  ...receiver,

  /** None before it is sent */
  lbKuaidiOrder: text('lb_kuaidi_order'),
  sentTime: text('sent_time'),
  receivedTime: text('received_time'),
  /** 2 = the buyer has reviewed it */
  lbIfEvaluate: code('lb_if_evaluate'),

  lbRefundMoney: yuan('lb_refund_money'),
  lbRefundReason: text('lb_refund_reason'),
  lbRefundImg: text('lb_refund_img'),
  /** The parcel that brings the goods back */
  lbRefundKuaidiOrder: text('lb_refund_kuaidi_order'),
  lbRefundKuaidiCompany: text('lb_refund_kuaidi_company'),
  lbTrackingNumberImg: text('lb_tracking_number_img'),
  /** Asked for a refund; agreed to take the goods back; sent them back; refused; paid back what was sent, or what wasn't */
  lbBuyerApplyForTime: text('lb_buyer_apply_for_time'),
  lbConsenTime: text('lb_consen_time'),
  lbOddTime: text('lb_odd_time'),
  lbTurnDownTime: text('lb_turn_down_time'),
  lbConsentTime: text('lb_consent_time'),
  lbConsentMoneybackTime: text('lb_consent_moneyback_time'),
}, table => [
  index('product_order_user').on(table.lbUserId, table.createTime, table.id),
  index('product_order_parcel').on(table.lbKuaidiOrder),
  index('product_order_due').on(table.dueTime),
])

export type ProductOrder = typeof productOrders.$inferSelect

export const productReviews = sqliteTable('sc_product_comment', {
  ...evaluation,
  lbProductId: text('lb_product_id').notNull(),
}, table => [index('product_review').on(table.lbProductId, table.type, table.lbEvaluateTime)])
