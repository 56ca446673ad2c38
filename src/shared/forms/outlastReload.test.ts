import { fireEvent } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import { calm, front, open, reload, screen, tap, type } from '../../../tests/support/app'
import { bikes, people } from '../../../server/seed'
import type { PagePath } from '../../pageTable'
import { goBack, openPage, switchTab, type Query } from '../../platform/pages'
import { store } from '../../platform/storage'

const as = people.owner
const typed = '8848'

async function openAbove(path: PagePath, query?: Query) {
  void openPage(path, query)
  await calm()
}

const isStored = (text: string) => JSON.stringify({ ...localStorage }).includes(text)
const isThere = () => screen().queryAllByDisplayValue(typed).length > 0

/** One of the owner's. */
const id = '2010'
const phone = '请输入您的手机号'

test.each<[path: PagePath, placeholder: string, query?: Query]>([
  ['pageA/carSet/carSet', '请输入您的车辆详细配置信息', { id }],
  ['pageA/cyclyEquip/cyclyEquip', '请输入装备租金', { id }],
  ['pageA/freeUpload/freeUpload', '请输入单日租金', { carInfoUpdate: JSON.stringify({ id }) }],
  ['pageA/freeUploadup/freeUploadup', '请输入单日租金', { id }],
  ['pageA/insuranceSet/insuranceSet', '请输入保险租金', { id }],
  ['pageA/longRent/longRent', '请输入1~10的数字', { id }],
  ['pageA/map/attestationId', '请输入您的姓名'],
  ['pageA/perfectInfo/perfectInfo', '请输入起租天数', { id }],
  ['pageA/rentCar/rentCar', '搜索您想要的车辆'],
  ['pageA/search/search', '搜索您想要的车辆、城市'],
  ['pageA/searchSpecialCarRental/searchSpecialCarRental', '搜索您想要的车辆'],
  ['pageA/talk/talk', '在此输入信息', { homeNum: '1', memberuuid: '2' }],
  ['pageA/writeStory/writeStory', '开始撰写关于这辆车的故事', { carId: id, status: '2' }],
  ['pageB/order/changeRent', '请输入金额', { orderId: '1' }],
  ['pageB/order/confirmCar', '请输入里程数', { orderId: '1' }],
  ['pageD/invoice/invoice', '请填写单位名称'],
  ['pageD/mySet/updatePhone', '请输入手机号'],
  ['pageD/personal/editInfo', '请填写你的个性签名'],
  ['pageD/sellCarInfo/sellCarInfo', '请输入购入价格', { carId: id }],
  ['pageE/carOtherMsg/carOtherMsg', '请输入日限里程'],
  ['pageE/carSet/carSet', '自定义信息标题', { id: bikes.usedForBoth }],
  ['pageE/homePage/homePage', '搜索您想要的车辆'],
  ['pageE/leaveMessage/leaveMessage', '在这里输入您想说的吧！', { vehicleId: id }],
  ['pageE/orderComment', '说说这次租车的感受', { id: '1' }],
  ['pageE/question/question', '请输入详细内容（最多100个字）'],
  ['pageE/rentCarInfo/rentCarInfo', '请输入起租天数'],
  ['pageE/uploadSellCar/uploadSellCar', '请输入转卖价格', { id: bikes.usedForBoth }],
  ['pages/index/search', '寻找心仪的好车'],
  ['pages/login/APPBindMobile', phone],
  ['pages/login/APPlogin', phone],
  ['pages/login/APPphonelogin', phone],
  ['pages/login/APPregister', phone],
])('%s keeps what is being typed when the phone reloads the app', async (path, placeholder, query) => {
  await open('pages/mine/mine', {}, { as })
  await openAbove(path, query)
  const field = () => screen().getAllByPlaceholderText<HTMLInputElement>(placeholder)[0]!
  fireEvent.input(field(), { target: { value: typed } })
  await calm()
  await reload()
  expect([field().value, /undefined|null|NaN/.exec(front().textContent)]).toEqual([typed, null])
})

test.each<[path: PagePath, placeholder: string, kind?: string]>([
  ['pages/login/APPlogin', '请输入密码'],
  ['pages/login/APPregister', '请输入新密码'],
  ['pages/login/APPphonelogin', '请输入短信验证码'],
  ['pageD/mySet/updatePhone', '请输入短信验证码'],
  ['pageA/map/attestationId', '请输入您的身份证号码'],
  ['pageD/invoice/invoice', '统一社会信用代码', '个人'],
])('%s never stores what reads "%s"', async (path, placeholder, kind) => {
  await open(path, {}, { as })
  if (kind) await tap(kind)
  for (const field of screen().getAllByPlaceholderText(placeholder)) fireEvent.input(field, { target: { value: 'secret' } })
  await calm()
  expect(isStored('secret')).toBe(false)
})

async function typeQuestion() {
  await open('pages/mine/mine', {}, { as })
  await openAbove('pageE/question/question')
  await type('请输入详细内容（最多100个字）', typed)
}

describe('nobody finds', () => {
  test('what has been sent, however soon the app is reloaded', async () => {
    await typeQuestion()
    vi.useFakeTimers({ toFake: ['setTimeout'] }) // the page stays
    await tap('立即提交')
    vi.useRealTimers()
    await reload()
    expect([screen().getByText('立即提交'), isThere()]).toEqual([expect.anything(), false])
  })

  test('what was on a page that has been left', async () => {
    await typeQuestion()
    await goBack()
    await calm()
    expect(isStored(typed)).toBe(false)

    await openAbove('pageE/question/question')
    await type('请输入详细内容（最多100个字）', typed)
    await openAbove('pageD/mySet/mySet')
    await reload()
    await switchTab('pages/mine/mine') // without a look at the question
    await openAbove('pageE/question/question')
    await reload()
    expect(isThere()).toBe(false)
  })

  test('what was typed for another record', async () => {
    await open('pages/mine/mine', {}, { as })
    for (const text of [typed, '']) {
      await openAbove('pageE/leaveMessage/leaveMessage', { vehicleId: `1${text}` })
      await type('在这里输入您想说的吧！', text)
    }
    await reload()
    expect(isThere()).toBe(false)
    await goBack()
    await calm()
    expect(isThere()).toBe(true)
  })

  test('what another user has typed', async () => {
    await typeQuestion()
    store('userId', people.rider)
    await reload()
    expect(isThere()).toBe(false)
  })
})
