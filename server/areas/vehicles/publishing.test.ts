import { eq } from 'drizzle-orm'
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest'
import type { Id } from '../../../src/api/endpoint'
import { insertNewVehicle, updateCar } from '../../../src/api/user'
import { licenceReview, needsRealName } from '../../../src/shared/refusals'
import { doChores } from '../../chores'
import { db } from '../../database'
import { bikes, people, seed } from '../../seed'
import { settings } from '../../settings'
import { systemMessages, vehicles } from '../../tables'
import { phone } from '../../../tests/support/phone'

let owner: Awaited<ReturnType<typeof phone>>

beforeAll(async () => {
  seed()
  owner = await phone(people.owner)
})
afterEach(() => {
  settings.vehicleReview = undefined
  vi.useRealTimers()
})

const form = {
  lbVehicleName: '屿风 T650', lbVehicleType: '4', lbDeposit: '6000', lbDisplacement: '648', lbVehiclePlate: '京B·12345',
  lbLicensePlateTime: '2024-05-06', lbVehicleDailyRent: '320.5', lbDispatchVarAddress: '西湖边', lng: 120.13, lat: 30.26,
  lbVehicleImgs: ['/pictures/a.webp', '/pictures/b.webp'], lbVehicleImg: '/pictures/x.webp', lbVehicleDrivingLicense: '/pictures/c.webp',
  lbIfRentableVendibility: 1, lbUploadingEntrance: 0, type2: '', lbDiscountsId: '', lbVehicleRollOutPrice: '',
}
const stored = (id: Id) => db.select().from(vehicles).where(eq(vehicles.id, id)).get()!
const publish = async (changes: object = {}, as = people.owner) => (await phone(as))(insertNewVehicle, { ...form, ...changes })

test.each([
  [undefined, 2, '车辆审核通过'],
  ['refused', 3, '车辆审核未通过'],
])('the staff look at a new motorcycle after a moment, and its owner hears of it: %s', async (review, audit, title) => {
  settings.vehicleReview = review
  const { result: { id } } = await publish()
  expect(stored(id)).toMatchObject({
    lbVehicleAudit: 1, lbUploadingUserId: people.owner, lbVehicleDailyRent: 320.5, lbProvince: '浙江省', lbCity: '杭州市', lbCounty: '西湖区',
    lbVehicleImg: '/pictures/a.webp', lbIsShelf: 1,
  })
  doChores()
  expect(stored(id).lbVehicleAudit).toBe(1)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5000 })
  doChores()
  doChores()
  expect(stored(id).lbVehicleAudit).toBe(audit)
  expect(stored(bikes.underReview).lbVehicleAudit).toBe(1)
  const told = db.select().from(systemMessages).where(eq(systemMessages.userId, people.owner)).all()
  expect(told.filter(message => message.lbMessageTit === title && message.lbMessageMsg.includes(form.lbVehicleName))).toHaveLength(1)
})

test('an unclear licence is said, and the motorcycle stored all the same', async () => {
  settings.vehicleReview = 'licence'
  const plate = '京B·54321'
  expect((await publish({ lbVehiclePlate: plate })).message).toBe(licenceReview)
  expect(db.select().from(vehicles).where(eq(vehicles.lbVehiclePlate, plate)).all()).toHaveLength(1)
})

test.each([
  ['a stranger’s name', { lbUploadingUserId: people.rider }, people.owner, '该用户不存在'],
  ['no verified name', {}, people.unverified, needsRealName],
  ['a rent of nothing', { lbVehicleDailyRent: '0' }, people.owner, '请输入正确的单日租金'],
  ['a picture from elsewhere', { lbVehicleImgs: 'https://else.where/a.webp' }, people.owner, '请上传车辆照片'],
  ['a reading that is none', { lbVehicleMileage: 'Infinity' }, people.owner, '请输入正确的数字'],
  ['a port that there is not', { lbUploadingEntrance: '7' }, people.owner, '请选择出租服务上传的端口'],
  ['forbidden words', { lbVehicleName: '代开发票' }, people.owner, '内容包含敏感词“代开发票”，请修改后再发布'],
  ['a type that there is not', { lbVehicleType: '99' }, people.owner, '请选择车辆类型'],
  ['a rebate that there is not', { lbIfRentableVendibility: '2', lbVehicleRollOutPrice: '5', lbDiscountsId: '99' }, people.owner, '请选择租金比例'],
  ['a sale without all its terms', { lbIfRentableVendibility: '2', lbVehicleRollOutPrice: '5' }, people.owner, '请选择租金比例'],
])('nobody publishes with %s', async (_, changes, as, message) => {
  expect(await publish(changes, as)).toMatchObject({ code: 500, message })
})

test('only whoever works for a merchant publishes for it', async () => {
  const garageOf = async (who: Id, type2: string) => stored((await publish({ lbUploadingUserId: who, type2 }, who)).result.id).type2
  expect([await garageOf(people.clerk, '1'), await garageOf(people.clerk, ''), await garageOf(people.owner, '1')]).toEqual(['1', '', ''])
})

test('a motorcycle without a price is not for sale, whatever its owner has ticked', async () => {
  const { result: { id } } = await publish({ lbIfRentableVendibility: '2' })
  expect(stored(id)).toMatchObject({ lbIfRentableVendibility: 1, lbIfOnlySell: null })
})

describe('a change', () => {
  test('leaves alone what was not sent, empties what was sent empty, and goes to the staff again', async () => {
    const before = stored('2002')
    const { code } = await owner(updateCar, { id: before.id, lbVehicleName: '新名字', lbUploadingUserId: people.rider, lbOriginalPrice: '' })
    expect(code).toBe(200)
    expect(stored(before.id)).toEqual({
      ...before, lbVehicleName: '新名字', lbOriginalPrice: null, lbVehicleAudit: 1, reviewSince: expect.any(String) as string,
    })
  })

  test('is for the owner alone', async () => {
    expect(await (await phone(people.rider))(updateCar, { id: bikes.full, lbVehicleName: 'x' })).toMatchObject({ code: 500 })
    expect(stored(bikes.full).lbVehicleName).not.toBe('x')
  })

  test.each([['168', '100', 168], ['9999', '100', null], ['168', '200', null]])(
    'a former rent of %s beside a new one of %s counts only if it is true', async (lbOriginalPrice, lbVehicleDailyRent, former) => {
      db.update(vehicles).set({ lbVehicleDailyRent: 168, lbOriginalPrice: null }).where(eq(vehicles.id, '2010')).run()
      await owner(updateCar, { id: '2010', lbVehicleDailyRent, lbOriginalPrice })
      expect(stored('2010').lbOriginalPrice).toBe(former)
    })
})
