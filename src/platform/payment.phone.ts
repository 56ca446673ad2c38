import { CapacitorWechat } from '@capgo/capacitor-wechat'
import { Phone } from '@quelmar/phone'
import { answerOr } from './answerOr.phone'
import { tellUser, toast } from './dialogs'
import { facility } from './facility'
import type * as browser from './payment.ts'

/** By Alipay's codes; any other is a failure. */
const outcomes: Partial<Record<string, browser.Outcome>> = { 9000: 'paid', 8000: 'channelNotReady', 6004: 'channelNotReady' }

const payByAlipay = async (order: string) => outcomes[(await Phone.pay({ order })).resultStatus] ?? 'failed'

async function payByWeChat(order: browser.WeChatOrder): Promise<browser.Outcome> {
  await CapacitorWechat.sendPaymentRequest({
    partnerId: order.partnerid, prepayId: order.prepayid, nonceStr: order.noncestr, timeStamp: String(order.timestamp),
    package: order.package, sign: order.sign,
  })
  return 'paid'
}

export const paysElsewhere = true

export const pay: typeof browser.pay = facility(async (provider, order): Promise<browser.Outcome | undefined> => {
  if (provider === 'wxpay' && typeof order === 'string') {
    await tellUser('支付失败', '该订单来自微信小程序，请在小程序中支付')
    return 'failed'
  }
  try {
    return await answerOr(typeof order === 'string' ? payByAlipay(order) : payByWeChat(order), 'channelNotReady')
  } catch (error) {
    console.warn('not paid', error) // cancelled or refused
    if (/not installed/.test(String(error))) toast('未安装微信')
    return 'failed'
  }
})
