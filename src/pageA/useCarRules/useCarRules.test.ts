import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, tap } from '../../../tests/support/app'
import { bikes } from '../../../server/seed/vehicles'
import { selectAffirmOrder } from '../../api/order'
import { queryOneByVehicleId } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'
import { viewPictures } from '../../platform/media'
import { coverText, overMileagePrice } from './rules'

test.each([
  [90, 200, '0.45'],
  [100, 300, '0.33'],
  [188, 280, '0.67'],
  [201, 200, '1.01'], // 1.005, which no binary fraction holds
  [90.5, 100, '0.91'],
  [300, 100, '3.00'],
  [100, 0, undefined],
  [0, 200, undefined],
  [NaN, 200, undefined],
])('%d yuan a day for %d km: a further one costs %s', (rent, limit, price) => expect(overMileagePrice(rent, limit)).toBe(price))

const cover = {
  ifRidingAccident: 1, lbRidingAccidentCoverage: 22, lbRidingAccidentProportion: 100,
  ifCarDamageInsurance: 1, lbCarDamageInsuranceCover: 20000, lbCarDamageInsurancePropor: 0.57, lbCarDamageInsuranceDeduc: 500,
}

test.each([
  ['the platform’s policies tell their terms', cover,
    '1.驾驶员骑行意外/责任险：保额22万，含：医疗费20000元及驾驶员身故或残疾20万元，每次事故医疗费免赔100元，细化规则以保单赔付范围及条款约定为准;\n\n'
    + '2.车损保障：保额20000元，赔付比例57%，免赔额500元'],
  ['the owner’s refer to the policy', { ...cover, ifRidingAccident: 2, ifCarDamageInsurance: 2 },
    '1.驾驶员骑行意外/责任险：保额22万，以车主保单赔付范围及条款约定为准；\n\n2.车损保障：保额20000元，以车主保单赔付范围及条款约定为准'],
])('%s', (_, booking, text) => expect(coverText(booking)).toBe(text))

const openRules = (vehicleId: string, query = { km: '280', money: '188', rentDay: '2' }) =>
  open('pageA/useCarRules/useCarRules', { vehicleId, ...query })

test('shows the rules, the owner’s policies with their photos, and what they cover', async () => {
  await openRules(bikes.full)
  const text = front().textContent
  for (const rule of ['280km', '0.67元/公里；日均行驶超过280公里后开始计算；', '本车2日起租']) expect(text).toContain(rule)
  expect(screen().getAllByRole('heading', { level: 2 }).map(heading => heading.textContent)).toEqual(['盗抢险', '车损险', '第三者险', '骑行意外险'])

  viewPictures.answers(undefined)
  await tap('查看车损险保单照片')
  expect(viewPictures.asked).toEqual([[['/pictures/paper-policy.webp']]])
  confirm.answers(true)
  await tap('查看具体规则和说明')
  expect(confirm.asked).toEqual([[expect.objectContaining({ title: '保险具体规则和说明', text: expect.stringContaining('保额22万') as string })]])
})

test('opened without a network, the next taps bring policies and cover', async () => {
  fails(selectAffirmOrder, 'offline')
  fails(queryOneByVehicleId, 'offline')
  await openRules(bikes.full)
  expect(front().textContent).toContain('280km')
  fails(queryOneByVehicleId, undefined)
  await tap('加载失败，点击重试')
  expect(front().textContent).toContain('盗抢险保单照片')
  fails(selectAffirmOrder, undefined)
  confirm.answers(true)
  await tap('查看具体规则和说明')
  expect(confirm.asked).toHaveLength(1)
})

test('without policies, limit and booking data the rules stay, and nothing opens', async () => {
  fails(selectAffirmOrder, refusal('该车辆不存在'))
  await openRules(bikes.plain, { km: '', money: '188', rentDay: '' })
  expect(toast.asked).toEqual([['该车辆不存在']])
  expect(front().textContent).not.toMatch(/保单照片|NaN|Infinity|undefined/)
  await tap('查看具体规则和说明')
  expect([confirm.asked, toast.asked.length]).toEqual([[], 2])
})
