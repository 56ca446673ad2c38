import { beforeEach, describe, expect, test } from 'vitest'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { calm, fails, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { insertNewVehicle, tenantableVendibilityEcho, updateCar } from '../../api/user'
import { pickDate } from '../../platform/datePicker'
import { choose, confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { openPage, pressBack, topPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { store, stored } from '../../platform/storage'
import { licenceReview, needsRealName } from '../../shared/refusals'
import { useStore } from '../../store'
import { refusedVehicle } from './rules'

const picture = new File([Uint8Array.from(atob(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='), sign => sign.charCodeAt(0))], 'a.png', { type: 'image/png' })

const title = () => topPage.value!.window.navigationBarTitleText
const told = () => toast.asked.at(-1)?.[0]

/** A draft that lacks nothing, on the port with 8.8 %. */
const draft = (changes: object = {}) => ({
  index: 1, carName: '屿风 T650', carTypeId: '4', carType: '旅行车', carCash: '', carDisplacement: '648', carNumber: '京B·12345',
  registeredDate: '2024-05-06', carRent: '320', dispatchVarAddress: '北京市朝阳区建设路1号', dispatchVarlng: 116.46, dispatchVarlat: 39.92,
  carPicList: ['/pictures/a.webp', '/pictures/b.webp'], checked: '/pictures/c.webp', uploadingEntrance: 1, vehicleStatis: '', keks: {},
  userId: people.owner, ...changes,
})

async function openForm(query: Record<string, string>, kept?: object) {
  await open('pages/mine/mine', {}, { as: people.owner })
  if (kept) store('setUploadCar', { ...kept })
  void openPage('pageA/freeUpload/freeUpload', query)
  await calm()
}

async function send() {
  await tap('同意《摩托车租赁居间合同》')
  await tap(topPage.value!.query.carInfoUpdate ? '修改车辆' : '提交审核')
}

test('an owner fills the form, sends it and goes on with the new motorcycle', async () => {
  useStore().SET_SELLINGCARINFO({ lbRemark: 'of another vehicle' })
  await openForm({ entrance: '1', vehicleStatis: '' })
  expect(title()).toBe('免费上传')
  await type('请输入车辆名称', '屿风 T650')
  pickColumns.answers([3])
  await tap('车辆类型')
  await type('请输入车辆押金', '6000')
  await type('请输入单日租金', '320')
  await type('请输入车辆排量', '648')
  await type('请输入车牌号码', '京B·12345')
  pickDate.answers(new Date(2024, 4, 6))
  await tap('首次上牌日')
  openPage.answers({ address: '北京市朝阳区建设路1号', point: { longitude: 116.46, latitude: 39.92 } })
  await tap('取还车地址')
  choosePictures.answers([picture, picture], [picture])
  const [photos, licence] = screen().getAllByLabelText('添加照片')
  await tap(photos!)
  await tap(licence!)
  await tap('提交审核')
  expect(told()).toBe('请先同意Quelmar平台《摩托车租赁居间合同》')
  await send()

  expect(sentTo(insertNewVehicle)).toEqual([expect.objectContaining({
    lbVehicleName: '屿风 T650', lbVehicleType: '4', lbDeposit: '6000', lbVehicleDailyRent: '320', lbLicensePlateTime: '2024-05-06',
    lng: '116.46', lat: '39.92', lbUploadingEntrance: '0', lbIfRentableVendibility: '1', type2: '', lbRemark: '', lbUploadingUserId: people.owner,
  })])
  const [{ lbVehicleImgs, lbVehicleImg }] = sentTo(insertNewVehicle) as [Record<string, string>]
  expect(lbVehicleImgs!.split(',')).toHaveLength(2)
  expect(lbVehicleImgs).toMatch(lbVehicleImg!)
  expect([useStore().UpLoadCarId, stored('setUploadCar')]).toEqual([expect.stringMatching(/^\d+$/), undefined])
  expect(shownPage()).not.toBe('pageA/freeUpload/freeUpload')
})

test.each([
  [{ lbVehicleName: ' ' }, '请输入车辆名称'],
  [{ lbVehicleType: '0' }, '请选择车辆类型'],
  [{ lbUploadingEntrance: 0 }, '请输入车辆押金'],
  [{ lbDisplacement: '' }, '请输入车辆排量'],
  [{ lbVehiclePlate: '' }, '请输入车牌号码'],
  [{ lbLicensePlateTime: '' }, '请选择首次上牌日'],
  [{ lbVehicleDailyRent: '' }, '请输入单日租金'],
  [{ lbVehicleDailyRent: '1.2.3' }, '请输入正确的单日租金'],
  [{ lbVehicleDailyRent: '0' }, '请输入正确的单日租金'],
  [{ lbDeposit: '-5' }, '请输入正确的车辆押金'],
  [{ lng: 'here' }, '请选择还车地址'],
  [{ lbVehicleImgs: [] }, '请上传车辆照片'],
  [{ lbVehicleDrivingLicense: null }, '请上传行驶证照片'],
  [{}, undefined],
])('nobody publishes %j', (changes, refused) => {
  expect(refusedVehicle({
    lbVehicleName: 'T650', lbVehicleType: '4', lbDeposit: '', lbDisplacement: 648, lbVehiclePlate: '京B·12345', lbLicensePlateTime: '2024-05-06',
    lbVehicleDailyRent: '0.5', lbDispatchVarAddress: '建设路1号', lng: 116.46, lat: 39.92, lbVehicleImgs: ['/pictures/a.webp'],
    lbVehicleDrivingLicense: '/pictures/c.webp', lbUploadingEntrance: 1, ...changes,
  })).toBe(refused)
})

describe('the draft', () => {
  test('is there again with its own port, and follows what is typed', async () => {
    await openForm({ entrance: '1' }, draft({ uploadingEntrance: 2, keks: { lbRemark: '原版原漆' } }))
    expect([title(), screen().queryByText('车辆押金')]).toEqual(['18.8%服务费端口', null])
    await type('请输入车辆名称', '屿风 T1250')
    expect(stored('setUploadCar')).toMatchObject({ carName: '屿风 T1250', carRent: '320', uploadingEntrance: 2, userId: people.owner })
    expect(useStore().SellingCarInfo).toEqual({ lbRemark: '原版原漆' })
  })

  test.each(['', '1'])('goes to the garage that has been chosen this time: "%s"', async vehicleStatis => {
    await openForm({ entrance: '1', vehicleStatis }, draft({ vehicleStatis: vehicleStatis ? '' : '1' }))
    await send()
    expect(sentTo(insertNewVehicle)).toEqual([expect.objectContaining({ type2: vehicleStatis })])
  })

  test('takes the sale terms along that were entered before a reload', async () => {
    await openForm({ entrance: '1' }, draft({ keks: { lbRemark: '原版原漆' } }))
    useStore().SET_SELLINGCARINFO({ lbRemark: '刚换过机油' })
    await calm()
    await reload()
    await type('请输入车辆名称', '屿风 T1250')
    expect(stored('setUploadCar')).toMatchObject({ lbRemark: '刚换过机油', keks: { lbRemark: '刚换过机油' } })
  })

  test('of somebody else stays theirs', async () => {
    await openForm({ entrance: '2' }, draft({ userId: people.rider }))
    expect([title(), screen().queryByDisplayValue('屿风 T650')]).toEqual(['8.8%服务费端口', null])
    expect(stored('setUploadCar')).toMatchObject({ userId: people.rider })
  })

  test.each([
    ['kept', true, 'pages/mine/mine'],
    ['given up', false, 'pages/mine/mine'],
    ['not decided', undefined, 'pageA/freeUpload/freeUpload'],
  ])('"back" asks what becomes of it: %s', async (_, answer, page) => {
    await openForm({ entrance: '1' }, draft())
    choose.answers(answer)
    pressBack()
    await calm()
    expect([shownPage(), stored('setUploadCar') === undefined]).toEqual([page, answer === false])
  })
})

describe('what the back end says', () => {
  test('an unclear licence: the motorcycle is stored, and the page can only be left', async () => {
    await openForm({ entrance: '2' }, draft())
    fails(insertNewVehicle, refusal(licenceReview))
    confirm.answers(true)
    await send()
    expect(confirm.asked).toEqual([[{ title: '温馨提示', text: licenceReview, confirmText: '我知道了', cancel: false }]])
    await send()
    expect(sentTo(insertNewVehicle)).toHaveLength(1)
    await expect.poll(shownPage).toBe('pages/mine/mine')
    expect(stored('setUploadCar')).toBeUndefined()
  })

  test.each([[needsRealName, '立即认证'], ['车辆名称包含敏感词', '车辆名称包含敏感词']])('%s: the draft stays', async (message, shown) => {
    await openForm({ entrance: '2' }, draft())
    fails(insertNewVehicle, refusal(message))
    await send()
    expect(document.body.textContent).toContain(shown)
    expect(stored('setUploadCar')).toMatchObject({ carName: '屿风 T650' })
  })
})

describe('an edit', () => {
  const row = {
    id: bikes.full, lb_uploading_user_id: people.merchantA, lb_vehicle_name: '苍隼 R600', lb_vehicle_type: '2', vehicle_type_name: '跑车',
    lb_vehicle_plate: '京B·70001', lb_deposit: 8000, lb_displacement: 599, lb_license_plate_time: '2024-05-06 00:00:00', lb_vehicle_daily_rent: 328,
    lb_dispatch_var_address: '北京市朝阳区', lng: 116.46, lat: 39.92, lb_vehicle_imgs: '/pictures/a.webp', lb_vehicle_driving_license: '/pictures/c.webp',
    lb_uploading_entrance: 0, lb_if_rentable_vendibility: 2,
  }
  beforeEach(() => open('pages/mine/mine', {}, { as: people.merchantA }))
  const openEdit = async () => {
    void openPage('pageA/freeUpload/freeUpload', { carInfoUpdate: JSON.stringify(row) })
    await calm()
  }
  const changeRent = (rent: string) => {
    const field = screen().getByDisplayValue<HTMLInputElement>('328')
    field.value = rent
    field.dispatchEvent(new Event('input'))
  }

  test.each([['280', '328'], ['328', ''], ['400', '']])('to a rent of %s sends "%s" as the former one', async (rent, former) => {
    await openEdit()
    expect(title()).toBe('修改信息')
    changeRent(rent)
    await send()
    expect(sentTo(updateCar)).toEqual([expect.objectContaining({ id: bikes.full, lbVehicleDailyRent: rent, lbOriginalPrice: former, lbVehicleRollOutPrice: '59800' })])
    expect(told()).toBe('修改成功')
  })

  test('never empties sale terms that could not be read, and leaves without a question', async () => {
    fails(tenantableVendibilityEcho, 'offline')
    await openEdit()
    await send()
    expect([sentTo(updateCar), told()]).toEqual([[], '售车信息读取失败，请重试'])
    pressBack()
    await calm()
    expect([shownPage(), choose.asked]).toEqual(['pages/mine/mine', []])
  })
})
