/*
 * Takes a newly registered rider through identity check, booking, a cancelled payment and a later
 * one. book returns the sum shown before the order was placed, and amounts reads the fee rows of
 * the order page. Comparing these before and after payment shows that the price does not change on
 * the way.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { at, becomeTenant, front, go, newPhone, pick, random, register, tap } from './support/browser'

/**
 * Next year's dates lie ahead on whatever day the tests run.
 */
const year = new Date().getFullYear() + 1

/** Three days over the end of a month with a helmet and two insurances, up to the payment. */
async function book(phone: Page, way: string) {
  await tap(phone, '立即租赁')
  await at(phone, 'pageB/order/confirmOrder')
  await pick(phone, '开始时间', `${year}年`, '06月', '29日')
  // June has 30 days, so the 29th to 2 July makes three days; a slip at the turn of the month
  // would show in the rent.
  await pick(phone, '结束时间', '07月', '02日')
  await tap(phone, '去选择')
  await tap(phone, '全盔')
  await tap(phone, '确定选择')
  for (const insurance of ['骑行意外险', '盗抢险']) await front(phone).getByRole('switch', { name: insurance }).tap()
  await front(phone).getByRole('checkbox').check()
  const toPay = /实付:([\d.]+)元/.exec((await front(phone).textContent())!)![1]!

  await tap(phone, '提交订单')
  const row = phone.getByText(way, { exact: true })
  await row.tap({ trial: true }) // lies still
  const { x, y } = (await row.boundingBox())!
  // These touches go to fixed coordinates and wait for nothing, which is why the row had to be at
  // rest before it was measured. However quick the second is, one payment sheet with the right sum
  // must come of it.
  for (const _ of ['double', 'tap']) await phone.touchscreen.tap(x + 9, y + 9)
  await phone.locator('.stand-in', { hasText: `¥${toPay}` }).waitFor()
  return toPay
}

const amounts = async (phone: Page) => {
  await at(phone, 'pageB/order/orderInfo')
  await front(phone).getByText('基础费用').waitFor()
  // Keeps the rows that end in a sum and turns each run of white space into one blank, so that the
  // layout does not matter to the comparison.
  return (await front(phone).locator('.fee-row', { hasText: /\d元$/ }).allTextContents()).map(text => text.replace(/\s+/g, ' '))
}

test('a new rider proves name and papers, signs, cancels the payment, and pays later what was shown', async () => {
  const phone = await newPhone()
  await phone.goto('/')
  await register(phone, `139${random(8)}`, 'secret-88')
  await go(phone, 'pageA/carDetail/carDetail', { vehicleId: '2001' })
  await becomeTenant(phone)

  const toPay = await book(phone, '支付宝支付')
  await phone.getByText('取消', { exact: true }).tap()
  const unpaid = await amounts(phone)
  await front(phone).getByRole('heading', { name: '待支付' }).waitFor()
  expect(unpaid).toEqual(['车辆租金 3天0小时0分钟=984元', '车辆押金 8000元', '违章押金 1500元', '手续费 0元', '全盔60元', '骑行意外险 40元', '盗抢险 32元', '押金8000元', '共计退还：9500.00元'])
  // 984 + 8000 + 1500 + 0 + 60 + 40 + 32 = 10616. The last two rows only repeat: the deposit once
  // more, and 8000 + 1500 = 9500 to be returned.
  expect(toPay).toBe('10616.00')

  await front(phone).getByLabel('返回').tap()
  await at(phone, 'pages/order/order')
  await tap(phone, '付款')
  await phone.getByText('微信支付', { exact: true }).tap()
  // The sheet opened from the order list must ask for the same sum as the one that was cancelled.
  await phone.locator('.stand-in', { hasText: `¥${toPay}` }).getByText('支付成功', { exact: true }).tap()
  await tap(phone, '待车主同意')
  expect(await amounts(phone)).toEqual(unpaid)
  await front(phone).getByRole('heading', { name: '待车主同意' }).waitFor()
})
