import { and, eq, getTableName, inArray, is, isNotNull, ne } from 'drizzle-orm'
import { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../tests/support/phone'
import { userLogout } from '../../src/api/user'
import { productOrderState } from '../../src/shared/mall/productOrderState'
import { orderStatus } from '../../src/shared/orders/orderStatus'
import { purchaseStatus } from '../../src/shared/orders/purchaseStatus'
import { db } from '../database'
import { people, seed } from '../seed'
import * as tables from '../tables'

beforeAll(seed)

/** Looks through all tables, so that no subject can forget what it knows of its users. */
test('no record tells who has closed an account, or how to reach them', async () => {
  const { invoices, ledger, orders, partners, productOrders, purchases, rides, users } = tables
  db.update(orders).set({ lbStatus: orderStatus.completed, lbVehicleStatus: 3 }).run()
  db.update(purchases).set({ lbStatus: purchaseStatus.completed }).run()
  db.update(productOrders).set({ lbOrderDetailsType: productOrderState.received }).run()
  db.update(rides).set({ overTime: '2026-01-01 00:00:00' }).run()
  db.delete(ledger).run()
  const paper = { userid: people.rider, amount: 9, payamount: 1, paid: true, creditcode: '1', ticketphone: '13911112222', ticketemail: 'lin@example.com' }
  db.insert(invoices).values([
    { ...paper, orderid: '1', invoicetype: 1, unitname: '林远' }, { ...paper, orderid: '2', invoicetype: 2, unitname: '远方旅行社' },
  ]).run()

  // A merchant's owner after all staff
  const leaving = [people.rider, people.owner, people.principal, people.clerk, people.merchantA, people.partner]
  const personal = db.select().from(users).where(inArray(users.id, leaving)).all()
    .flatMap(user => [user.lbMobile, user.lbName, user.lbIdCard, user.lbWechatNickname, user.lbAppOpenid, user.lbEmergencyContactPhone])
    .concat(paper.ticketphone, paper.ticketemail, db.select().from(partners).where(eq(partners.lbUserId, people.partner)).get()!.lbAccountNumber).filter(text => text !== null)
  for (const userId of leaving) expect(await (await phone(userId))(userLogout, { userId })).toMatchObject({ code: 200 })

  const rows = Object.values(tables).filter(table => is(table, SQLiteTable))
    .flatMap(table => db.select().from(table).all().map(row => `${getTableName(table)} ${JSON.stringify(row)}`))
  expect(rows.filter(row => personal.some(text => row.includes(text)))).toEqual([])
  expect(rows.filter(row => row.includes('远方旅行社'))).toHaveLength(1)

  // Nor does anybody find a merchant's mark or an offer of theirs.
  expect(db.select().from(users).where(and(inArray(users.id, leaving), ne(users.lbIfMerchant, 1))).all()).toEqual([])
  expect(db.select().from(orders).where(and(inArray(orders.earnerId, leaving), isNotNull(orders.lbVehicleStatus))).all()).toEqual([])
})
