/*
 * Follows vehicles through a store's lists and through gifts, asking as different people and
 * comparing what each is told. The first tests fix who sees which vehicles and sums, and that
 * riders get the same answer for any store of a merchant. The last one runs a gift from offer to
 * acceptance for each pairing of giver, vehicle and receiver, and checks messages, both garages
 * and the stored row on the way.
 */
import { and, eq, like } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import type { Id } from '../../../src/api/endpoint'
import { selectDetailsById, selectEmployeeByLeaseVehicle, selectMerchantByLeaseVehicle } from '../../../src/api/merchant'
import { merchantAgreeFer, merchantTransfer, mycarelist } from '../../../src/api/myCar'
import { userInfo } from '../../../src/api/start'
import { queryIfJoinMerchant, queryMyCarNotTimeVehicle } from '../../../src/api/user'
import { merchantIntroduce } from '../../../src/api/vehicle'
import { db } from '../../database'
import { bikes, branchId, people, seed, type Person } from '../../seed'
import { systemMessages, users, vehicleInsurances, vehicles, vehicleTransfers } from '../../tables'

beforeAll(seed)

const stored = (id: Id) => db.select().from(vehicles).where(eq(vehicles.id, id)).get()!
/**
 * Each person asks about themselves from their own phone, so the answers differ only by who is
 * asking.
 */
const home = async (who: Person) => (await (await phone(people[who]))(selectDetailsById, { id: people[who] })).result
const paging = { pageNo: 0, pageSize: 10 }

test('a store’s people find what is theirs, and the sums of all agree', async () => {
  const [principal, clerk, owner] = await Promise.all((['principal', 'clerk', 'merchantA'] as const).map(home))
  // A rider works in no store, and the answer is null instead of a page of zeros.
  expect(await home('rider')).toBeNull()
  // The branch's 4 vehicles are the principal's 2 and the clerk's 2.
  expect(principal).toMatchObject({ merchant_id: branchId, employee_type: 1, branchEmpCount: 2, branchCarCount: 4, meCarCount: 2, merchantName: '北川机车俱乐部' })
  // The clerk doesn't answer for the store and reads 0 as its profit, though the clerk's own
  // profit is above 0.
  expect(clerk).toMatchObject({ employee_type: 2, meCarCount: 2, branchProfitCount: 0 })
  // Compared to two decimals, because adding fractions may leave a tiny remainder.
  expect(principal!.branchProfitCount).toBeCloseTo(principal!.meProfitCount + clerk!.meProfitCount, 2)
  expect(clerk!.meProfitCount).toBeGreaterThan(0)
  // Owner and principal must read the same figures for the merchant as a whole.
  expect([owner, principal].map(details => [details!.merchantCarCount, details!.rentCount])).toEqual(Array(2).fill([owner!.merchantCarCount, owner!.rentCount]))

  const ask = await phone(people.principal)
  const { vehicleCount, vehicleList } = (await ask(selectMerchantByLeaseVehicle, { merchantId: branchId, userId: people.principal, ...paging })).result
  expect([vehicleCount, vehicleList.total]).toEqual([4, 4])
  // Insurance that isn't taken out comes as an empty text, not as null.
  expect(vehicleList.list.find(row => row.id === bikes.ofClerk)).toMatchObject({ lbName: '夏禾', status: expect.stringContaining('收入') as string, lb_dao_qiang: '', isProporttion: 0, transferState: 0 })

  const menus = async (who: Person) => {
    // The menu flag, the kind of membership and the vehicle list are separate requests that have
    // to agree: staff get 0 and 2, a rider gets 1, 1 and no vehicles. Only ids beginning with 205
    // are compared, so others can't disturb the lists.
    const mine = await phone(people[who])
    return [
      (await mine(userInfo, { userId: people[who] })).result.isHide, (await mine(queryIfJoinMerchant, { userId: people[who] })).result!.type,
      (await mine(queryMyCarNotTimeVehicle, { userId: people[who], type: 1 })).result.map(({ id }) => id).filter(id => id.startsWith('205')).sort(),
    ]
  }
  expect(await menus('merchantA')).toEqual([0, 2, ['2051', '2052', '2053', '2054']])
  expect(await menus('principal')).toEqual([0, 2, ['2051', '2052', '2053', '2054']])
  // The principal sees the same four as the owner. The clerk gets two of these, and 2055, which
  // neither of them is shown.
  expect(await menus('clerk')).toEqual([0, 2, ['2053', '2054', '2055']])
  expect(await menus('rider')).toEqual([1, 1, []])
})

test('a gift that is only for sale waits in the own garage, not in the store’s', async () => {
  // The offer is written straight to the table, since this test is about where it is shown, not
  // about how it is made.
  db.insert(vehicleTransfers).values({ vehicleId: '2042', giverId: people.collector, receiverId: people.clerk }).run()
  const clerk = await phone(people.clerk)
  const atWork = (await clerk(selectEmployeeByLeaseVehicle, { userId: people.clerk, ...paging })).result.vehicleList
  const own = (await clerk(mycarelist, { userId: people.clerk, pageNo: 1, pageSize: 10, type: 2 })).result
  // The total at work stays at the clerk's 2, and the offered vehicle turns up in the own garage
  // alone.
  expect([atWork.total, own.list.map(({ id }) => id)]).toEqual([2, ['2042']])
})

test('riders read of one merchant, whichever store they come from', async () => {
  const rider = await phone(people.rider)
  const read = async (merchantId: Id) => (await rider(merchantIntroduce, { merchantId })).result
  const before = await read('501')
  expect(before).toMatchObject({ merchant_name: '北川机车俱乐部', lb_merchant_grade: 1 })
  db.update(vehicles).set({ lbIsShelf: 2 }).where(eq(vehicles.id, bikes.ofClerk)).run()
  // Read through the branch this time. The result must equal the one for 501 except for the one
  // motorcycle just taken off the shelf.
  expect(await read(branchId)).toEqual({ ...before, vehicleNum: before.vehicleNum - 1 })
})

// `type2` is the expected outcome: '1' means that the vehicle ends up in the merchant's garage, an
// empty text that it becomes the receiver's own. The same motorcycle of the clerk's appears with
// both outcomes, so it is giver and receiver together with the vehicle that decide.
test.each<[string, giver: Person, id: Id, receiver: Person, type2: string]>([
  ['between colleagues stays the merchant’s', 'clerk', bikes.ofClerk, 'principal', '1'],
  ['from the merchant’s owner to staff, too', 'merchantA', '2006', 'clerk', '1'],
  ['by the owner of what a clerk has published', 'merchantA', bikes.ofClerk, 'principal', '1'],
  ['of what was private stays private', 'clerk', bikes.clerksOwn, 'principal', ''],
  ['to somebody without a store is private', 'clerk', bikes.ofClerk, 'teacher', ''],
  ['from elsewhere to staff is private', 'collector', '2005', 'clerk', ''],
])('a gift %s', async (_, giver, vehicleId, receiver, type2) => {
  // A giver names the receiver by name, ID number and mobile, so all three are taken from the
  // receiver's stored row.
  const { lbName, lbIdCard, lbMobile } = db.select().from(users).where(eq(users.id, people[receiver])).get()!
  const [gives, takes] = [await phone(people[giver]), await phone(people[receiver])]
  // What a merchant's owner rents out is the merchant's, wherever it was published.
  db.update(vehicles).set({ type2: '' }).where(eq(vehicles.lbUploadingUserId, people.merchantA)).run()
  db.insert(vehicleInsurances).values({ lbVehicleId: vehicleId, lbIfDaoQiang: 2 }).onConflictDoNothing().run()
  // Read before the gift, because a vehicle that stays the merchant's must keep this value, while
  // a private one ends at 2.
  const shelf = stored(vehicleId).lbIsShelf
  const offer = { lb_name: lbName!, lb_id_card: lbIdCard!, lb_mobile: lbMobile!, vehicleId }
  // The same offer is sent twice, as a phone does that missed the first answer. Both get 200, but
  // only one message may arrive.
  for (const _ of [1, 2]) expect(await gives(merchantTransfer, offer)).toMatchObject({ code: 200 })
  const garage = type2 ? '“商家车库”' : '“我的车库”'
  const rung = and(eq(systemMessages.userId, people[receiver]), like(systemMessages.lbMessageMsg, `%赠送了您一辆%${garage}%`))
  expect(await db.$count(systemMessages, rung), 'it rings once').toBe(1)

  // Whichever garage shows the offer, it can be answered there.
  const userId = people[receiver]
  // Only the first row is taken: an offer has to stand at the top of either list.
  const [own] = (await takes(mycarelist, { userId, pageNo: 1, pageSize: 10, type: 1 })).result.list
  const { vehicleCount, vehicleList: { list: [atWork] } } = (await takes(selectEmployeeByLeaseVehicle, { userId, ...paging })).result
  const offered = { id: vehicleId, transferState: 1, transfer_id: own!.transfer_id, status: `接收后进入${garage}` }
  // The teacher has no store, so the list at work is empty and its first row undefined. All other
  // receivers see the offer in both places, even 2005, whose status says that it will go to the
  // private garage.
  expect([own, atWork]).toMatchObject([offered, receiver === 'teacher' ? undefined! : offered])
  expect(await takes(merchantAgreeFer, { transfeerId: own!.transfer_id!, vehicleId })).toMatchObject({ code: 200 })
  // The merchant's owner hears of gifts that stay with the merchant, and also when the clerk's
  // motorcycle leaves it for the teacher. The clerk's private one and 2005 don't concern the
  // owner, so the count is 0.
  const hears = and(eq(systemMessages.userId, people.merchantA), like(systemMessages.lbMessageMsg, `%已接收%${stored(vehicleId).lbVehicleName}%`))
  expect(await db.$count(systemMessages, hears)).toBe(type2 || vehicleId === bikes.ofClerk ? 1 : 0)
  expect(stored(vehicleId)).toMatchObject({ lbUploadingUserId: userId, type2, lbIsShelf: type2 ? shelf : 2, donation: 1 })
  // `vehicleCount` was read while the offer was open and didn't include it. It grows by one only
  // where the vehicle becomes the merchant's.
  expect((await takes(selectEmployeeByLeaseVehicle, { userId, ...paging })).result.vehicleCount).toBe(vehicleCount + (type2 ? 1 : 0))
})
