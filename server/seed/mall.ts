/*
 * Seeds the shop: products, addresses, collected products, reviewed orders, and one order of the
 * rider for each road. No order is written in its final state: buy places it in the past, then
 * takes it through stepProductOrder event by event, with happenAt setting the time, so that its
 * state comes from the moves themselves. The roads build on each other, from paid to sentBack. At
 * the end seedMall takes the deadline from every order that isn't unpaid.
 */
import { eq, ne } from 'drizzle-orm'
import {
  affirmConsignee, againPayProduct, applyForRefundProductNoDeliverGoods, orderProductEvaluate, salesReturnRefund,
} from '../../src/api/mall'
import { productOrderState as at } from '../../src/shared/mall/productOrderState'
import { chatUserId } from '../../src/shared/chat/chatFrames'
import { db } from '../database'
import { stepProductOrder, type productOrderMoves } from '../mall/moves'
import { contentsOf, productBy } from '../mall/placing'
import type { Given } from '../moves'
import { addresses, chatRoomMembers, productCollects, productOrders, productSpecifications } from '../tables'
import { happenAt } from '../time'
import { people, type Person } from './people'
import { seedProducts } from './products'
import { day, insert, turn } from './tools'

/** The rider's order that stands there. */
export const productOrderIn = (state: number) => String(7500 + state)

const receivers: { who: Person; lbConsignee: string; lbMobile: string; where: [string, string, string, string] }[] = [
  { who: 'rider', lbConsignee: '林远', lbMobile: '13800000001', where: ['北京市', '北京市', '朝阳区', '望京西园三区308号楼2单元1101'] },
  { who: 'rider', lbConsignee: '林芳', lbMobile: '13800000090', where: ['浙江省', '杭州市', '西湖区', '文三路508号天苑大厦12层前台'] },
  { who: 'owner', lbConsignee: '陈家树', lbMobile: '13800000002', where: ['北京市', '北京市', '昌平区', '回龙观东大街7号院5号楼302'] },
  { who: 'nurse', lbConsignee: '苏晴', lbMobile: '13800000011', where: ['上海市', '上海市', '静安区', '愚园路361弄8号601'] },
  { who: 'photographer', lbConsignee: '周牧', lbMobile: '13800000012', where: ['四川省', '成都市', '武侯区', '玉林西路26号3栋402'] },
  { who: 'student', lbConsignee: '何嘉豪', lbMobile: '13800000013', where: ['广东省', '广州市', '番禺区', '大学城外环东路232号学生公寓'] },
  { who: 'courier', lbConsignee: '马晓东', lbMobile: '13800000014', where: ['北京市', '北京市', '丰台区', '方庄芳古园一区9号楼1404'] },
  { who: 'teacher', lbConsignee: '方明', lbMobile: '13800000008', where: ['浙江省', '杭州市', '拱墅区', '湖墅南路88号2幢701'] },
  { who: 'guide', lbConsignee: '格桑', lbMobile: '13800000009', where: ['四川省', '成都市', '锦江区', '东大街下东大街段99号'] },
]

type Row = typeof productOrderMoves[number]

/** A step, so many hours after the order was placed. */
type Event = [hours: number, who: Row['who'], by: Row['by'], given?: Given]

/**
 * 0.02 hours are 72 seconds. buy recognises this step by againPayProduct and supplies payment type
 * and amount itself, so none are given here.
 */
const paid: Event[] = [[.02, 'buyer', againPayProduct]]
/**
 * Twelve minutes after the order. refundAsked branches off at paid instead, with its request after
 * six minutes, before anything is sent.
 */
const sent: Event[] = [...paid, [.2, 'market', 'time']]
const received: Event[] = [...sent, [46, 'buyer', affirmConsignee]]
const refund = { lbRefundReason: '颜色和想的不一样，想退掉' }
const parcel = { lbRefundKuaidiCompany: '骑行快递', lbRefundKuaidiOrder: '700000000088612' }
const toSendBack: Event[] = [...received, [60, 'buyer', applyForRefundProductNoDeliverGoods, refund], [61, 'market', 'agree']]
const sentBack: Event[] = [...toSendBack, [80, 'buyer', salesReturnRefund, parcel]]
const refundAsked: Event[] = [...paid, [.1, 'buyer', applyForRefundProductNoDeliverGoods, refund]]

/** How an order gets to a state, and when the rider's was placed: the oldest first, as the service has written about them. */
const roads: [state: number, product: string, daysAgo: number, road: Event[]][] = [
  [at.cancelled, '7022', 31, [...refundAsked, [.15, 'market', 'agree']]],
  [at.refunded, '7024', 22, [...sentBack, [130, 'market', 'agree']]],
  [at.returnRefused, '7001', 14, [...sentBack, [130, 'market', 'refuse']]],
  [at.sentBack, '7014', 9, sentBack],
  [at.toSendBack, '7021', 6, toSendBack],
  [at.refused, '7008', 3, [...refundAsked, [.15, 'market', 'refuse']]],
  [at.refundAsked, '7027', 2, refundAsked],
  [at.received, '7015', 4, received],
  [at.sent, '7012', 1.2, sent],
  [at.paid, '7009', .3, paid],
  [at.unpaid, '7018', .002, []],
]

/**
 * A null is a rating left out; photos says how many of the product's own pictures the review
 * shows.
 */
type Opinion = [text: string, stars: [goods: number | null, packing: number | null, delivery: number | null], photos?: number]

const opinions: Record<string, Opinion[]> = {
  7015: [
    ['戴了一个夏天，掌心还是厚的。食指点导航没问题。', [5, 5, 5], 2],
    ['L码刚好，手指长的可以大一号。', [5, 4, 5]],
    ['摔了一次，护壳磨花了，手没事。又买了一副。', [5, 5, 5], 1],
    ['颜色比照片还亮，路上很显眼。', [5, 5, 4]],
    ['透气，等红灯也不闷。', [4, 5, 5]],
    ['第二天就到了，周末正好用上。', [5, 5, 5]],
    ['做工不错，线头有两根，剪掉就好。', [4, 4, 5]],
    ['缝线有点硌小拇指，戴几天就软了。', [3, 4, 4]],
    ['尺码偏小，换了一次，客服挺耐心。', [3, 4, 3]],
    ['一周就开线了，还好给换了新的。', [1, 3, 2], 1],
    ['送男朋友的，他天天戴着上班。', [5, 5, 5]],
    ['跑外卖用，一个月没坏，行。', [4, null, null]],
    ['还没下雨试过，先收下。', [null, null, null]],
  ],
  7001: [
    ['内置镜片一推就下来，进隧道太方便了。', [5, 5, 5], 2],
    ['防雾是真的，冬天哈气也看得清。', [5, 5, 4]],
    ['包得严，跑高速有点重。', [4, 5, 5]],
    ['快递把盒子压扁了，盔没事。', [4, 2, 3]],
  ],
  7023: [['自己装的，十分钟。全盔刚好放得下。', [5, 5, 5], 1], ['锁有点紧，上点油就好。', [4, 5, 4]]],
  7012: [['暴雨骑了四十公里，里面是干的。', [5, 5, 5], 1], ['裤脚再长两厘米就完美了。', [4, 5, 5]]],
  7028: [['喷完安静了一大截。', [5, 4, 5]]],
}

/**
 * Taken from receivers, so that each reviewer has an address. The rider is left out and has only
 * the orders of roads here.
 */
const reviewers: Person[] = receivers.map(({ who }) => who).filter(who => who !== 'rider')

function buy(id: string, who: Person, productId: string, daysAgo: number, road: Event[]) {
  // daysAgo may be a fraction: 0.002 puts the unpaid order just under three minutes back. It has
  // to exceed the hours of the road's last event, or that would lie in the future.
  const placed = Date.now() - daysAgo * 24 * 3_600_000
  const variants = db.select().from(productSpecifications).where(eq(productSpecifications.productId, productId)).orderBy(productSpecifications.position).all()
  // The id decides payment, variant and pieces, so they don't change from run to run: 7600 has
  // payType 3 and two pieces, 7602 has payType 2 and one.
  const payType = Number(id) % 3 ? 3 : 2
  const wish = { productId, specificationId: turn(variants, Number(id)).id, pieces: 1 + Number(Number(id) % 5 === 0), payType }
  // The amount is worked out when the order is placed, and handed out because the payment step
  // below has to pass on the same one.
  const { lbPayMoney } = happenAt(new Date(placed), () => {
    const contents = contentsOf(people[who], wish)
    insert(productOrders, [{ ...contents, id }])
    return contents
  })
  // The events have to stand in order, since each step starts from the state that the one before
  // has left.
  for (const [hours, side, by, given] of road) {
    const isPayment = by === againPayProduct
    happenAt(new Date(placed + hours * 3_600_000), () =>
      stepProductOrder(id, side, by, isPayment ? { payType: String(payType) } : given, isPayment ? lbPayMoney : 0))
  }
}

export function seedMall() {
  seedProducts()
  // lbIfDefault 1 falls on index 1 alone, the rider's second address; a receiver put in front
  // would move it to another.
  insert(addresses, receivers.map(({ who, lbConsignee, lbMobile, where: [lbProvince, lbCity, lbDistrict, lbMinuteAddress] }, n) => ({
    id: String(7401 + n), lbUserId: people[who], lbConsignee, lbMobile, lbProvince, lbCity, lbDistrict, lbMinuteAddress, lbIfDefault: n === 1 ? 1 : 2,
  })))
  insert(productCollects, ['7001', '7016', '7026', '7028'].map((lbProductId, n) => ({ userId: people.rider, lbProductId, createTime: day(-1 - n, '21:10') })))

  // Reviewed orders count up from here across all products; the rider's have 7500 plus their
  // state.
  let n = 7600
  // Keys that are whole numbers come in rising order, however they are written: 7001 takes the
  // orders 7600 to 7603, 7012 the next two, and 7015 starts at 7606.
  for (const [productId, said] of Object.entries(opinions)) {
    const shots = productBy(productId).lbProductDetails.split(',')
    said.forEach(([lbCount, stars, photos = 0], nth) => {
      // Without the ?? a rating left out would be passed on as the text "null".
      const [goods, packing, delivery] = stars.map(star => String(star ?? ''))
      const given = { lbCount, lbBasicsCarCondition: goods, lbDriveExperience: packing, lbOwnerAttitude: delivery, lbEvaluateUrl: shots.slice(0, photos).join() }
      // n++ has run before n % 4 is read: order 7600 is placed 5 + 7601 % 4 + 0 = 6 days ago, 7601
      // then 13. Five days at least leave room for the 70 hours until the review, and the first
      // opinion of a product stays the newest.
      buy(String(n++), turn(reviewers, nth), productId, 5 + n % 4 + nth * 6, [...received, [70, 'buyer', orderProductEvaluate, given]])
    })
  }
  for (const [state, productId, daysAgo, road] of roads) buy(productOrderIn(state), 'rider', productId, daysAgo, road)
  // An update reaches only rows that exist, so this comes after all orders have been taken through
  // their steps.
  db.update(chatRoomMembers).set({ lastReadId: 99 }).where(eq(chatRoomMembers.chatUserUuid, chatUserId(people.rider))).run()
  // Merchant and clock leave them as they are until the buyer acts; only what isn't paid runs out.
  db.update(productOrders).set({ dueTime: null }).where(ne(productOrders.lbOrderDetailsType, at.unpaid)).run()
}
