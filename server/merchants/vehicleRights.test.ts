import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../tests/support/phone'
import { answerTo, testRights, type Ask, type Request } from '../../tests/support/storeRights'
import * as store from '../../src/api/merchant'
import * as garage from '../../src/api/myCar'
import { updateSecondVehicle } from '../../src/api/secondVehicle'
import * as settings from '../../src/api/user'
import { vehicleDetails } from '../../src/api/vehicle'
import { db } from '../database'
import { bikes, branchId, people } from '../seed'
import { merchantEmployees, notRentTimes, ridingEquipment, users, vehicles } from '../tables'

const vehicleId = bikes.ofClerk

const friend = () => {
  const { lbName, lbIdCard, lbMobile } = db.select().from(users).where(eq(users.id, people.teacher)).get()!
  return { lb_name: lbName!, lb_id_card: lbIdCard!, lb_mobile: lbMobile! }
}
const period = { startTime: '2097-01-01 00:00:00', endTime: '2097-01-02 00:00:00' }
const paging = { pageNo: 0, pageSize: 10 }
const all: Request[2] = ['clerk', 'principal', 'owner']

const requests: Request[] = [
  ['off the shelf', ask => ask(garage.dupmycarelist, { vehicleId }), all],
  ['on the shelf', ask => ask(garage.upmycarelist, { vehicleId }), all],
  ['another service fee', ask => ask(garage.updateCarEntrance, { id: vehicleId, uploadingEntrance: 1 }), all],
  ['its whole record', ask => ask(settings.selectByid, { id: vehicleId }), all],
  ['its page while the operator’s staff look at it', ask => {
    db.update(vehicles).set({ lbVehicleAudit: 1 }).where(eq(vehicles.id, vehicleId)).run()
    return ask(vehicleDetails, { vehicleId })
  }, all],
  ['another name', ask => ask(settings.updateCar, { id: vehicleId, lbVehicleName: '新名字' }), all],
  ['limits', ask => ask(settings.updateVehicleInfo, { id: vehicleId, lb_rent_day: 2 }), all],
  ['insurances', ask => ask(settings.updateInsurance, { id: vehicleId }), all],
  ['discounts', ask => ask(settings.updateProportion, { vehicleId, lb_typeArr: [1, 2, 3, 4], lb_proportionArr: [9, 8, 7, 6] }), all],
  ['gear removed', ask => ask(settings.deleteEquipment, { id: '1' }), all],
  ['its periods', ask => ask(settings.carNotTenantableTime, { vehicleId }), all],
  ['another period', ask => ask(settings.updateCarNotTenantableTime, { id: '1', ...period }), all],
  ['the list of its publisher', ask => ask(store.selectEmployeeByLeaseVehicle, { userId: people.clerk, ...paging }), all],
  ['the list of its store', ask => ask(store.selectMerchantByLeaseVehicle, { merchantId: branchId, userId: people.principal, ...paging }), ['principal', 'owner']],
  ['a gift', ask => ask(garage.merchantTransfer, { ...friend(), vehicleId }), ['clerk', 'owner']],
  ['a gift from the own garage', ask => ask(garage.vehicleTransfer, { ...friend(), vehicleId }), ['clerk', 'owner']],
  ['deletion', ask => ask(garage.delmycarelist, { vehicleId }), ['owner']],
]

testRights('a merchant’s motorcycle, %s: only for whom it is', requests)
beforeAll(() => {
  db.insert(notRentTimes).values({ id: '1', lbVehicleId: vehicleId, lbNotRentStartTime: '2098-01-01 00:00:00', lbNotRentEndTime: '2098-02-01 00:00:00' }).run()
  db.insert(ridingEquipment).values({
    id: '1', lbVehicleId: vehicleId, lbRidingEquipmentName: '全盔', lbRidingEquipmentRent: 9, lbRidingEquipmentBrand: '屿风', lbRidingEquipmentSize: 'L', lbRidingEquipmentImg: '',
  }).run()
})

test('whoever has been removed keeps only what is private', async () => {
  const id = db.select().from(merchantEmployees).where(eq(merchantEmployees.userId, people.clerk)).get()!.id
  const [owner, clerk] = [await phone(people.merchantA), await phone(people.clerk)]
  const own = async (ask: Ask, userId: string) => (await ask(garage.mycarelist, { userId, pageNo: 1, pageSize: 100, type: 1 })).result.list
  expect((await own(clerk, people.clerk)).map(row => row.id)).toEqual([bikes.clerksOwn])
  expect(await owner(store.deleteEmployee, { id })).toMatchObject({ code: 200 })
  for (const [what, ask] of requests) {
    const { code } = await answerTo(people.clerk, ask)
    expect([what, code]).toEqual([what, what === 'the list of its publisher' ? 200 : 500])
  }
  expect((await clerk(store.selectEmployeeByLeaseVehicle, { userId: people.clerk, ...paging })).result).toMatchObject({ vehicleCount: 0, vehicleList: { list: [] } })
  expect(await clerk(garage.dupmycarelist, { vehicleId: bikes.clerksOwn })).toMatchObject({ code: 200 })
  expect(await owner(garage.dupmycarelist, { vehicleId: bikes.clerksOwn })).toMatchObject({ code: 500 })
  expect((await own(owner, people.merchantA)).map(row => row.id)).toContain(vehicleId)
})

test('nobody makes a merchant’s motorcycle its publisher’s own by offering it for sale alone', async () => {
  const form = { id: vehicleId, lbIfOnlySell: 1, lbPromise: ['1'], lbVehicleCondition: '车况良好，随时可以试骑。' }
  for (const who of [people.clerk, people.merchantA]) expect((await (await phone(who))(updateSecondVehicle, form)).message).toContain('不能改为仅出售')
})
