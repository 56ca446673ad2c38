import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, screen, shownPage, tap } from '../../../tests/support/app'
import { FakeSocket } from '../../../tests/support/socket'
import { people } from '../../../server/seed'
import { myProductOrderNum } from '../../api/mall'
import { ifUserLogout, selecSystemNoticeList, userInfo, type UserProfile } from '../../api/user'
import { openPage, switchTab } from '../../platform/pages'
import { forgetAll, store, stored } from '../../platform/storage'
import type { PagePath } from '../../pageTable'

test('shows who is signed in, and starts the chat', async () => {
  await open('pages/mine/mine', {}, { as: people.merchantA })
  expect(front().textContent).toMatch(/北川机车.*已实名\s*A级商家/s)
  expect(FakeSocket.all.map(({ url }) => url.replace(/.*\//, ''))).toEqual([`mt${people.merchantA}`])
})

test('whoever is not verified is led to the form', async () => {
  await open('pages/mine/mine', {}, { as: people.unverified })
  await tap('未实名认证')
  await tap('立即认证')
  expect(openPage.asked).toEqual([['pageA/map/attestationId']])
})

test.each([
  ['nobody is signed in', () => forgetAll()],
  ['the profile is refused', () => fails(userInfo, refusal('未找到该用户'))],
  ['the account was deleted on another phone', () => fails(ifUserLogout, { body: { code: 200, result: { ifUserLogout: 2 } } })],
])('when %s the sign-in page takes over', async (_, happens) => {
  await open('pages/order/order', {}, { as: people.rider })
  happens()
  await tap('我的')
  expect(shownPage()).toBe('pages/login/APPlogin')
})

test('without a network it stays, and asks for everything again when told to', async () => {
  await open('pages/order/order', {}, { as: people.rider })
  fails(userInfo, 'offline')
  fails(selecSystemNoticeList, 'offline')
  await tap('我的')
  expect(front().textContent).not.toContain('远方有风')
  fails(userInfo)
  fails(selecSystemNoticeList)
  await tap('加载失败，点击重试')
  expect(front().textContent).toMatch(/远方有风.*请提前三天预订/s)
})

const rider = { lbNickname: '某某', lbAuthStatus: 2, lbIfMerchant: 1, isHide: 1, invoiceState: 2 }
const own = '我的车库 上传车辆 不可租设置'
const merchants = '商家车库 上传车辆 不可租设置'
const tools = '圈子管理 骑行意外险 评论管理'

test.each<[who: string, profile: Partial<UserProfile>, badges: string, tools: string, tiles: string]>([
  ['rider', rider, '已实名', '', own],
  ['whose name is not verified', { ...rider, lbAuthStatus: 0 }, '未实名认证', '', own],
  ['whose name is being looked at', { ...rider, lbAuthStatus: 1 }, '', '', own],
  ['may ask for invoices', { ...rider, invoiceState: 1 }, '已实名', '', `${own} 开具发票`],
  ['works in a store', { ...rider, isHide: 0 }, '已实名', '', '我的车库 商家车库 上传车辆 不可租设置'],
  ['works in a store and may ask for invoices', { ...rider, isHide: 0, invoiceState: 1 }, '已实名', '', '向左 向右 我的车库 商家车库 上传车辆 不可租设置 开具发票'],
  ['merchant', { ...rider, lbIfMerchant: 2, lbMerchantGrade: 1 }, '已实名 A级商家', '', merchants],
  ['merchant with a store', { ...rider, lbIfMerchant: 2, lbMerchantGrade: 1, isHide: 0 }, '已实名 A级商家', '', '我的车库 商家车库 上传车辆 不可租设置'],
  ['merchant of the lowest grade', { ...rider, lbIfMerchant: 2, lbMerchantGrade: 3 }, '已实名 C级商家', '', merchants],
  ['merchant of no known grade', { ...rider, lbIfMerchant: 2, lbMerchantGrade: 4 }, '已实名', '', merchants],
  ['area partner', { ...rider, lbIfMerchant: 3, lbMerchantGrade: 1 }, '已实名 区域合伙人', '', merchants],
  ['manages reviews', { ...rider, evaluationManage: 1 }, '已实名', tools, own],
  ['administrator', { ...rider, id: people.staff }, '已实名', tools, own],
  ['highest administrator', { ...rider, id: people.chief, evaluationManage: 0 }, '已实名', tools, own],
])('shows each what is theirs: %s', async (_, profile, badges, tools, tiles) => {
  await open('pages/order/order', {}, { as: people.rider })
  fails(userInfo, { body: { code: 200, result: { id: people.rider, ...profile } } })
  await tap('我的')
  const read = (those: Iterable<Element> = []) => Array.from(those, one => one.getAttribute('aria-label') ?? one.textContent.trim()).join(' ')
  const buttons = (title: string) => read(screen().queryByText(title)?.closest('section')?.querySelectorAll('button'))
  expect([read(front().querySelector('.badges')?.children), buttons('管理工具'), buttons('我的爱车')]).toEqual([badges, tools, tiles])
})

const offered: [entry: string, page: PagePath, query?: object][] = [
  ['我的头像', 'pageD/personal/personal'], ['个人主页', 'pageD/personal/personal'], ['编辑资料', 'pageD/personal/editInfo'],
  ['获赞', 'pageD/myinformation/fabulous'], ['关注', 'pageD/myinformation/follow', { current: '1', cityname: '北京市' }],
  ['粉丝', 'pageD/myinformation/follow', { current: '0' }], ['圈子', 'pageB/myCircle/myCircle'],
  ['发布', 'pageD/issue/issue'], ['评论', 'pageD/myComment/myComment'], ['收藏', 'pageD/collect/collect'], ['活动', 'pageD/activeMyAdd/activeMyAdd'],
  ['商城订单', 'pageF/order/order', { type: '0' }], ['查看全部', 'pageF/order/order', { type: '0' }], ['待付款', 'pageF/order/order', { type: '1' }],
  ['待发货', 'pageF/order/order', { type: '2' }], ['待收货', 'pageF/order/order', { type: '3' }], ['退货/售后', 'pageF/order/order', { type: '4' }],
  ['我的押金', 'pageD/deposit/deposit'], ['车主收益', 'pageD/ownerEarnings/ownerEarnings'], ['活动收益', 'pageD/activeReturn/index'],
  ['公告', 'pageA/SystemAnnouncement/SystemAnnouncement'], ['全部公告', 'pageA/SystemAnnouncement/SystemAnnouncement'],
  ['我的车库', 'pageD/myGarage/myGarage'], ['上传车辆', 'pageA/uploadCar/uploadCar', { ifMerchant: '5' }],
  ['不可租设置', 'pageD/notRent/notRent', { ifMerchant: '1' }], ['开具发票', 'pageD/invoice/invoice'],
  ['区域合伙人', 'pageD/partner/partner'], ['客服中心', 'pageE/kefu/kefu'], ['商家管理', 'pageB/merchantsManage/merchantsManage'],
  ['设置中心', 'pageD/mySet/mySet'], ['地址管理', 'pageF/addressManagement/addressManagement'],
]

test('every entry opens its page', async () => {
  await open('pages/mine/mine', {}, { as: people.rider })
  openPage.answers(...offered.map(() => undefined))
  for (const [entry] of offered) await tap(entry)
  expect(openPage.asked.map((page, n) => [offered[n]?.[0], ...page])).toEqual(offered)
})

test('a merchant manages the store, staff by their rank the reviews, a partner the console', async () => {
  await open('pages/mine/mine', {}, { as: people.merchantA })
  openPage.answers(undefined)
  await tap('商家管理')
  store('partnerId', '7')
  await tap('区域合伙人')
  await open('pages/mine/mine', {}, { as: people.staff })
  await tap('评论管理')
  await open('pages/mine/mine', {}, { as: people.chief })
  await tap('评论管理')
  expect(openPage.asked).toEqual([
    ['pageB/storeView/storeView', { storeid: '501', status: '2' }], ['pageD/partnerIndex/partnerIndex'], ['pageD/comment/entrance'], ['pageD/comment/comment'],
  ])
})

test('the wallet opens for whoever has a verified name, and asks others for it', async () => {
  await open('pages/mine/mine', {}, { as: people.unverified })
  await tap('我的押金')
  await tap('立即认证')
  expect(openPage.asked).toEqual([['pageA/map/attestationId']])
})

test('whoever goes elsewhere while an entry waits for its answer is not fetched back', async () => {
  await open('pages/order/order', {}, { as: people.rider })
  await tap('我的')
  screen().getByText('我的押金').click()
  screen().getByText('商家管理').click()
  await switchTab('pages/order/order')
  await calm()
  expect([shownPage(), openPage.asked]).toEqual(['pages/order/order', []])
})

test('stands at once with what it knew last, and shows it to nobody else', async () => {
  await open('pages/mine/mine', {}, { as: people.merchantA })
  await switchTab('pages/order/order')
  const kept = stored('own')!
  expect(kept.profile).toMatchObject({ focusCount: 3 })
  for (const [user, seen] of [[people.merchantA, '北川机车'], [people.owner, '加载失败']] as const) {
    await open('pages/order/order', {}, { as: user })
    store('own', kept)
    for (const endpoint of [userInfo, myProductOrderNum, selecSystemNoticeList, ifUserLogout]) fails(endpoint, 'offline')
    await tap('我的')
    expect(front().textContent).toContain(seen)
    fails(userInfo)
    fails(ifUserLogout)
  }
})
