/*
 * Plays a whole rental with two phones at once, from the first price to review, payout and
 * invoice. After a step by one side, bothSee waits until both order lists show the state that
 * rentalStates gives for it, so a step never starts from an outdated card. payNow adds up what the
 * payment sheets ask for, and that total is finally held against the ledger in the server's
 * database. The steps build on one another and cannot be reordered.
 */
import { join } from 'node:path'
import Sqlite from 'better-sqlite3'
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { rentalStates } from '../src/pages/order/rentalStates'
import { timeText } from '../src/shared/newDate'
import { addPhotos, at, front, go, newPhone, pick, rewriteReplies, signIn, tap } from './support/browser'

/** The newest order with somebody. */
const card = (phone: Page, name: string) => front(phone).locator('.order-card', { hasText: name }).first()

test('with replies in either form rider and owner go the whole road of a rental; both see each step, and the sums agree to the fen', async () => {
  const [rider, owner] = [await newPhone(), await newPhone()]
  await Promise.all([rider, owner].map(rewriteReplies))
  await signIn(rider, '13800000013')
  await signIn(owner, '13800000002')
  // Each side knows the order by the other's name: the rider's card carries '老陈的车库', the owner's
  // '豪仔'. Exact text keeps a button from being confused with a longer caption that contains it.
  const [ofRider, ofOwner] = [(text: string) => card(rider, '老陈的车库').getByText(text, { exact: true }).tap(), (text: string) => card(owner, '豪仔').getByText(text, { exact: true }).tap()]
  // Limited to the dialog, because its buttons can have the same words as the button that opened
  // it, as with '更改租金'.
  const answer = (phone: Page, text: string) => phone.getByRole('dialog').getByText(text, { exact: true }).tap()

  /** Both lists tell of each step by themselves. */
  async function bothSee(status: number) {
    // One status has different words for tenant and owner; the first entry of each is what the
    // card shows.
    const { tenant, owner: host } = rentalStates[status]!
    await expect.poll(() => card(rider, '老陈的车库').locator('.state').textContent()).toBe(tenant[0])
    await expect.poll(() => card(owner, '豪仔').locator('.state').textContent()).toBe(host[0])
  }

  let paid = 0
  async function payNow() {
    const sheet = rider.locator('.stand-in')
    // Takes the sum from the sheet before the tap closes it: '¥12.50' adds 12.5. Extra days and
    // the late return are thus counted as the user saw them.
    paid += Number(/¥([\d.]+)/.exec((await sheet.textContent())!)![1])
    await sheet.getByText('支付成功', { exact: true }).tap()
  }

  // The order, which has to wait for a better price
  await rider.goto('/')
  await front(rider).getByText('北京市').waitFor()
  await front(rider).getByPlaceholder('寻找心仪的好车').tap()
  await at(rider, 'pages/index/search')
  await front(rider).getByRole('searchbox').fill('E450')
  await front(rider).getByRole('button', { name: '搜索' }).tap()
  await front(rider).locator('.vehicle-row').tap()
  await at(rider, 'pageA/carDetail/carDetail')
  await tap(rider, '立即租赁')
  await at(rider, 'pageB/order/confirmOrder')
  // Gives '01月' to '12月', so that repeated runs seldom want the same days; the 10th to the 14th
  // exist in every month.
  const month = `${String(1 + Math.floor(Math.random() * 12)).padStart(2, '0')}月`
  await pick(rider, '开始时间', `${new Date().getFullYear() + 1}年`, month, '10日')
  await pick(rider, '结束时间', '13日')
  await front(rider).getByRole('checkbox').check()
  await tap(rider, '提交订单')
  await rider.getByText('微信支付', { exact: true }).tap()
  // Calling off the payment leaves the order unpaid, which is the state where a better price can
  // be asked for.
  await rider.locator('.stand-in').getByText('取消', { exact: true }).tap()
  await at(rider, 'pageB/order/orderInfo')
  await front(rider).getByLabel('返回').tap()
  await go(owner, 'pages/order/order')
  await front(owner).getByRole('tab', { name: '出租' }).tap()
  await bothSee(1)
  await ofRider('申请改价')
  await bothSee(2)
  await ofOwner('更改租金')
  await answer(owner, '更改租金')
  // A price that is not a whole number of yuan brings rounding errors to light in the sums at the
  // end.
  await front(owner).getByPlaceholder('请输入金额').fill('799.99')
  await tap(owner, '确认更改')
  await at(owner, 'pages/order/order')
  await bothSee(3)

  await ofRider('确认付款')
  await rider.getByText('微信支付', { exact: true }).tap()
  await payNow()
  await bothSee(14)
  await ofOwner('接受订单')
  await bothSee(8)

  // A day more, before and after the pick-up
  await ofRider('更改时间')
  await pick(rider, '结束时间', '14日')
  await tap(rider, '确认更改')
  await answer(rider, '确认更改')
  await payNow()
  await at(rider, 'pageB/order/orderInfo')
  await front(rider).getByLabel('返回').tap()
  await bothSee(23)
  await ofOwner('同意更改')
  await bothSee(24)
  await ofRider('取车')
  // Returned with 1200 further down, so the ride counts 200 km.
  await front(rider).getByPlaceholder('请输入里程数').fill('1000')
  await addPhotos(rider, '上传里程照片:')
  await addPhotos(rider, '上传车辆损伤照片:', 2)
  await front(rider).getByRole('button', { name: '确认取车' }).tap()
  await answer(rider, '确认里程')
  await at(rider, 'pages/order/order')
  await bothSee(9)
  await ofRider('申请续租')
  await tap(rider, '确认申请')
  await payNow()
  await at(rider, 'pages/order/order')
  await bothSee(5)
  await ofOwner('同意续租')
  await bothSee(6)

  // Two hours late
  const market = new Sqlite(join(inject('dataFolder'), 'market.db'))
  const orderId = market.prepare('SELECT id FROM lb_order WHERE lb_vehicle_id = 2022 ORDER BY create_time DESC').pluck().get()
  const hoursAgo = (hours: number) => timeText(new Date(Date.now() - hours * 3_600_000))
  // The order is moved into the past in the database, as no test can wait for days. From 122 to 2
  // hours ago is 120 hours, the three days booked and the two added, so only the last two hours
  // are late.
  market.prepare('UPDATE lb_order SET lb_collection_time = ?, lb_return_time = ? WHERE id = ?').run(hoursAgo(122), hoursAgo(2), orderId)
  await ofRider('还车')
  await answer(rider, '我知道了')
  await bothSee(10)
  await ofOwner('同意还车')
  await front(owner).getByPlaceholder('请输入里程数').fill('1200')
  await addPhotos(owner, '上传里程照片:')
  await tap(owner, '同意还车，同意退押')
  // The dialogs follow one another, each opened by the answer to the one before, so their order
  // matters.
  for (const text of ['确认提交', '确认里程', '确认扣除', '我知道了']) await answer(owner, text)
  await at(owner, 'pages/order/order')
  await bothSee(20)
  // The late return has left something to pay, and payNow counts it too before the owner can
  // confirm.
  await ofRider('立即支付')
  await payNow()
  await bothSee(21)
  await ofOwner('确认还车')
  await bothSee(16)

  await ofRider('申请退违押')
  await bothSee(17)
  await ofOwner('同意退违押')
  await bothSee(11)
  await ofRider('评价订单')
  await front(rider).getByPlaceholder('说说这次租车的感受').fill('车况很好，老陈人也实在')
  await tap(rider, '发表评价')
  await at(rider, 'pages/order/order')
  await card(rider, '老陈的车库').getByText('评价完成').waitFor()

  // What the rental has cost is all that was paid but the deposit, and all that is left of it in the market.
  const cost = (paid - 1500).toFixed(2)
  // Amounts are kept in fen. Dividing by 100.0 and not 100 keeps the decimals, since SQLite
  // divides whole numbers to a whole number: 79999 / 100 is 799. A held sum of 0 means that
  // nothing is withheld any more.
  const money = market.prepare('SELECT sum(amount) / 100.0 AS kept, sum(amount * held) AS held FROM lb_ledger WHERE kind = ? AND record_id = ?')
  expect(money.get('order', orderId)).toEqual({ kept: Number(cost), held: 0 })

  // The owner finds it among the earnings, and has some of them paid out.
  const { no, earned } = market.prepare('SELECT lb_order_no AS no, earned / 100.0 AS earned FROM lb_order WHERE id = ?').get(orderId) as Record<string, string>
  await go(owner, 'pages/mine/mine')
  await front(owner).getByText('车主收益').tap()
  // The order number picks out this rental among the owner's other earnings.
  await front(owner).locator('.earning-card', { hasText: no }).getByText(`${earned}元`, { exact: true }).waitFor()
  await tap(owner, '提现>>')
  await front(owner).getByPlaceholder('请输入提现金额').fill('100')
  await tap(owner, '支付宝账户')
  await tap(owner, '立即提现')
  await at(owner, 'pageD/ownerEarnings/ownerEarnings')
  await tap(owner, '提现>>')
  await tap(owner, '提现记录')
  await front(owner).getByText('提现至支付宝').waitFor()

  await go(rider, 'pageD/invoice/invoice')
  await tap(rider, '选择订单')
  // Number() drops closing zeros, as the page does: '812.50' is looked for as 812.5元.
  await front(rider).getByText(`${Number(cost)}元`, { exact: true }).tap()
  for (const [field, text] of [['请填写单位名称', '何嘉豪'], ['统一社会信用代码', '9111'], ['可通过手机号', '13800000013'], ['用来接受', 'he@example.com']] as const) {
    await front(rider).getByPlaceholder(field).fill(text)
  }
  await tap(rider, '确认开取')
  await rider.getByText('支付宝支付', { exact: true }).tap()
  await payNow()
  await at(rider, 'pageD/invoice/success')
})
