import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id, yuan } from './columns'

/** Somebody buys a used motorcycle. `lbStatus` is one of `purchaseStatus`. */
export const purchases = sqliteTable('lb_order_buy_car', {
  id: id(),
  lbStatus: code('lb_status'),
  createTime: createTime(),
  /** The buyer and the seller */
  lbRentId: text('lb_rent_id').notNull(),
  lbUpdateId: text('lb_update_id').notNull(),
  /** Whose wallet has the price: the seller, or the owner of the merchant they work for */
  earnerId: text('earner_id').notNull(),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  lbVehicleName: text('lb_vehicle_name').notNull(),
  lbVehicleImg: text('lb_vehicle_img').notNull().$default(() => ''),
  lbVehiclePlate: text('lb_vehicle_plate').notNull().$default(() => ''),
  /** 1 WeChat mini-program, 2 Alipay, 3 WeChat app */
  lbPayType: code('lb_pay_type', 3),
  /** The seller's price, and what the buyer pays of it */
  lbRollOutMoney: yuan('lb_roll_out_money').notNull(),
  lbPayMoney: yuan('lb_pay_money').notNull(),

  /** When the price became the seller's own */
  earnedTime: text('earned_time'),

  /** 2 = the buyer had rented it before, with the order `rentalId`: of the rent paid, `lbDiscount` per cent are charged, the rest counts */
  lbIfDirectBuy: code('lb_if_direct_buy'),
  rentalId: text('rental_id'),
  lbVehicleSumRent: yuan('lb_vehicle_sum_rent'),
  lbDiscount: integer('lb_discount'),
  lbRentMoney: yuan('lb_rent_money'),

  /** Each side deletes it for itself */
  buyerDeleted: integer('buyer_deleted', { mode: 'boolean' }).notNull().$default(() => false),
  sellerDeleted: integer('seller_deleted', { mode: 'boolean' }).notNull().$default(() => false),
}, table => [
  index('purchase_buyer').on(table.lbRentId, table.createTime),
  index('purchase_seller').on(table.lbUpdateId, table.createTime),
  index('purchase_earner').on(table.earnerId, table.earnedTime, table.id),
  index('purchase_vehicle').on(table.lbVehicleId, table.lbStatus),
])

export type Purchase = typeof purchases.$inferSelect
