import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { invoiceOrderList } from '../../../src/api/invoice'
import { insertUserInvoice } from '../../../src/api/user'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { orders } from '../../tables'

beforeAll(seed)

test('a rental whose rent came back whole has no invoice', async () => {
  const rider = await phone(people.rider)
  const listed = async (pageSize: number) => (await rider(invoiceOrderList, { userId: people.rider, pageNum: 0, pageSize })).result
  const { total, list: [first, second] } = await listed(50)
  const ofFirst = eq(orders.id, first!.id)
  const { lbVehicleRealityPayDeposit, lbVehicleSumRent } = db.select().from(orders).where(ofFirst).get()!
  db.update(orders).set({
    lbVehicleSale: 1, lbDiscount: 0, lbVehicleServiceCharge: 0, lbPracticalMoney: lbVehicleRealityPayDeposit + lbVehicleSumRent,
    lbIfRidingInsurance: 1, lbIfCarDamageInsurance: 1, lbIfThreeInsurance: 1, lbIfDaoqiangInsurance: 1, lbIfOvertimeOutrangeMoney: null,
  }).where(ofFirst).run()
  expect(await listed(1)).toEqual({ total: total - 1, pages: total - 1, list: [second] })

  const form = { unitname: '林远', creditcode: '1', ticketphone: '13800000001', ticketemail: 'a@b.c', invoicetype: 1, payway: 3 }
  expect(await rider(insertUserInvoice, { userid: people.rider, orderid: first!.id, payamount: '0.00', ...form })).toMatchObject({ message: '该订单没有可开票的金额' })
})
