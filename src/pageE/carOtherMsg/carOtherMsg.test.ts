import { expect, test } from 'vitest'
import { people } from '../../../server/seed/people'
import { calm, open, screen, shownPage, tap, type } from '../../../tests/support/app'
import { pickDate } from '../../platform/datePicker'
import { toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'

test('the form gets the information when it is confirmed, and nothing of what was given up', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  const openInformation = async () => {
    void openPage('pageE/carOtherMsg/carOtherMsg')
    await calm()
  }
  await openInformation()
  pickDate.answers(new Date(2024, 4, 6))
  pickColumns.answers([3])
  openPage.answers({ address: '建设路1号', point: { longitude: 116.46, latitude: 39.92 } })
  for (const [refused, next] of [
    ['请输入车牌号', () => type('请输入车牌号码', '京B·12345')],
    ['请选择首次上牌日', () => tap('首次上牌日')],
    ['请选择车辆类型', () => tap('车辆类型')],
    ['请输入排气量', () => type('请输入排气量', '648')],
    ['请选择地址', () => tap('看车地址')],
  ] as const) {
    await tap('确认')
    expect(toast.asked.at(-1)?.[0]).toBe(refused)
    await next()
  }
  await tap('确认')
  const stored = {
    lbVehiclePlate: '京B·12345', lbLicensePlateTime: '2024-05-06', lbVehicleType: '4', lbDisplacement: '648', lbDailyLimitDistance: '',
    lbDispatchVarAddress: '建设路1号', lng: 116.46, lat: 39.92, lbLocalityImage: [],
  }
  expect([shownPage(), useStore().secondCarInfo]).toEqual(['pages/mine/mine', stored])

  await openInformation()
  expect(screen().getByText('旅行车')).toBeTruthy()
  await type('请输入车牌号码', '京B·99999')
  goBack()
  await calm()
  expect(useStore().secondCarInfo).toEqual(stored)
})

test('promises are kept in the order in which they were given', async () => {
  await open('pageE/ServiceCommitment/ServiceCommitment', {}, { as: people.owner })
  for (const promise of ['里程真实', '无水泡火烧', '无重大事故', '无水泡火烧']) await tap(promise)
  expect(useStore().serviceCommitmentList).toEqual(['4', '1'])
  expect(screen().getAllByRole('switch').map(row => row.getAttribute('aria-checked'))).toEqual(['true', 'false', 'false', 'true', 'false'])
})
