import { beforeAll, describe, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { insertAllocationInfo, insertSecondVehicle, updateSecondVehicle } from '../../../src/api/secondVehicle'
import { selectAllocationInfo, selectSecondVehicle } from '../../../src/api/usedCar'
import { licenceReview } from '../../../src/shared/refusals'
import { bikes, people, seed } from '../../seed'
import { settings } from '../../settings'

type Phone = Awaited<ReturnType<typeof phone>>
let [owner, rider]: Phone[] = []

beforeAll(async () => {
  seed();
  [owner, rider] = [await phone(people.owner), await phone(people.rider)]
})

const form = {
  lbUploadingUserId: people.owner, lbVehicleName: '赤陶 C300', lbVehicleMileage: '8000', lbVehicleTransferNum: '0', lbVehiclePurchasePrice: '27800',
  lbVehicleRollOutPrice: '19800.5', lbVehicleCondition: '原版原漆', lbVehicleDrivingLicense: '/uploads/licence.webp',
  lbVehicleImgs: ['/pictures/a.webp', '/pictures/b.webp'], lbPromise: ['4', '1'], lbIfOnlySell: 1,
  lbVehiclePlate: '京B·12345', lbLicensePlateTime: '2024-05-06', lbVehicleType: '5', lbDisplacement: '298', lbDailyLimitDistance: '',
  lbDispatchVarAddress: '建设路1号', lng: 116.46, lat: 39.92, lbLocalityImage: [],
  lbDeposit: '', lbRentDay: '', lbVehicleDailyRent: '', lbDiscountsId: '999', type2: '', lbUploadingEntrance: '',
} as const
const rental = { lbIfOnlySell: 2, lbDeposit: '3000', lbRentDay: '2', lbVehicleDailyRent: '188', lbDiscountsId: '3', lbUploadingEntrance: 0 }
type Changes = { [Key in keyof typeof form]?: unknown }
const publish = (changes: Changes = {}, by = owner!) => by(insertSecondVehicle, { ...form, ...changes } as object)
const read = async (vehicleid: string, by = owner!) => (await by(selectSecondVehicle, { vehicleid, userid: '' })).result

test('a motorcycle for sale only has no rental terms, whatever the seller had typed before', async () => {
  const { result: { id } } = await publish({ ...rental, lbIfOnlySell: 1 })
  expect(await read(id)).toMatchObject({
    lb_if_only_sell: 1, lb_vehicle_daily_rent: null, lb_discounts_id: null, lb_rent_day: null, lb_vehicle_roll_out_price: 19800.5, lb_city: '北京市',
    lb_promise: '4,1', promisename: '里程真实,无重大事故', typename: '巡航车', lb_locality_image: '', lb_if_reserve: 1, lb_if_vendibility_rentable: 2,
  })
})

test('an edit changes what it sends; terms belong to one that is for rent, too', async () => {
  const { result: { id } } = await publish()
  expect((await owner!(updateSecondVehicle, { ...form, ...rental, id, lbVehicleName: '新名字' } as object)).code).toBe(200)
  expect(await read(id)).toMatchObject({ lb_vehicle_name: '新名字', lb_if_only_sell: 2, lb_vehicle_daily_rent: 188, discountsname: '购车享租金2折', lb_uploading_entrance: 0 })
  expect((await rider!(updateSecondVehicle, { id, lbVehicleRollOutPrice: '1' })).code).toBe(500)
})

test.each<[Changes, string]>([
  [{ lbUploadingUserId: people.rider }, '该用户不存在'],
  [{ lbPromise: ['77'] }, '请选择车辆承诺'],
  [{ lbVehicleImgs: 'https://else.where/a.webp' }, '请上传车辆照片'],
  [{ lbVehicleRollOutPrice: '0' }, '请输入正确的转出价格'],
  [{ lbVehicleType: '' }, '请填写车辆其他信息'],
  [{ lbVehicleCondition: '代开发票' }, '内容包含敏感词“代开发票”，请修改后再发布'],
  [{ ...rental, lbDiscountsId: '999' }, '请去租车信息选择购车折扣'],
  [{ ...rental, lbDiscountsId: '1', lbUploadingEntrance: 2 }, '请选择租金比例'],
  [{ ...rental, lbUploadingEntrance: 3 }, '请选择出租服务上传的端口'],
])('nobody offers %j', async (changes, message) => {
  expect(await publish(changes)).toMatchObject({ code: 500, message })
})

test('a phone that missed the answer sends the same motorcycle again, not another one', async () => {
  const photos = { lbVehicleImgs: ['/uploads/1.webp'] }
  const { result: { id } } = await publish(photos)
  expect((await publish({ ...photos, lbVehicleName: '改过' })).result).toEqual({ id })
  expect((await read(id)).lb_vehicle_name).toBe('改过')
})

test('one whose licence is unclear has an id all the same', async () => {
  settings.vehicleReview = 'licence'
  expect(await publish()).toEqual({ code: 500, message: licenceReview, result: { id: expect.stringMatching(/^\d+$/) as string } })
  settings.vehicleReview = undefined
})

test('the licence is for its owner, the phone number for who is signed in, what is under review for nobody else', async () => {
  expect((await read(bikes.usedForBoth)).lb_vehicle_driving_license).toMatch(/^\//)
  expect(await read(bikes.usedForBoth, rider)).toMatchObject({ lb_vehicle_driving_license: '已上传', uploadingUserMobile: '13800000002', buyCarReturnMoney: null })
  const { result: { id } } = await publish()
  expect(await read(id, rider)).toBeNull()
})

describe('configuration items', () => {
  const items = { vehicleid: bikes.usedForBoth, allocalname: ['边箱', '钥匙'], allocaldetails: ['两个', '两把'], customstate: [1, 2] }

  test('are replaced as a whole, and may be none', async () => {
    expect((await owner!(insertAllocationInfo, items)).code).toBe(200)
    const stored = async () => (await rider!(selectAllocationInfo, items)).result.map(({ allocalname, allocaldetails, customstate }) => [allocalname, allocaldetails, customstate])
    expect(await stored()).toEqual([['边箱', '两个', 1], ['钥匙', '两把', 2]])
    await owner!(insertAllocationInfo, { ...items, allocalname: [], allocaldetails: [], customstate: [] })
    expect(await stored()).toEqual([])
  })

  test.each([{ vehicleid: bikes.usedForSale }, { allocaldetails: ['两个'] }, { customstate: [1, 3] }, { allocalname: ['边箱', ' '] }])('not with %j', async changes => {
    expect((await owner!(insertAllocationInfo, { ...items, ...changes })).code).toBe(500)
  })
})
