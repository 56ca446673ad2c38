import { expect, test } from 'vitest'
import { partnerId, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import {
  delPartCar, delPartUser, insertPartUser, selectCarNumList, selectInviteUserCarList, selectInviteUserList, selectPartnerById, selectUserNumList,
} from '../../api/partner'
import { pickDate } from '../../platform/datePicker'
import { toast } from '../../platform/dialogs'
import { savePicture } from '../../platform/media'
import { goBack, openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const partner = { as: people.partner, partnerId }
/** Icons end with a line break. */
const read = (element: Element) => element.textContent.replace(/\s/g, '')
const figures = { userNum: 2, vehicleNum: null, userAreaNum: 1, totalEarnings: null, fiveEarnings: null, tenEarnings: 3.5, fourTenEarnings: null }
const lbAreaPartner = { lbAccountNumber: '139', lbUserId: people.partner, lbAppCode: '/app.png', lbAppletCode: '/wechat.png' }

test('the console shows 0 where nothing has been earned, and opens its pages', async () => {
  fails(selectPartnerById, { body: { code: 200, result: { lbAreaPartner, ...figures } } })
  await open('pageD/partnerIndex/partnerIndex', {}, partner)
  expect(read(front())).toMatch(/HELLO,139合伙人.*提现>0\(元\).*05%收益:0元.*10%收益:3\.5元.*40%收益:0元/)
  const opened = [
    ['提现>', 'pageB/withdrawal/withdrawal'], ['05%收益:元', 'pageB/profitDetail/profitDetail'],
    ['APP海报', 'pageD/app/app', { image: '/app.png', title: 'APP海报' }], ['微信海报', 'pageD/app/app', { image: '/wechat.png', title: '微信海报' }],
    ['用户列表', 'pageD/userList/userList'], ['车辆列表', 'pageD/carList/carList'], ['分享内容库', 'pageD/partnerIndex/sharedLibrary'],
    ['上传车辆', 'pageA/uploadCar/uploadCar'],
    ['商家介绍', 'pageB/storeInstance/storeInstance', { id: '504' }], ['商家服务', 'pageB/merchantServices/merchantServices', { id: '504' }],
  ] as const
  openPage.answers(...opened.map(() => undefined))
  await tap('支付宝海报')
  for (const [caption] of opened) await tap(caption)
  expect(openPage.asked.map((page, n) => [opened[n]?.[0], ...page])).toEqual(opened)
  expect(toast.asked.map(([text]) => text)).toEqual(['暂未开放'])
})

test('the console shows what has come when a reply lacks the partner’s record', async () => {
  fails(selectPartnerById, { body: { code: 200, result: figures } })
  await open('pageD/partnerIndex/partnerIndex', {}, partner)
  expect(read(front())).toMatch(/HELLO,合伙人.*2用户数量.*10%收益:3\.5元/)
})

test('without an answer the console knows neither sums nor posters, and asks again for what is tapped', async () => {
  fails(selectPartnerById, 'offline')
  await open('pageD/partnerIndex/partnerIndex', {}, partner)
  expect(read(front())).toMatch(/提现>–\(元\)/)
  fails(selectPartnerById, { body: { code: 200, result: { lbAreaPartner, ...figures } } })
  openPage.answers(undefined)
  await tap('APP海报')
  expect(openPage.asked).toEqual([['pageD/app/app', { image: '/app.png', title: 'APP海报' }]])
})

test('a helper with the account sees its figures, but not the partner’s own store', async () => {
  await open('pageD/partnerIndex/partnerIndex', {}, { as: people.rider, partnerId })
  expect([front().textContent.includes('HELLO,13900000006合伙人'), screen().queryByText('商家介绍')]).toEqual([true, null])
})

test('a poster is kept in the album under its own title', async () => {
  await open('pageD/app/app', { image: '/wechat.png', title: '微信海报' }, partner)
  savePicture.answers(false, true)
  await tap('保存到相册')
  await tap('保存到相册')
  expect([savePicture.asked[0], toast.asked.map(([text]) => text), read(front())]).toEqual([['/wechat.png'], ['保存失败，请稍后重试', '保存成功'], '微信海报保存到相册'])
})

const none = { stateTime: '', endTime: '', cityName: '' }
const bar = () => [...front().querySelectorAll('.partner-filter button')].map(read).slice(0, -1)

test('one filter narrows all lists: an end must lie after the start, and nothing chosen ends it', async () => {
  await open('pageD/userList/userList', {}, partner)
  expect([bar(), sentTo(selectInviteUserList)]).toEqual([['时间不限', '地域不限'], [{ id: people.partner, page: '0', size: '10', ...none }]])
  await tap('时间不限')
  pickDate.answers(new Date(2026, 4, 9), new Date(2026, 4, 9))
  await tap('开始时间')
  await tap('结束时间')
  expect(toast.asked.at(-1)?.[0]).toBe('结束时间必须大于开始时间')
  await tap('确定')
  expect([bar(), sentTo(selectInviteUserList).at(-1)]).toEqual([['2026-05-09~'], { id: people.partner, page: '0', size: '10', ...none, stateTime: '2026-05-09' }])

  await tap('2026-05-09~')
  pickDate.answers(new Date(2026, 4, 9), new Date(2026, 4, 10))
  await tap('结束时间')
  await tap('开始时间')
  expect(front().textContent).toContain('2026-05-10 至 结束时间')
  await tap('重置')
  pickColumns.answers([10, 0, 2])
  await tap('选择城市')
  expect(front().textContent).toContain('浙江省-杭州市-')
  await reload()
  await tap('确定')
  expect(bar()).toEqual(['杭州市'])

  void openPage('pageD/carList/carList')
  await calm()
  expect([sentTo(selectInviteUserCarList), front().querySelectorAll('article').length]).toEqual([[{ id: people.partner, page: '0', size: '10', ...none, cityName: '杭州市' }], 3])
  await tap('杭州市')
  await tap('确定')
  expect(bar()).toEqual(['时间不限', '地域不限'])
})

test('25 invited users come as three pages, and what fails is said once', async () => {
  const answers = (page: number) => {
    const list = Array.from({ length: 10 }, (_, n) => ({ lbName: `骑友${page * 10 + n}`, status: n ? '已认证' : '待定', createTime: '', lbIdCard: null, lbCity: null, lbMobile: null }))
    fails(selectInviteUserList, { body: { code: 200, result: { pageInfo: { list, pages: 3 }, userNum: 25, userAuthNum: 9 } } })
  }
  answers(0)
  await open('pageD/userList/userList', {}, partner)
  expect(read(front())).toMatch(/25\(人\)总用户9\(人\)已认证骑友0加入/)
  fails(selectInviteUserList, refusal('系统繁忙'))
  await toEnd()
  for (const page of [1, 2, 3, 4]) {
    answers(page)
    await toEnd()
  }
  expect(sentTo(selectInviteUserList).map(({ page }) => page)).toEqual(['0', '1', '1', '2'])
  expect([toast.asked.map(([text]) => text), front().querySelectorAll('article').length]).toEqual([['系统繁忙'], 30])
})

test('searches are remembered by list, and only the trash can forgets them for good', async () => {
  await open('pageD/userSearch/userSearch', { type: '1' }, partner)
  await tap('搜索')
  await type('姓名/身份证号码/手机号码', '方')
  await tap('搜索')
  expect([shownPage(), sentTo(selectUserNumList)]).toEqual(['pageD/searchSuccess/searchSuccess', [{ id: people.partner, page: '1', size: '10', infoName: '方' }]])
  expect(front().querySelectorAll('article')).toHaveLength(1)
  await type('姓名/身份证号码/手机号码', '唐宁')
  await tap('搜索')
  expect(front().textContent).toContain('唐宁')
  expect(sentTo(insertPartUser)).toHaveLength(1)
  const chips = () => [...front().querySelectorAll('.chip')].map(chip => chip.textContent)
  goBack()
  await calm()
  expect(chips()).toEqual(['方'])
  await tap('清空历史记录')
  expect([chips(), sentTo(delPartUser)]).toEqual([[], []])
  await reload()
  expect(chips()).toEqual(['方'])
  await tap('删除历史记录')
  await reload()
  expect([chips(), sentTo(delPartCar)]).toEqual([[], []])
})

test('motorcycles are found by the owner, too', async () => {
  await open('pageD/searchSuccess/searchSuccess', { type: '2', content: '何嘉豪' }, partner)
  expect([sentTo(selectCarNumList).length, front().querySelectorAll('article').length]).toEqual([1, 2])
})
