import { eq, inArray } from 'drizzle-orm'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  addBranch, addEmployee, addMerchant, deleteEmployee, joinMerchant, selectBranch, selectBranchNoPage, selectByMerchantId, selectById, selectByUserId,
  selectMerchantNumber, selectUserNameAndMobile, updateBranch, updateMerchantType,
} from '../../../src/api/merchant'
import { ownerAgreeGetCar, rentPaymentOrder } from '../../../src/api/usedCar'
import { userLogout } from '../../../src/api/user'
import { selectPreferentialCar, vehicleDetails } from '../../../src/api/vehicle'
import { doChores } from '../../chores'
import { db } from '../../database'
import { balance } from '../../ledger'
import { earnedBy, storeOf } from '../../merchants'
import { stepPurchase } from '../../purchases/moves'
import { contentsOf, placePurchase } from '../../purchases/placing'
import { bikes, branchId, people, seed, type Person } from '../../seed'
import { place } from '../../seed/orders'
import { day } from '../../seed/tools'
import { settings } from '../../settings'
import { ledger, merchantApplications, merchantEmployees, merchants, orders, systemMessages, users, vehicles, vehicleTransfers, type Vehicle } from '../../tables'

beforeAll(seed)
afterEach(() => {
  settings.merchantReview = undefined
  vi.useRealTimers()
})

const head = '501'
const as = (who: Person) => phone(people[who])
const numberOf = (id: string) => db.select().from(merchants).where(eq(merchants.id, id)).get()!.merchantNumber!
const told = (who: Person) => db.select().from(systemMessages).where(eq(systemMessages.userId, people[who])).all().map(({ lbMessageTit }) => lbMessageTit)
const rowOf = (who: Person) => db.select().from(merchantEmployees).where(eq(merchantEmployees.userId, people[who])).get()!.id
const workOf = (who: Person) => {
  const found = storeOf(people[who])
  return found && [found.storeId, found.employeeType]
}
const publish = (who: Person, id: string, type2 = '1') =>
  void db.update(vehicles).set({ lbUploadingUserId: people[who], type2 }).where(eq(vehicles.id, id)).run()
const whose = (id: string) => db.select().from(vehicles).where(eq(vehicles.id, id)).get()!.lbUploadingUserId

const application = { merchantName: '花溪摩托', ownerName: '马晓东', merchantId: 0, merchantType: 1, shopPhoto: '/uploads/a.jpeg', businessLicense: '/uploads/b.jpeg' }

function decided(review?: string) {
  settings.merchantReview = review
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5000 })
  doChores()
  vi.useRealTimers()
}

test.each([[undefined, 3], ['A', 1], ['refused', undefined]])('an application waits for the staff, who say %s', async (review, grade) => {
  const courier = await as('courier')
  const mine = async () => (await courier(selectByUserId, { userId: people.courier })).result
  expect(await courier(addMerchant, application)).toMatchObject({ code: 200 })
  expect(await mine()).toEqual({ isMerchant: 1 })
  expect(await courier(addMerchant, application)).toMatchObject({ message: '您的商家正在审核中，请耐心等待' })
  decided(review)
  const { isMerchant, merchant } = await mine()
  expect(isMerchant).toBe(grade ? 2 : 1)
  expect(told('courier').at(-1)).toBe(grade ? '商家审核通过' : '商家审核未通过')
  if (!grade) return expect(await courier(addMerchant, application)).toMatchObject({ code: 200 })
  expect((await courier(selectById, { id: merchant!.id })).result).toMatchObject({ merchantGrade: grade, isMerchant: 2, isAreaPartner: 1 })
  expect(workOf('courier')).toEqual([merchant!.id, 1])
})

test('whoever publishes for a merchant while the staff look doesn’t leave it', async () => {
  const courier = await as('courier')
  db.insert(merchantEmployees).values({ userId: people.courier, merchantId: branchId }).run()
  expect(await courier(addMerchant, application)).toMatchObject({ code: 200 })
  publish('courier', '2020')
  decided()
  expect([workOf('courier'), told('courier').at(-1)]).toEqual([[branchId, 2], '商家审核未通过'])
})

test.each<[what: string, sent: object, who?: Person]>([
  ['without a verified name', {}, 'unverified'], ['by a merchant', {}, 'merchantB'], ['by staff with motorcycles there', {}, 'clerk'],
  ['of blanks', { merchantName: '  ' }], ['with endless names', { ownerName: '马'.repeat(100_000) }], ['with a picture from elsewhere', { shopPhoto: 'https://example.com/a.png' }],
  ['without a licence', { businessLicense: '' }],
])('no application %s', async (_, sent, who = 'courier') => {
  publish('clerk', '2020')
  expect(await (await as(who))(addMerchant, { ...application, ...sent })).toMatchObject({ code: 500 })
})

test('whoever knows the number finds the merchant and joins one of its stores', async () => {
  const rider = await as('rider')
  expect((await rider(selectMerchantNumber, { merchantNumber: '0' })).result).toBeNull()
  expect((await rider(selectBranchNoPage, { merchantId: head })).code).toBe(500)
  expect((await rider(selectMerchantNumber, { merchantNumber: numberOf(head) })).result).toMatchObject({ id: head, merchant_type: 2, merchant_grade: 1 })
  expect((await rider(selectBranchNoPage, { merchantId: head })).result.map(({ id }) => id)).toEqual([head, branchId])
  expect((await rider(addEmployee, { userId: people.rider, merchantId: branchId })).code).toBe(200)
  expect([workOf('rider'), told('merchantA')]).toEqual([[branchId, 2], expect.arrayContaining(['新员工加入'])])

  // Whoever runs a branch and goes to another store leaves it to the owner.
  expect((await (await as('merchantA'))(updateBranch, { id: branchId, merchantName: '北川机车俱乐部-通州店', userId: people.rider })).code).toBe(200)
  expect((await rider(addEmployee, { userId: people.rider, merchantId: head })).code).toBe(200)
  expect([workOf('rider'), db.select().from(merchants).where(eq(merchants.id, branchId)).get()!.userId]).toEqual([[head, 2], people.merchantA])

  // With nothing published there, another merchant is just as good.
  expect((await rider(joinMerchant, { merchantNumber: numberOf('502') })).code).toBe(200)
  expect([workOf('rider'), told('merchantA').at(-1)]).toEqual([['502', 2], '员工离开'])
  publish('rider', '2001')
  expect((await rider(joinMerchant, { merchantNumber: numberOf('503') })).code).toBe(500)
})

test('guessing merchants’ numbers comes to an end', async () => {
  const nurse = await as('nurse')
  for (let n = 0; n < 20; n++) await nurse(selectMerchantNumber, { merchantNumber: `${n}` })
  expect(await nurse(selectMerchantNumber, { merchantNumber: numberOf(head) })).toMatchObject({ code: 429 })
})

test('a branch gets a principal, who brings the motorcycles along; the one before stays as staff', async () => {
  const owner = await as('merchantA')
  const branch = { merchantId: head, merchantName: '北川机车俱乐部-昌平店', ownerName: '' }
  const refused = async (sent: object, code = 500) => expect(await owner(addBranch, { ...branch, userId: people.clerk, ...sent })).toMatchObject({ code })
  await refused({ merchantName: '北川机车俱乐部-' })
  await refused({ userId: '' })
  await refused({ userId: people.principal }) // runs another branch
  await refused({ userId: people.merchantB })
  expect(db.select().from(merchants).where(eq(merchants.merchantId, head)).all()).toHaveLength(1)

  // The head store stays its owner's.
  expect(await owner(updateBranch, { ...branch, id: head, userId: people.clerk })).toMatchObject({ code: 500 })
  expect(await owner(deleteEmployee, { id: rowOf('merchantA') })).toMatchObject({ code: 500 })
  expect(await owner(updateBranch, { ...branch, id: branchId, userId: people.merchantB })).toMatchObject({ code: 428 })
  expect(await owner(updateBranch, { ...branch, id: branchId, userId: people.clerk })).toMatchObject({ code: 200 })
  expect([workOf('clerk'), workOf('principal')]).toEqual([[branchId, 1], [branchId, 2]])
  expect(await owner(updateBranch, { ...branch, id: branchId, userId: people.merchantA })).toMatchObject({ code: 200 })
  expect([workOf('clerk'), workOf('merchantA')]).toEqual([[branchId, 2], [head, 1]])

  publish('clerk', '2020')
  await refused({}) // called like the other
  expect(await owner(addBranch, { ...branch, merchantName: '北川机车俱乐部-房山店', userId: people.clerk })).toMatchObject({ code: 200 })
  const { list } = (await owner(selectBranch, { merchantId: head, pageNo: 0, pageSize: 10 })).result.merchantList
  expect(list.map(({ owner_name, employeeCount, carCount }) => [owner_name, employeeCount, carCount])).toEqual([['赵北川', 1, 2], ['夏禾', 1, 3]])
})

test('a single store has no branches until it becomes several', async () => {
  const owner = await as('merchantB')
  const branch = { merchantId: '502', merchantName: '浦江骑行-徐汇店', userId: people.merchantB }
  expect((await owner(addBranch, branch)).code).toBe(500)
  await owner(updateMerchantType, { id: '502' })
  expect((await owner(addBranch, branch)).code).toBe(200)
  expect((await owner(selectBranch, { merchantId: '502', pageNo: 0, pageSize: 10 })).result.merchantList.list).toMatchObject([{ owner_name: '顾思齐' }])
})

test('the owner adds somebody whose name and phone number are known', async () => {
  const owner = await as('merchantC')
  expect((await owner(selectUserNameAndMobile, { name: '格桑', mobile: '13800000008' })).code).toBe(500)
  const { id: userId } = (await owner(selectUserNameAndMobile, { name: '格桑', mobile: '13800000009' })).result
  db.insert(merchantApplications).values({ ...application, userId }).run()
  expect(await owner(addEmployee, { userId, merchantId: '503' })).toMatchObject({ message: '该用户正在申请创建商家' })
  db.delete(merchantApplications).run()
  expect(await owner(addEmployee, { userId, merchantId: '503' })).toMatchObject({ code: 200 })
  expect((await owner(selectByMerchantId, { merchantId: '503', pageNo: 0, pageSize: 10 })).result)
    .toMatchObject({ employeeCount: 2, employeeList: { total: 2, list: [{ user_name: '罗川', employee_type: 1 }, { user_name: '格桑', employee_type: 2 }] } })
  expect(await owner(addEmployee, { userId, merchantId: '503' })).toMatchObject({ code: 500 })
})

test.each(['removed by the owner', 'gone with the account'])('a principal %s leaves motorcycles, orders and branch to the owner, but keeps what is private', async how => {
  publish('principal', '2020')
  publish('principal', '2019', '')
  const wish = { who: 'nurse', begin: day(3, '09:30'), end: day(5, '09:30') } as const
  place('9001', 901, { ...wish, vehicle: '2020' }, { lbStatus: 16 })
  place('9002', 902, { ...wish, vehicle: '2019' }, { lbStatus: 11 })
  db.insert(vehicleTransfers).values([
    ...['2020', '2019'].map(vehicleId => ({ vehicleId, giverId: people.principal, receiverId: people.rider })),
    { vehicleId: bikes.ofClerk, giverId: people.merchantA, receiverId: people.principal },
  ]).run()

  if (how.startsWith('removed')) expect(await (await as('merchantA'))(deleteEmployee, { id: rowOf('principal') })).toMatchObject({ code: 200 })
  else expect(await (await as('principal'))(userLogout, { userId: people.principal })).toMatchObject({ code: 200 })

  expect([whose('2020'), whose('2019'), workOf('principal')]).toEqual([people.merchantA, people.principal, undefined])
  expect(told('merchantA').at(-1)).toBe('员工离开') // orders may wait for an answer
  expect(db.select({ id: orders.id, owner: orders.lbOwnerId, publisher: orders.publisherId }).from(orders).where(inArray(orders.id, ['9001', '9002'])).all())
    .toEqual([{ id: '9001', owner: people.merchantA, publisher: people.principal }, { id: '9002', owner: people.principal, publisher: people.principal }])
  expect(db.select().from(vehicleTransfers).where(inArray(vehicleTransfers.receiverId, [people.rider, people.principal])).all().map(({ vehicleId }) => vehicleId))
    .toEqual(how.startsWith('removed') ? ['2019'] : [])
  expect(db.select().from(merchants).where(eq(merchants.id, branchId)).get()).toMatchObject({ userId: people.merchantA, ownerName: '赵北川' })
})

test.each<[what: string, who: Person, vehicle: Partial<Vehicle>, earner: Person, storeId: string | null]>([
  ['what a merchant’s owner rents out', 'merchantA', { type2: '' }, 'merchantA', head],
  ['what staff have published for the merchant', 'clerk', { type2: '1' }, 'merchantA', branchId],
  ['what staff have published for themselves', 'clerk', { type2: '' }, 'clerk', null],
  ['what is only for sale', 'clerk', { type2: '1', lbIfRentableVendibility: 0 }, 'clerk', null],
])('who earns with %s', (_, who, changes, earner, storeId) => {
  const vehicle = db.select().from(vehicles).where(eq(vehicles.id, bikes.ofClerk)).get()!
  expect(earnedBy({ ...vehicle, ...changes, lbUploadingUserId: people[who] })).toEqual({ earnerId: people[earner], storeId, publisherId: people[who] })
})

test('what staff sell for a merchant is its owner’s, who goes on with it when they leave', async () => {
  publish('principal', bikes.ofClerk)
  const held = () => balance({ wallet: people.merchantA, held: true }, 'price')
  const before = held()
  const { id, lbPayMoney } = placePurchase(contentsOf(people.rider, bikes.ofClerk), 2)
  stepPurchase(id, 'buyer', rentPaymentOrder, { payType: '2' }, lbPayMoney)
  expect(held() - before).toBe(lbPayMoney)
  expect(await (await as('principal'))(userLogout, { userId: people.principal })).toMatchObject({ code: 200 })
  expect(await (await as('merchantA'))(ownerAgreeGetCar, { orderId: id })).toMatchObject({ code: 200 })
})

test('riders find the merchant behind what its staff have published for it, and only there', async () => {
  const rider = await as('rider')
  const behind = async () => {
    const { merchantId, lb_merchant_grade, vehicleServeList } = (await rider(vehicleDetails, { vehicleId: '2003' })).result
    const { list } = (await rider(selectPreferentialCar, { page: 0, size: 100, lb_city: '北京市', carSource: 2 })).result
    return [merchantId, lb_merchant_grade, vehicleServeList.length > 0, list.some(({ id }) => id === '2003')]
  }
  publish('principal', '2003')
  expect(await behind()).toEqual([head, 1, true, true])
  publish('principal', '2003', '')
  expect(await behind()).toEqual([null, null, false, false])
})

test('an owner closes the account only when the staff is gone; nobody rents or buys what is their merchant’s', async () => {
  const owner = await as('merchantA')
  db.update(orders).set({ lbStatus: 11 }).run()
  db.delete(ledger).run()
  expect((await owner(userLogout, { userId: people.merchantA })).message).toContain('员工')
  expect(db.select().from(users).where(eq(users.id, people.merchantA)).get()!.lbName).toBe('赵北川')
  publish('clerk', '2020')
  expect(() => contentsOf(people.merchantA, bikes.ofClerk)).toThrow('自己的车辆')
  expect(() => place('9003', 903, { who: 'merchantA', vehicle: '2020', begin: day(3, '09:30'), end: day(5, '09:30') })).toThrow('自己的车辆')
})
