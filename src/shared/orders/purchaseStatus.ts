import { onItsWay } from './orderStatus'

/** Where the purchase of a used motorcycle stands, as `lb_status` tells it. */
export const purchaseStatus = {
  unpaid: 1,
  /** The seller decides */
  paid: 2,
  /** The buyer fetches the motorcycle */
  agreed: 4,
  completed: 3,
  refused: 5,
  cancelled: 6,
} as const

export type PurchaseButton = '删除订单' | '立即支付' | '取消订单' | '联系车主' | '确认取车' | '退掉此单' | '同意取车' | '联系买家' | '联系顾客'

interface Side {
  title: string
  intro: string
  /** Its status row, where that is not the title, and how the list calls that */
  state?: string
  listed?: string
  buttons: PurchaseButton[]
  /** On the purchase's own page, where they differ */
  pageButtons?: PurchaseButton[]
}

const at = purchaseStatus

/** What a purchase says and offers to each side, in the lists of the orders tab and on its own page. */
export const purchaseStates: Record<number, Record<'buyer' | 'seller', Side>> = {
  [at.unpaid]: {
    buyer: { title: '待支付', intro: '订单已生成，请及时付款', buttons: ['删除订单', '立即支付'] },
    seller: { title: '', intro: '', buttons: [] },
  },
  [onItsWay]: {
    buyer: { title: '支付确认中', intro: '正在等待支付平台确认，请勿重复付款', buttons: ['联系车主'] },
    seller: { title: '', intro: '', buttons: [] },
  },
  [at.paid]: {
    buyer: { title: '购买成功', intro: '请您联系车主协商具体取车时间', state: '待车主同意取车', buttons: ['取消订单', '联系车主'] },
    seller: {
      title: '待同意取车', intro: '订单已经生成，是否同意',
      buttons: ['联系买家', '退掉此单', '同意取车'], pageButtons: ['退掉此单', '同意取车'],
    },
  },
  [at.agreed]: {
    buyer: { title: '待取车', intro: '车主同意了你的取车申请', buttons: ['取消订单', '确认取车'] },
    seller: { title: '待租客确认取车', intro: '您已同意，请等待顾客取车', buttons: ['联系买家'], pageButtons: ['联系顾客'] },
  },
  [at.completed]: {
    buyer: { title: '已完成', intro: '您已确认取车，订单完成', buttons: ['删除订单', '联系车主'] },
    seller: {
      title: '已完成', intro: '顾客已确认取车，订单完成',
      buttons: ['联系买家', '删除订单'], pageButtons: ['删除订单', '联系顾客'],
    },
  },
  [at.refused]: {
    buyer: { title: '车主拒绝取车', intro: '车主拒绝了你的取车申请', buttons: ['删除订单', '联系车主'] },
    seller: { title: '已退单', intro: '您已拒绝此订单', buttons: ['删除订单', '联系买家'], pageButtons: ['删除订单', '联系顾客'] },
  },
  [at.cancelled]: {
    buyer: { title: '已取消', intro: '您取消了此订单', buttons: ['删除订单', '联系车主'] },
    seller: {
      title: '租客已取消', intro: '订单已被租客取消', listed: '买家已取消',
      buttons: ['删除订单', '联系买家'], pageButtons: ['删除订单', '联系顾客'],
    },
  },
}
