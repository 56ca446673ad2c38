import { eq, is } from 'drizzle-orm'
import { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { password, people } from '../../../server/seed'
import * as tables from '../../../server/tables'
import type { Id } from '../../api/endpoint'
import { selectAppUpdateInfo } from '../../api/home'
import { endSession, selectUserAppLogin } from '../../api/login'
import { queryDeposit, userInfo, userLogout } from '../../api/user'
import { writeClipboard } from '../../platform/clipboard'
import { confirm, toast } from '../../platform/dialogs'
import { pressBack, switchTab } from '../../platform/pages'
import { alive } from '../../platform/stack/pageStack'
import { tabBadges } from '../../platform/stack/tabs'
import { store, stored } from '../../platform/storage'
import { useStore } from '../../store'

/** On the settings page as somebody who has looked at every tab and left something everywhere. */
async function openSettings(as: Id) {
  await open('pages/index/index', {}, { as })
  for (const tab of ['pages/order/order', 'pages/message/message', 'pages/mine/mine'] as const) await switchTab(tab)
  await calm()
  store('partnerId', '1')
  store('setUploadCar', { lbVehicleName: '旧草稿' })
  useStore().SET_MSG_NO_READ(3)
  useStore().SET_REGION({ provinceL: '四川省', cityL: '成都市' })
  await tap('设置中心')
}

/** The farewell has been read, and the page has slid away. */
async function later() {
  for (const wait of [1500, 300]) {
    vi.advanceTimersByTime(wait)
    await calm()
  }
}

const pagesAlive = () => [...new Set(alive.map(page => page.path))]
const left = () => [stored('userId'), stored('userInfo'), stored('partnerId'), stored('setUploadCar')]
const draft = { lbVehicleName: '旧草稿' }

test.each([
  ['from the settings', [], undefined],
  ['from the security page, which leaves drafts', ['账号安全'], draft],
])('whoever signs out %s shows the next user nothing', async (_, way, kept) => {
  await openSettings(people.rider)
  for (const step of way) await tap(step)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const button = screen().getByText('退出登录')
  button.click()
  await tap(button)
  expect(toast.asked.map(([text]) => text)).toEqual(['退出成功'])
  expect(left()).toEqual([undefined, undefined, undefined, kept])
  expect([tabBadges[2], useStore().region.cityL]).toEqual(['', '成都市'])
  expect(sentTo(endSession)).toHaveLength(1)
  expect(shownPage()).toMatch('pageD/mySet')
  await queryDeposit({ userId: people.rider }) // late: its answer opens the sign-in page over the others
  await later()
  expect(pagesAlive()).toEqual(['pages/login/APPlogin'])

  await tap(screen().getByRole('checkbox'))
  await type('请输入您的手机号', '13800000002')
  await type('请输入密码', password)
  await tap('立即登录')
  fails(userInfo, 'offline')
  await tap('我的')
  expect(front().textContent).toContain('加载失败')
  expect(document.body.textContent).not.toContain('远方有风')
})

test('clearing the cache signs out, too: the way back leads to the sign-in page', async () => {
  await openSettings(people.rider)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await tap('清理缓存')
  expect(toast.asked).toEqual([['清除成功', { icon: 'success' }]])
  expect(left()).toEqual([undefined, undefined, undefined, undefined])
  pressBack()
  await calm()
  expect(shownPage()).toBe('pages/login/APPlogin')
  await later()
  expect(pagesAlive()).toEqual(['pages/login/APPlogin'])
})

test('an account with open orders stays; without any it goes with every trace of the person', async () => {
  db.delete(tables.ledger).run() // nothing to withdraw
  await openSettings(people.partner)
  confirm.answers(false, true, true)
  await tap('注销账户')
  expect(sentTo(userLogout)).toEqual([])
  await tap('注销账户')
  expect(toast.asked).toEqual([['您还有未完成的订单，暂时不能注销']])
  expect(stored('userId')).toBe(people.partner)

  const { lbMobile, lbName, lbIdCard, lbWechatNickname } = db.select().from(tables.users).where(eq(tables.users.id, people.partner)).get()!
  db.update(tables.orders).set({ lbStatus: 11 }).where(eq(tables.orders.lbOwnerId, people.partner)).run()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  screen().getByText('注销账户').click()
  pressBack() // has to wait for the answer
  await calm()
  expect(toast.asked.at(-1)).toEqual(['注销成功', { icon: 'success' }])
  await later()
  expect(pagesAlive()).toEqual(['pages/login/APPlogin'])

  const everything = JSON.stringify(Object.values(tables).filter(table => is(table, SQLiteTable)).map(table => db.select().from(table).all()))
  expect([lbMobile, lbName, lbIdCard, lbWechatNickname].filter(trace => everything.includes(trace!))).toEqual([])
  expect(db.select().from(tables.orders).where(eq(tables.orders.lbOwnerId, people.partner)).all()).not.toEqual([])
  expect(await selectUserAppLogin({ mobile: lbMobile!, password, lbClientId: '' })).toMatchObject({ code: 500 })
})

test('tells whether the app is up to date, and hands out the account of the customer service', async () => {
  await openSettings(people.rider)
  await tap('检查更新')
  writeClipboard.answers(true)
  await tap('联系客服')
  expect(writeClipboard.asked).toEqual([['quelmar-service']])
  fails(selectAppUpdateInfo, { body: { code: 200, message: '', result: null } })
  await tap('检查更新')
  expect(toast.asked).toEqual([['已是最新版本'], ['复制成功', { icon: 'success' }]])
})
