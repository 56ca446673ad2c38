import { stamp } from '../time'
import {
  advertisements, appReleases, chatMessages, chatRoomMembers, chatRooms, systemMessages,
} from '../tables'
import type { seedOrders } from './orders'
import { people, type Person } from './people'
import { day, insert, picture } from './tools'

/** Each picture with the article that a tap on it opens. */
const placements: Record<string, Record<string, string>> = {
  home_banner: { 'banner-1': 'first_ride', 'banner-2': 'mountain_ride', 'banner-3': 'riding_gear', 'banner-4': 'long_ride' },
  home_hot_list: { 'poster-1': 'mountain_ride' },
  home_rent_list: { 'poster-2': 'long_ride' },
  home_sale_list: { 'poster-3': 'riding_gear' },
}

/** What an order tells its parties, by status. The app acts on some of the titles. */
const news: Record<number, [to: 'owner' | 'tenant', title: string, text: string]> = {
  2: ['owner', '改价申请', '租客提交了改价申请，请及时处理'],
  3: ['tenant', '订单改价', '车主已为您修改价格，请及时付款'],
  5: ['owner', '续租申请', '租客提交了续租申请，请及时处理'],
  8: ['tenant', '订单通知', '车主已同意您的订单，请按时取车'],
  9: ['tenant', '续租规则', '行程愉快！如需续租，请在订单结束前申请'],
  10: ['owner', '还车提醒', '租客提交了还车申请，请及时验车'],
  14: ['owner', '订单通知', '您有一笔新的租车订单，请及时处理'],
  18: ['owner', '违约金通知', '租客申请取消订单，是否收取违约金？'],
  20: ['tenant', '订单通知', '还车超时，请尽快补交费用'],
}

const notices: [to: Person, type: number, title: string, text: string, read: 1 | 2][] = [
  ['rider', 16, '欢迎加入Quelmar', '完成实名认证后就可以租车了', 1],
  ['rider', 17, '雨季骑行提醒', '雨天路滑，请降低车速，保持车距', 2],
  ['rider', 18, '周末骑行', '北川机车俱乐部：周六早上七点，妙峰山集合', 2],
  ['rider', 30, '新的关注', '老陈的车库 关注了你', 2],
  ['owner', 16, '车辆审核通过', '您的爱车已经上架，祝您早日开单', 2],
  ['owner', 27, '新的评论', '远方有风：这台车还在吗？', 2],
]

const uuid = (who: Person) => `mt${people[who]}`

const talks: { between: [Person, Person]; unread: [number, number]; said: [speaker: 0 | 1, type: 'text' | 'card', content: string][] }[] = [
  {
    between: ['rider', 'owner'], unread: [2, 0],
    said: [
      [0, 'card', JSON.stringify({ id: '2003', img: picture('moto-adventure-orange-3'), name: '鹿野 X500 落日橙', price: 238 })],
      [0, 'text', '老陈你好，这台周末能租吗？想去一趟坝上。'],
      [1, 'text', '能，周五晚上就可以来取，我把边箱给你装上。'],
      [0, 'text', '太好了！轮胎走砂石路没问题吧？'],
      [1, 'text', '放心，上个月刚换的全地形胎。'],
      [1, 'text', '记得带件厚衣服，那边晚上只有五六度。'],
    ],
  },
  {
    between: ['courier', 'owner'], unread: [0, 1],
    said: [[1, 'text', '昨天的头盔落在尾箱里了，我给你收着。'], [0, 'text', '谢谢陈哥，下班过去拿！']],
  },
]

export function seedMessages(orders: ReturnType<typeof seedOrders>) {
  insert(advertisements, Object.entries(placements).flatMap(([placement, shown]) =>
    Object.entries(shown).map(([name, article], position) =>
      ({ placement, position, adImgUrl: picture(name), adOpenUrl: `/html/${article}.html` }))))
  insert(appReleases, [{ type: 1, versionnumber: '2.6.6', updateaddress: '' }])

  insert(systemMessages, [
    ...orders.flatMap(order => {
      const [to, lbMessageTit, lbMessageMsg] = news[order.lbStatus] ?? []
      return lbMessageTit && lbMessageMsg ? [{
        userId: to === 'owner' ? order.lbOwnerId : order.lbTenantId, lbMessageMsgtype: 1, lbMessageTit, lbMessageMsg,
        lbOrderId: order.id, lbVehicleId: order.lbVehicleId, lbVehicleRent: order.lbVehicleRent, createTime: order.createTime,
      }] : []
    }),
    ...notices.map(([to, lbMessageMsgtype, lbMessageTit, lbMessageMsg, lbMessageReadonly], n) =>
      ({ userId: people[to], lbMessageMsgtype, lbMessageTit, lbMessageMsg, lbMessageReadonly, createTime: day(-1 - n, '12:00') })),
  ])

  talks.forEach(({ between, unread, said }, n) => {
    const uuids = between.map(uuid)
    const chatRoomId = String(601 + n)
    insert(chatRooms, [{ id: chatRoomId, pair: uuids.toSorted().join(',') }])
    insert(chatRoomMembers, uuids.map((chatUserUuid, side) => ({ chatRoomId, chatUserUuid, noReadOnlyCount: unread[side] })))
    insert(chatMessages, said.map(([speaker, type, content], nth) => ({
      chatRoomId,
      chatRoomMessageSingFrom: uuids[speaker]!,
      chatRoomMessageSingTo: uuids[1 - speaker]!,
      chatRoomMessageSingContent: JSON.stringify({ type, content }),
      chatRoomMessageSingTime: stamp(new Date(Date.now() - (said.length - nth + n * 60) * 60_000)),
    })))
  })
}
