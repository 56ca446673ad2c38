import { fireEvent } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { people, trips } from '../../../server/seed'
import { eventdetails, findInsurance, formFirst, formPay, selectMyifform, selectMySignupActivities } from '../../api/activity'
import { addChatRoom } from '../../api/chat'
import { confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack, relaunch } from '../../platform/pages'
import { pay } from '../../platform/payment'
import { choosePayment } from '../../shared/orders/payFor'
import { signUpFields } from './rules'

const toasts = () => toast.asked.map(([text]) => text)
const toPay = () => front().querySelector('.order-bar span b')!.textContent

const toggle = (name: string) => tap(screen().getByRole('switch', { name }))

async function fillIn() {
  for (const { hint } of signUpFields) await type(hint, '13800000001')
  await tap('同意合同')
}

test('the form asks for one thing after the other, and the price follows each choice', async () => {
  await open('pageD/timeoutApply/timeoutApply', { id: trips.open }, { as: people.rider })
  expect([sentTo(eventdetails).length, sentTo(findInsurance).length, toPay()]).toEqual([1, 1, '325'])
  for (const { hint } of signUpFields) {
    await tap('报名并支付')
    await type(hint, '13800000001')
  }
  await tap('报名并支付')
  expect(toasts()).toEqual([...signUpFields.map(({ missing }) => missing), '请先阅读免责协议并勾选'])

  await toggle('骑行意外险')
  expect(toPay()).toBe('355')
  await tap(front().querySelector<HTMLElement>('.van-stepper__plus')!)
  expect(toPay()).toBe('385')
  await toggle('骑行意外险')
  expect([toPay(), sentTo(formFirst)]).toEqual(['325', []])
})

test('a payment that fails says nothing; the next one leads to the group room', async () => {
  await open('pageD/timeoutApply/timeoutApply', { id: trips.open }, { as: people.rider })
  await fillIn()
  await toggle('盗抢险')
  choosePayment.answers(undefined, 'alipay', 'wxpay')
  pay.answers('failed', 'paid')
  confirm.answers(true)
  for (let i = 0; i < 3; i++) await tap('报名并支付')
  expect(sentTo(formFirst)[2]).toMatchObject({
    money: '340', lbIfDaoQiang: '1', lbDaoQiang: '5', lbDaoQiangNumber: '1', lbDaoQiangDate: '3', lbIfRidingAccident: '2', lbRegistrationFee: '320', lbMobile: '13800000001',
  })
  expect([sentTo(formPay).map(({ type }) => type), toasts()]).toEqual([['3', '2'], []])
  expect(sentTo(addChatRoom)).toHaveLength(1)
  expect(openPage.asked.at(-1)).toEqual(['pageA/talk/talk', { title: '坝上草原三日', homeNum: '96002', memberuuid: '-1', noReadOnlyCount: '0' }])
})

test('who has paid can neither pay again nor cancel until the back end has heard of it', async () => {
  await open('pageD/timeoutApply/timeoutApply', { id: trips.open }, { as: people.rider })
  await fillIn()
  choosePayment.answers('wxpay')
  pay.answers('paid')
  confirm.answers(true)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await tap('报名并支付')
  await pressBack() // from the group room
  await calm()
  await tap('报名并支付')
  expect([sentTo(formFirst).length, toasts()]).toEqual([1, ['支付确认中，请勿重复付款']])

  await relaunch('pageD/activeApply/activeApply', { id: trips.open })
  await calm()
  expect(front().textContent).toMatch(/支付确认中$/)

  // Some back ends list whoever has filed the form.
  fails(selectMySignupActivities, { body: { code: 200, message: '', result: [{ id: trips.open, staty: '进行中', lb_if_sign_in: 2 }] } })
  await relaunch('pageD/myApplyActivity/myApplyActivity')
  await calm()
  const state = () => [front().textContent.includes('报名费支付确认中'), front().querySelector('.card-buttons button')!.textContent]
  expect(state()).toEqual([true, '进入群聊'])
  fails(selectMyifform, { body: { code: 200, message: '', result: 1 } })
  vi.advanceTimersByTime(3000)
  await calm()
  expect(state()).toEqual([false, '取消报名'])
})

test('who may have signed up pays nothing; a payment that nobody vouches for is no success', async () => {
  await open('pageD/timeoutApply/timeoutApply', { id: trips.open }, { as: people.rider })
  await fillIn()
  for (const fault of ['offline', { body: { code: 200, message: '', result: 1 } }] as const) {
    fails(selectMyifform, fault)
    await tap('报名并支付')
  }
  expect([toasts(), sentTo(formFirst)]).toEqual([['网络连接失败', '您已报名该活动'], []])
  fails(selectMyifform)
  choosePayment.answers('wxpay')
  pay.answers('channelNotReady')
  await tap('报名并支付')
  expect([confirm.asked, shownPage()]).toEqual([[], 'pageD/myApplyActivity/myApplyActivity'])
})

test('where insurance is required it can\'t be left out; a refusal brings the price of today', async () => {
  await open('pageD/timeoutApply/timeoutApply', { id: '6010' }, { as: people.rider })
  await toggle('骑行意外险')
  expect([toasts(), toPay()]).toEqual([['报名此活动需购买骑行意外险'], '865'])
  await fillIn()
  fails(formFirst, refusal('报名费用有变化，请核对后重新提交'))
  await tap('报名并支付')
  expect([toasts().at(-1), sentTo(eventdetails).length, choosePayment.asked]).toEqual(['报名费用有变化，请核对后重新提交', 2, []])
})

test('what costs nothing is done without a payment', async () => {
  await open('pageD/timeoutApply/timeoutApply', { id: trips.casual }, { as: people.rider })
  await fillIn()
  confirm.answers(false)
  await tap('报名并支付')
  expect([choosePayment.asked, confirm.asked[0]![0].title, sentTo(formFirst)[0]!.money]).toEqual([[], '报名成功', '0'])
  expect(shownPage()).toBe('pageD/myApplyActivity/myApplyActivity')
})

test('whoever has gone back before the answer came stays on the page there', async () => {
  await open('pageD/activeApply/activeApply', { id: trips.casual }, { as: people.rider })
  await tap('我要报名')
  await fillIn()
  fireEvent.click(screen().getByText('报名并支付'))
  void pressBack()
  await calm()
  expect([toasts(), confirm.asked, shownPage()]).toEqual([['报名成功'], [], 'pageD/activeApply/activeApply'])
})
