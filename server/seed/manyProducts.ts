import { inArray, sql } from 'drizzle-orm'
import { productOrderState as at } from '../../src/shared/mall/productOrderState'
import { db } from '../database'
import { productOrders, products, productSpecifications, users } from '../tables'
import { copyMoney, multiply, whole } from './many'

/** Adds generated products, each with the choices of the one that it copies, and orders of everybody, to measure how a large mall answers. */
export function seedManyProducts(productCount: number, orderCount: number): void {
  const everybody = db.select({ id: users.id }).from(users).all().map(({ id }) => id)
  if (productCount) {
    multiply(products, productCount, {
      id: sql`'9' || (100000000 + i)`,
      lbProductName: sql`old.lb_product_name || ' ' || i`,
      lbPayNum: sql`i * 37 % 5000`,
    })
    multiply(productSpecifications, productCount * 3, {
      id: sql`'9' || (100000000 + i)`,
      productId: sql`'9' || (100000000 + 1 + i % ${whole(productCount)})`,
    })
  }
  if (!orderCount) return
  // Only what is over: nothing else happens to it by itself.
  multiply(productOrders, orderCount, {
    id: sql`'8' || (100000000 + i)`,
    lbOrderNo: sql`'8' || (100000000 + i)`,
    lbOrderRemark: sql`old.id`,
    lbUserId: sql`${JSON.stringify(everybody)} ->> (i * 7 % ${whole(everybody.length)})`,
    lbKuaidiOrder: sql`'9' || (100000000 + i)`,
    createTime: sql`datetime(old.create_time, '-' || (i * 37 % 400000) || ' minutes')`,
  }, inArray(productOrders.lbOrderDetailsType, [at.received, at.refunded]))
  copyMoney('productOrder', productOrders, productOrders.lbUserId, productOrders.lbOrderRemark)
}
