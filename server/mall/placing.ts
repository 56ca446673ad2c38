import { and, eq } from 'drizzle-orm'
import { productBill } from '../../src/shared/mall/productBill'
import { db } from '../database'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { addresses, newId, productOrders, products, productSpecifications } from '../tables'
import { fromNow, minute } from '../time'

export const productBy = (id?: string) => byId(products, id) ?? refuse('该商品不存在')

export const defaultAddressOf = (userId: string) =>
  db.select().from(addresses).where(and(eq(addresses.lbUserId, userId), eq(addresses.lbIfDefault, 2))).get()

interface Wish {
  productId?: string
  specificationId?: string
  pieces: number
  payType: number
  remark?: string
}

const mostPieces = 999

/** An order as it stands before it is paid: with today's prices and the buyer's default address. */
export function contentsOf(lbUserId: string, { productId, specificationId = '', pieces, payType, remark }: Wish): typeof productOrders.$inferInsert {
  const product = productBy(productId)
  const chosen = db.select().from(productSpecifications)
    .where(and(eq(productSpecifications.productId, product.id), eq(productSpecifications.id, specificationId))).get() ?? refuse('请选择商品规格')
  if (!Number.isInteger(pieces) || pieces < 1 || pieces > mostPieces) refuse(`每次可以购买1到${mostPieces}件`)
  if (remark && [...remark].length > 500) refuse('订单备注不能超过500字')
  const address = defaultAddressOf(lbUserId) ?? refuse('请先设置默认地址')
  const { goods, postage, total } = productBill(chosen.lbProductMoney, pieces, product)
  const { lbConsignee, lbMobile, lbProvince, lbCity, lbDistrict, lbMinuteAddress } = address
  return {
    lbOrderNo: newId(), lbUserId, dueTime: fromNow(30 * minute),
    lbProductId: product.id, lbProductImg: chosen.lbResultImg, lbProductName: product.lbProductName,
    lbProductColour: chosen.lbProductColour, lbProductSpecification: chosen.lbProductSpecification, lbUnitPrice: chosen.lbProductMoney, lbPayNum: pieces,
    lbPayProductMoney: goods, lbIfPostage: product.lbIfPostage, lbPayFreightMoney: postage, lbPayMoney: total,
    lbPayType: payType, lbOrderRemark: remark || null,
    lbConsignee, lbMobile, lbProvince, lbCity, lbDistrict, lbMinuteAddress,
  }
}
