import { describe, expect, test } from 'vitest'
import { bikes, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { insertAllocationInfo, insertSecondVehicle, updateSecondVehicle, type UsedVehicleForm } from '../../api/secondVehicle'
import { selectAllocationInfo, selectSecondVehicle } from '../../api/usedCar'
import { choose, confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { store, stored } from '../../platform/storage'
import { licenceReview } from '../../shared/refusals'
import { saleParts } from '../../shared/vehicles/saleParts'
import { useStore } from '../../store'
import { refusedSale } from './rules'

const told = () => toast.asked.at(-1)?.[0]
const none = { secondCarInfo: {}, CarRentalInfo: {}, serviceCommitmentList: [], carSetList: [], customCarSetList: [] }

const information = {
  lbVehiclePlate: '京B·12345', lbLicensePlateTime: '2024-05-06', lbVehicleType: '5', lbDisplacement: '298', lbDailyLimitDistance: '',
  lbDispatchVarAddress: '建设路1号', lng: 116.46, lat: 39.92, lbLocalityImage: [],
}
const terms = { lbDeposit: '3000', lbRentDay: '2', lbVehicleDailyRent: '188', lbDiscountsId: '3', type2: '', lbUploadingEntrance: 0 }
const item = (allocalname: string, allocaldetails: string, customstate: number) => ({ allocalname, allocaldetails, customstate })

/** A draft that lacks nothing. */
const draft = (changes: object = {}) => ({
  carName: '赤陶 C300', lbVehicleMileages: '8000', lbVehicleTransferNum: '0', lbVehiclePurchasePrice: '27800', lbVehicleRollOutPrice: '19800',
  lbVehicleCondition: '原版原漆', checked: '/pictures/c.webp', carPicList: ['/pictures/a.webp', '/pictures/b.webp'], index: 1, lbPromise: ['4', '1'],
  carInfo: information, carRentSellInfo: {}, carSetList: [item('边箱', '左,右', 1)], customCarSetList: [item('钥匙', '两把', 2)], userId: people.owner,
  ...changes,
})

async function openForm(query: Record<string, string> = {}, kept?: object) {
  await open('pages/mine/mine', {}, { as: people.owner })
  if (kept) store('setUploadCars', { ...kept })
  useStore().SET_SECONDCARINFO({ lbVehiclePlate: 'of another one' })
  void openPage('pageE/uploadSellCar/uploadSellCar', query)
  await calm()
}
async function send(button = '提交审核') {
  await tap('同意《摩托车买卖居间服务协议》')
  await tap(button)
}

describe('a new one', () => {
  test('for sale only goes out without rental terms, its configuration after it, and nothing of it stays behind', async () => {
    await openForm({}, draft())
    await tap('提交审核')
    expect(told()).toBe('请先同意Quelmar平台《摩托车租赁居间合同》')
    await send()
    expect(sentTo(insertSecondVehicle)).toEqual([expect.objectContaining({
      lbVehicleName: '赤陶 C300', lbVehicleMileage: '8000', lbPromise: '4,1', lbVehicleImgs: '/pictures/a.webp,/pictures/b.webp', lbIfOnlySell: '1',
      lbVehiclePlate: '京B·12345', lbDeposit: '', lbRentDay: '', lbVehicleDailyRent: '', type2: '', lbUploadingEntrance: '', lbDiscountsId: '999',
    })])
    expect(sentTo(insertAllocationInfo)).toEqual([{
      vehicleid: expect.stringMatching(/^\d+$/) as string, allocalname: '边箱,钥匙', allocaldetails: '左，右,两把', customstate: '1,2',
    }])
    expect([shownPage(), stored('setUploadCars'), saleParts()]).toEqual(['pages/index/index', undefined, none])
  })

  test('for sale and rent goes on with what renters are offered', async () => {
    await openForm({}, draft({ index: 2, carRentSellInfo: terms }))
    await send()
    expect(sentTo(insertSecondVehicle)).toEqual([expect.objectContaining({ lbIfOnlySell: '2', lbRentDay: '2', lbDiscountsId: '3', lbUploadingEntrance: '0' })])
    expect(openPage.asked).toHaveLength(1)
    expect([shownPage(), front().textContent]).toEqual(['pageE/PerfectInformation/PerfectInformation', expect.stringContaining('恭喜您上传成功')])
  })

  test('has nothing of the last one, and its draft is its user’s alone', async () => {
    await openForm({}, draft({ userId: people.rider }))
    expect([saleParts(), screen().queryByDisplayValue('赤陶 C300')]).toEqual([none, null])
  })

  test.each([[true, true], [false, false]])('"back" keeps all of it or nothing: %s', async (answer, isKept) => {
    await openForm({}, draft())
    useStore().SET_CARRENTALINFO(terms)
    await calm()
    choose.answers(answer)
    pressBack()
    await calm()
    expect([shownPage(), saleParts()]).toEqual(['pages/mine/mine', none])
    expect(stored('setUploadCars')).toEqual(isKept ? draft({ carRentSellInfo: terms }) : undefined)
  })

  test('with an unclear licence keeps its configuration, too', async () => {
    await openForm({}, draft())
    fails(insertSecondVehicle, { body: { code: 500, message: licenceReview, result: { id: bikes.usedForBoth } } })
    confirm.answers(true)
    await send()
    expect([sentTo(insertAllocationInfo).length, stored('setUploadCars')]).toEqual([1, undefined])
    await expect.poll(shownPage).toBe('pages/mine/mine')
  })
})

describe('an edit', () => {
  const edit = { id: bikes.usedForBoth, type: '1' }

  test('begins with what was published and sends all of it back', async () => {
    await openForm(edit, draft())
    const { result: before } = await selectSecondVehicle({ vehicleid: edit.id, userid: '' })
    const { result: items } = await selectAllocationInfo({ vehicleid: edit.id })
    await send('修改车辆')
    expect(told()).toBe('修改成功')
    await expect.poll(shownPage).toBe('pages/mine/mine')
    expect([saleParts(), stored('setUploadCars')]).toEqual([none, draft()])
    expect((await selectSecondVehicle({ vehicleid: edit.id, userid: '' })).result).toEqual({
      ...before, lb_vehicle_audit: 1, review_since: expect.anything() as string, lb_license_plate_time: before.lb_license_plate_time?.slice(0, 10),
    })
    expect((await selectAllocationInfo({ vehicleid: edit.id })).result)
      .toEqual(items.map(item => ({ ...item, position: expect.anything() as number })))
  })

  test.each([[selectSecondVehicle], [selectAllocationInfo]])('can’t be sent before all of it has been read', async endpoint => {
    await open('pages/mine/mine', {}, { as: people.owner })
    fails(endpoint, 'offline')
    void openPage('pageE/uploadSellCar/uploadSellCar', edit)
    await calm()
    expect(screen().queryByText('修改车辆')).toBeNull()
    fails(endpoint)
    await tap('加载失败，点击重试')
    expect(screen().queryByText('修改车辆')).not.toBeNull()
  })

  test('opens for one without configuration items', async () => {
    fails(selectAllocationInfo, { body: { code: 200, result: null } })
    await openForm(edit)
    expect(screen().queryByText('修改车辆')).not.toBeNull()
  })

  test('whose licence is unclear leaves the draft of a new one alone', async () => {
    await openForm(edit, draft())
    fails(updateSecondVehicle, refusal(licenceReview))
    confirm.answers(true)
    await send('修改车辆')
    expect([sentTo(insertAllocationInfo).length, stored('setUploadCars')]).toEqual([1, draft()])
  })
})

const whole: UsedVehicleForm = {
  ...information, ...terms, lbUploadingUserId: '1', lbVehicleName: 'C300', lbVehicleMileage: '8000', lbVehicleTransferNum: '0',
  lbVehiclePurchasePrice: '0', lbVehicleRollOutPrice: '19800.5', lbVehicleCondition: '好', lbVehicleDrivingLicense: '/c.webp', lbVehicleImgs: ['/a.webp'],
  lbPromise: ['1'], lbIfOnlySell: 2,
}
const noTerms = { lbDeposit: '', lbRentDay: '', lbVehicleDailyRent: '', lbDiscountsId: '999', lbUploadingEntrance: '' } as const

test.each<[string | undefined, Partial<UsedVehicleForm>]>([
  [undefined, {}],
  [undefined, { lbIfOnlySell: 1, ...noTerms }],
  ['请输入车辆名称', { lbVehicleName: ' ' }],
  ['请输入正确的表显里程', { lbVehicleMileage: '1.2.3' }],
  ['请输入正确的过户次数', { lbVehicleTransferNum: '1.5' }],
  ['请输入正确的转出价格', { lbVehicleRollOutPrice: '0' }],
  ['车况描述不能超过2000字', { lbVehicleCondition: '好'.repeat(2001) }],
  ['请上传行驶证照片', { lbVehicleImgs: [], lbVehicleDrivingLicense: '' }],
  ['请选择车辆承诺', { lbPromise: [], lbVehiclePlate: '' }],
  ['请填写车辆其他信息', { lbDisplacement: '' }],
  ['请去租车信息输入起租天数', noTerms],
  ['请去租车信息输入车辆押金', { lbDeposit: '' }],
  [undefined, { lbDeposit: '', lbUploadingEntrance: 2 }],
  ['请去租车信息输入单日租金', { lbVehicleDailyRent: '' }],
  ['请去租车信息选择购车折扣', { lbDiscountsId: '999' }],
  ['请输入正确的起租天数', { lbRentDay: '1.5' }],
])('who sends the form reads: %s', (refused, changes) => {
  expect(refusedSale({ ...whole, ...changes })).toBe(refused)
})
