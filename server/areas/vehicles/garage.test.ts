/*
 * Tests an owner's garage through the app's own calls: what the list says about each motorcycle,
 * the shelf and service fee, deletion, who can still read a hidden motorcycle, and handing one
 * over to a friend. The tests share data that is seeded once, and some rely on what earlier ones
 * left behind, so they should run in the order written. Lists are read as a given person sees
 * them, while stored reads the row itself, whatever its state.
 */
import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  agreeTransfer, delmycarelist, dupmycarelist, mycarelist, refuseTransfer, upmycarelist, updateCarEntrance, vehicleTransfer,
} from '../../../src/api/myCar'
import type { Id } from '../../../src/api/endpoint'
import { againPay, selectAffirmOrder } from '../../../src/api/order'
import { selectAllocationInfo } from '../../../src/api/usedCar'
import { carLongRentDiscount, carNotTenantableTime, carRidingEquipment, selectByid, tenantableVendibilityEcho, updateCar } from '../../../src/api/user'
import { selectVehicleStory, vehicleDetails } from '../../../src/api/vehicle'
import { carList } from '../../../src/api/vehicleList'
import { orderStatus } from '../../../src/shared/orders/orderStatus'
import { purchaseStatus } from '../../../src/shared/orders/purchaseStatus'
import { db } from '../../database'
import { bikes, people, seed } from '../../seed'
import { orderIn } from '../../seed/orders'
import { purchaseIn } from '../../seed/purchases'
import { notRentTimes, purchases, systemMessages, users, vehicleInsurances, vehicles, vehicleTransfers } from '../../tables'

beforeAll(seed)

type Who = keyof typeof people

async function garage(who: Who, type = 1) {
  // One page of 100 rows stands for the whole garage; find would miss a motorcycle beyond it.
  const { result } = await (await phone(people[who]))(mycarelist, { userId: people[who], pageNo: 1, pageSize: 100, type })
  return result.list
}
/**
 * Gives undefined for a motorcycle that isn't in this person's list, which the tests below use to
 * show that it has gone.
 */
const find = async (who: Who, id: string) => (await garage(who)).find(row => row.id === id)
const stored = (id: string) => db.select().from(vehicles).where(eq(vehicles.id, id)).get()!

test('an owner sees what each motorcycle lacks and earns', async () => {
  expect(await find('merchantA', bikes.full)).toMatchObject({
    peizhi: 1, baoxian: 2, zhuangbei: 2, lb_if_discounts: 2, vehicle_type_name: '跑车', status: expect.stringMatching(/^收入￥\d+（\d+单）$/) as string,
  })
  // peizhi runs the other way round from the rest: the full motorcycle has 1 and the plain one 2,
  // whereas baoxian, zhuangbei and lb_if_discounts have 2 for the full and 1 for the plain one.
  expect(await find('courier', bikes.plain)).toMatchObject({ peizhi: 2, baoxian: 1, zhuangbei: 1, lb_if_discounts: 1, status: '暂无订单' })
  expect((await find('owner', '2003'))?.status).toMatch(/^2单进行中 · 收入￥/)
  expect((await garage('rider', 2)).map(({ id, status }) => [id, status])).toContainEqual(['2034', '已售出'])
  // A motorcycle that somebody offers to the owner comes first in the list, although it still
  // belongs to the giver. The remaining rows must be the owner's own and for rent.
  const [gift, ...own] = await garage('owner')
  expect(gift).toMatchObject({ transferState: 1, lb_uploading_user_id: people.collector })
  expect(own.filter(row => row.lb_uploading_user_id !== people.owner || row.lb_if_rentable_vendibility === 0)).toEqual([])

  // The insurance row stays and all four of its dates are moved into the past, so baoxian drops
  // from 2 to 1 because of expiry alone.
  db.update(vehicleInsurances).set({
    lbDaoQiangExpireDate: '2020-01-01', lbCarDamageInsuranceExpire: '2020-01-01', lbTertiumQuidExpireDate: '2020-01-01', lbRidingAccidentExpireDate: '2020-01-01',
  }).where(eq(vehicleInsurances.lbVehicleId, bikes.full)).run()
  expect(await find('merchantA', bikes.full)).toMatchObject({ baoxian: 1 })
})

test('shelf and service fee are the owner’s', async () => {
  const [owner, rider] = [await phone(people.owner), await phone(people.rider)]
  const vehicleId = '2031'
  expect(await owner(upmycarelist, { vehicleId })).toMatchObject({ code: 200, message: '上架成功' })
  expect(stored(vehicleId).lbIsShelf).toBe(1)
  expect(await rider(dupmycarelist, { vehicleId })).toMatchObject({ code: 500 })
  expect(await owner(dupmycarelist, { vehicleId })).toMatchObject({ code: 200 })
  expect(stored(vehicleId).lbIsShelf).toBe(2)
  // The rider asks about their own motorcycle here, so the refusal comes from the sale and not
  // from a missing right.
  expect(await rider(upmycarelist, { vehicleId: '2034' })).toMatchObject({ message: '该车辆已售出' })

  expect(await rider(updateCarEntrance, { id: vehicleId, uploadingEntrance: 2 })).toMatchObject({ code: 500 })
  // The owner may change the entrance, so this refusal is about the value 3 itself.
  expect(await owner(updateCarEntrance, { id: vehicleId, uploadingEntrance: 3 })).toMatchObject({ code: 500 })
  expect(await owner(updateCarEntrance, { id: vehicleId, uploadingEntrance: 2 })).toMatchObject({ code: 200 })
  expect(stored(vehicleId)).toMatchObject({ lbUploadingEntrance: 2, lbDeposit: 4500 })

  expect(await owner(updateCarEntrance, { id: '2022', uploadingEntrance: 1 })).toMatchObject({ code: 200 })
  expect(await owner(updateCarEntrance, { id: '2022', uploadingEntrance: 0 })).toMatchObject({ code: 500 }) // has no deposit
  // The refused change must not have touched the row, which keeps the 1 from the call before.
  expect(stored('2022').lbUploadingEntrance).toBe(1)

  // The reply carries the driving licence, so somebody other than the owner must get nothing.
  expect((await rider(selectByid, { id: vehicleId })).code).toBe(500)
  expect((await owner(selectByid, { id: vehicleId })).result).toMatchObject({ lbVehicleDrivingLicense: expect.any(String) as string, lbUploadingEntrance: 2 })
})

test('a deleted motorcycle leaves the lists; whoever has rented it can still read it', async () => {
  const [owner, tenant, stranger] = [await phone(people.merchantA), await phone(people.rider), await phone(people.staff)]
  const vehicleId = '2001'
  // Other motorcycles may match the same name, so the total before the deletion is compared with
  // the total after it instead of expecting a fixed number.
  const shown = async () => (await stranger(carList, { concentText: stored(vehicleId).lbVehicleName, lb_city: '北京市' })).result.total
  expect(await stranger(delmycarelist, { vehicleId })).toMatchObject({ code: 500 })
  const before = await shown()
  expect(await owner(delmycarelist, { vehicleId })).toMatchObject({ code: 200 })
  expect([await shown(), await find('merchantA', vehicleId)]).toEqual([before - 1, undefined])
  // The rider has rented this motorcycle before and still gets its details; a stranger is refused.
  expect([(await tenant(vehicleDetails, { vehicleId })).code, (await stranger(vehicleDetails, { vehicleId })).code]).toEqual([200, 500])
  // Even the owner can't put a deleted motorcycle back on the shelf or delete it twice.
  for (const change of [upmycarelist, delmycarelist]) expect(await owner(change, { vehicleId })).toMatchObject({ message: '该车辆已删除' })
  expect(await owner(updateCar, { id: vehicleId, lbVehicleName: 'x' })).toMatchObject({ code: 500 })
})

test('what is under review tells strangers nothing; both sides of an earlier order read it as before', async () => {
  const vehicleId = '2001'
  // The previous test has deleted this motorcycle. Now it is also under review and belongs to the
  // courier, which makes merchantA the former owner and the rider the former tenant.
  db.update(vehicles).set({ lbVehicleAudit: 1, lbUploadingUserId: people.courier }).where(eq(vehicles.id, vehicleId)).run()
  // Sends the same seven questions as one person and gives the reply codes in that order. A
  // question added here also changes the 7 in both expectations below.
  const codes = async (who: Id) => {
    const ask = await phone(who)
    return Promise.all([
      ask(vehicleDetails, { vehicleId }), ask(selectAffirmOrder, { id: vehicleId }), ask(tenantableVendibilityEcho, { vehicleId }),
      ask(carRidingEquipment, { vehicleId }), ask(carLongRentDiscount, { vehicleId }), ask(selectAllocationInfo, { vehicleid: vehicleId }),
      ask(selectVehicleStory, { vehicleid: vehicleId }),
    ].map(async reply => (await reply).code))
  }
  // Passing who as the message shows which of the three people failed.
  for (const who of [people.courier, people.merchantA, people.rider]) expect(await codes(who), who).toEqual(Array(7).fill(200))
  expect(await codes(people.staff)).toEqual(Array(7).fill(500))
})

/**
 * The courier's details as a giver might type them: the ID card number in lower case and a space
 * before the phone number. The transfers below succeed only if the comparison tolerates both.
 */
const friend = () => {
  const { lbName, lbIdCard, lbMobile } = db.select().from(users).where(eq(users.id, people.courier)).get()!
  return { lb_name: lbName!, lb_id_card: lbIdCard!.toLowerCase(), lb_mobile: ` ${lbMobile}` }
}

test('what somebody has paid for can be neither deleted nor given away', async () => {
  const owner = await phone(people.owner)
  // The two motorcycles are held by different things: 2003 by rental orders in progress, the
  // reserved one by a purchase that has been paid.
  const reserved = db.select().from(purchases).where(eq(purchases.id, purchaseIn(purchaseStatus.paid))).get()!.lbVehicleId
  for (const vehicleId of ['2003', reserved]) {
    expect(await owner(delmycarelist, { vehicleId })).toMatchObject({ code: 500, message: '该车辆还有未完成的订单，暂不能删除' })
    expect(await owner(vehicleTransfer, { ...friend(), vehicleId })).toMatchObject({ code: 500, message: '该车辆还有未完成的订单，暂不能转移' })
  }
  // Paid for since it was offered
  const { id: transfeerId } = db.insert(vehicleTransfers).values({ vehicleId: '2003', giverId: people.owner, receiverId: people.courier }).returning().get()
  expect(await (await phone(people.courier))(agreeTransfer, { transfeerId, vehicleId: '2003' })).toMatchObject({ message: '该车辆还有未完成的订单，暂不能转移' })
})

test('a motorcycle changes hands when the right friend accepts it', async () => {
  const [giver, receiver, other] = [await phone(people.guide), await phone(people.courier), await phone(people.student)]
  const vehicleId = '2302'
  // By default the friend's details are right; a test overrides just the one it wants to be wrong.
  const give = (changes: object = {}) => giver(vehicleTransfer, { ...friend(), userid: people.guide, vehicleId, ...changes })
  // Reads the transfer id from the courier's list each time, because every new offer has its own.
  const gift = async () => ({ transfeerId: (await find('courier', vehicleId))?.transfer_id ?? '', vehicleId })

  // This blocked period lies far ahead, so it can't run out by itself. It has to be gone once the
  // motorcycle has changed hands.
  db.insert(notRentTimes).values({ lbVehicleId: vehicleId, lbNotRentStartTime: '2098-01-01 00:00:00', lbNotRentEndTime: '2099-01-01 00:00:00' }).run()
  expect(await give({ lb_name: '马晓西' })).toMatchObject({ code: 500, message: expect.stringMatching('身份信息不匹配') as string })
  // The friend's details are correct here, so what is refused is giving away somebody else's
  // motorcycle.
  expect(await other(vehicleTransfer, { ...friend(), vehicleId })).toMatchObject({ code: 500 })
  expect(await give()).toMatchObject({ code: 200 })
  expect((await find('guide', vehicleId))?.status).toMatch('等待对方接收')
  const [first] = await garage('courier')
  // While the motorcycle is merely offered, the receiver sees who gives it but not its driving
  // licence.
  expect(first).toMatchObject({ id: vehicleId, transferState: 1, transfer_wechat_name: '川西向导格桑', lb_vehicle_driving_license: null })

  // The id is kept from before the refusal, so the attempt to accept afterwards names an offer
  // that is already settled.
  const stale = await gift()
  expect(await receiver(refuseTransfer, stale)).toMatchObject({ code: 200 })
  expect(await receiver(agreeTransfer, stale)).toMatchObject({ code: 500, message: '该转移申请已失效' })
  expect(await give()).toMatchObject({ code: 200 })
  // The offer is open and its id is right, but it was made to the courier and not to this person.
  expect(await other(agreeTransfer, await gift())).toMatchObject({ code: 500 })
  expect(await receiver(agreeTransfer, await gift())).toMatchObject({ code: 200 })

  // The motorcycle has left the giver's list and reached the receiver off the shelf, with baoxian
  // at 1, the value that stood for expired insurance above.
  expect([await find('guide', vehicleId), await find('courier', vehicleId)])
    .toEqual([undefined, expect.objectContaining({ donation: 1, transferState: 0, lb_is_shelf: 2, baoxian: 1 })])
  expect((await receiver(carNotTenantableTime, { vehicleId })).result).toEqual([])
  expect(await giver(upmycarelist, { vehicleId })).toMatchObject({ code: 500 })
  // The giver must have been told of both outcomes, the first refusal and the later acceptance.
  const told = db.select().from(systemMessages).where(eq(systemMessages.userId, people.guide)).all().map(({ lbMessageMsg }) => lbMessageMsg)
  expect(told).toEqual(expect.arrayContaining([expect.stringMatching('拒绝'), expect.stringMatching('已接收')]))
})

test('nobody finds out by trying which name belongs to a phone number', async () => {
  const ask = await phone(people.teacher)
  const tries = []
  // The tries run one after another, since the limit depends on how many came before. Each sends a
  // wrong name with a real phone number.
  for (let n = 0; n < 11; n++) tries.push((await ask(vehicleTransfer, { ...friend(), lb_name: `${n}`, vehicleId: '2204' })).message)
  // Ten wrong names get one and the same reply, and the eleventh try meets the limit.
  expect(new Set(tries.slice(0, 10))).toHaveLength(1)
  expect(tries[10]).toBe('操作过于频繁，请稍后再试')
})

test('an order that was placed with a former owner can’t be paid', async () => {
  const orderId = orderIn(orderStatus.unpaid)
  // The owner is changed directly in the table, after the order was placed and before it is paid.
  db.update(vehicles).set({ lbUploadingUserId: people.courier }).where(eq(vehicles.id, '2016')).run()
  expect(await (await phone(people.rider))(againPay, { orderId, type: 2 })).toMatchObject({ code: 500, message: '该车辆已更换车主，请重新下单' })
})
