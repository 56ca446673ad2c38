import { chatUserId } from '../../src/shared/chat/chatFrames'
import { newDate } from '../../src/shared/newDate'
import { signUpBill, type RideInsurance } from '../../src/shared/rides/signUpBill'
import { db } from '../database'
import { insure } from '../insuranceNotices'
import { cityNamedIn } from '../places'
import { insurancePrices } from '../rides'
import { coming, settleSignUp, signUpStatus as at } from '../rides/signUps'
import { byId, wire } from '../rows'
import { chatRoomMembers, chatRooms, rides, signUps, users, withdrawals, type Ride } from '../tables'
import { happenAt, hour, stamp } from '../time'
import { withdraw } from '../withdrawals'
import { people, type Person } from './people'
import { day, insert, picture, pictures } from './tools'

/** Rides that tests look for. */
export const trips = {
  /** A touring group with everything, and with the seeded group room: the rider, the owner and a third have paid */
  full: '6001',
  /** Those that the rider can still join: a touring group, and a casual ride that costs nothing */
  open: '6002',
  casual: '6003',
  /** Nobody else can come */
  taken: '6004',
  /** The rider is on the way, the owner has organised it */
  underWay: '6005',
  /** Over, with reviews; the rider was there */
  over: '6006',
  calledOff: '6007',
  /** The rider's own */
  own: '6008',
}

type Rider = [who: Person, status?: number, copies?: Partial<Record<RideInsurance, number>>]

interface Trip {
  id: string
  by: Person
  theme: string
  place: string
  /** Days from today, and how many it takes */
  from: number
  at: string
  days: number
  /** Of a touring group: all that it costs, and what of that is paid here */
  fees?: [total: number, registration: number, purpose: string]
  most?: number
  /** Days for which everybody must be insured */
  insured?: number
  about: string
  cover: string
  shown?: string[]
  riders?: Rider[]
  calledOff?: true
  room?: string
}

const untilSaturday = (6 - new Date().getDay() + 7) % 7 || 7

const all: Trip[] = [
  {
    id: trips.full, by: 'merchantA', theme: '周末骑行：妙峰山四十二弯', place: '北京市门头沟区担礼隧道南口停车场', room: '603',
    from: untilSaturday < 2 ? untilSaturday + 7 : untilSaturday, at: '07:00', days: 0.375, fees: [200, 68, '含早餐、领队、救援车和跟拍照片，午饭各付各的。'], most: 20, insured: 1,
    about: '新手走前面，老手压后，不超车，不赶路。上山四十二个弯，山顶吃饭，下午三点前解散。', cover: 'scene-1', shown: ['moto-street-black-1', 'scene-8', 'scene-3'],
    riders: [['rider'], ['owner', at.paid, { lbRidingAccident: 2 }], ['courier'], ['unsigned', at.refunded], ['student', at.unpaid]],
  },
  {
    id: trips.open, by: 'owner', theme: '坝上草原三日', place: '北京市昌平区北七家加油站', from: 12, at: '08:00', days: 2.375,
    fees: [1280, 320, '含两晚住宿、两顿晚饭和救援车，油费自理。'], most: 12,
    about: '第一天走滦赤路到丰宁，第二天绕草原天路，第三天原路返回。每天三百公里上下，晚上有篝火。', cover: 'scene-6', shown: ['scene-8', 'moto-adventure-orange-3'],
    riders: [['collector', at.paid, { lbRidingAccident: 1, lbDaoQiang: 1 }], ['courier', at.forfeited]],
  },
  {
    id: trips.casual, by: 'courier', theme: '收工夜骑，环城一圈', place: '北京市朝阳区工人体育场北门', from: 2, at: '21:30', days: 1,
    about: '跑完单，吹吹风。不赶路，红灯都停，最后一站吃卤煮。', cover: 'scene-5', riders: [['collector'], ['owner']],
  },
  {
    id: trips.taken, by: 'collector', theme: '老车主题日：去看一座旧厂房', place: '北京市石景山区首钢园东门', from: 6, at: '09:00', days: 0.25, fees: [50, 20, '含门票和咖啡一杯。'],
    most: 2, about: '只收二十年以上的车。路上要是熄火了，大家一起推。', cover: 'moto-retro-green-4', riders: [['photographer'], ['mechanic']],
  },
  {
    id: trips.underWay, by: 'owner', theme: '滨海公路：北京到秦皇岛', place: '北京市通州区运河文化广场', from: -1, at: '06:30', days: 3, fees: [880, 200, '含两晚海边民宿。'], most: 8, insured: 3,
    about: '走国道，不上高速。第二天早上五点看日出，睡过头不等。', cover: 'scene-4', shown: ['scene-5'], riders: [['rider', at.paid], ['merchantA', at.checkedIn], ['nurse', at.forfeited]],
  },
  {
    id: trips.over, by: 'owner', theme: '白河峡谷一日', place: '北京市怀柔区青龙峡路口', from: -16, at: '07:30', days: 0.375, fees: [160, 60, '含午饭和领队。'], most: 10, insured: 1,
    about: '百里画廊走一遍，看够了再回家。', cover: 'scene-8', shown: ['scene-3', 'scene-5'],
    riders: [['rider', at.checkedIn], ['courier', at.checkedIn], ['nurse', at.checkedIn], ['collector', at.paid], ['unsigned', at.refunded], ['student', at.forfeited]],
  },
  {
    id: trips.calledOff, by: 'merchantA', theme: '雨中妙峰山', place: '北京市门头沟区妙峰山镇政府', from: -4, at: '08:00', days: 0.375, fees: [120, 50, '含早餐。'], calledOff: true,
    about: '小雨照常，大雨改期。', cover: 'scene-5', riders: [['rider', at.refunded], ['courier', at.refunded]],
  },
  {
    id: trips.own, by: 'rider', theme: '晚饭后，去官厅水库看星星', place: '北京市延庆区康庄加油站', from: 4, at: '19:00', days: 1, most: 6,
    about: '带一件厚衣服，带一壶热水。到了先关灯，十分钟以后才看得见银河。', cover: 'scene-2', riders: [['courier'], ['teacher', at.paid, { lbRidingAccident: 1 }]],
  },
  {
    id: '6009', by: 'teacher', theme: '龙井到桐庐，沿江而行', place: '浙江省杭州市西湖区龙井路停车场', from: 8, at: '08:30', days: 1.25, fees: [460, 150, '含一晚住宿和一顿农家菜。'], most: 15, insured: 2,
    about: '富春江边的路，左手江水右手茶园。', cover: 'moto-retro-white-3', shown: ['scene-3'], riders: [['merchantB'], ['nurse']],
  },
  {
    id: '6010', by: 'guide', theme: '川西小环线六日', place: '四川省成都市双流区双楠加油站', from: 20, at: '07:00', days: 5.5, fees: [3600, 800, '含五晚住宿、领队、后援车和备件。'], most: 10, insured: 6,
    about: '折多山、塔公、丹巴、四姑娘山。每天不超过两百五十公里，留时间适应海拔。', cover: 'scene-8', shown: ['scene-6', 'moto-adventure-green-1'], riders: [['photographer'], ['merchantC']],
  },
  {
    id: '6011', by: 'merchantB', theme: '滨江夜骑第八十次', place: '上海市徐汇区龙腾大道停车场', from: 3, at: '20:30', days: 1, about: '十公里，两个咖啡馆，一群熟人。新来的站中间。', cover: 'scene-5',
    riders: [['nurse'], ['phoneless']],
  },
  {
    id: '6012', by: 'student', theme: '从化流溪河，小排量友好', place: '广东省广州市从化区街口站', from: 9, at: '08:00', days: 1, about: '两百五以下的车走前面，大车在后面慢慢跟。', cover: 'moto-sport-yellow-2',
    riders: [['mechanic']],
  },
  {
    id: '6013', by: 'teacher', theme: '溪边露营，教你绑帐篷', place: '浙江省杭州市临安区太湖源停车场', from: -30, at: '10:00', days: 2, about: '离开时不留下任何东西。', cover: 'scene-2', riders: [['partner', at.checkedIn]],
  },
  {
    id: '6014', by: 'merchantA', theme: '开春第一骑', place: '北京市昌平区回龙观西大街加油站', from: -45, at: '08:00', days: 0.375, fees: [80, 30, '含早餐。'],
    about: '检查胎压，擦掉灰尘，今年也平安。', cover: 'moto-street-black-2', shown: ['scene-3'], riders: [['rider', at.checkedIn], ['owner', at.checkedIn], ['courier', at.checkedIn]],
  },
]

function rideOf({ id, by, theme, place, from, at: time, days, fees, most, insured, about, cover, shown = [], calledOff, room }: Trip) {
  const organiser = byId(users, people[by])!
  const setoutTime = day(from, time)
  const overTime = stamp(new Date(newDate(setoutTime).getTime() + days * 24 * hour))
  return {
    id, suerId: organiser.id, chatRoomId: room ?? `9${id}`, createTime: day(Math.min(from, 0) - 6 - Number(id) % 7, '12:20'),
    lbReleaseUserName: organiser.lbName!, lbReleaseMobile: organiser.lbMobile!, lbReleaseWx: `moto_${organiser.id.slice(-4)}`,
    lbReleaseTheme: theme, setoutTime, overTime, calledOff, collectionPlace: place, city: cityNamedIn(place)!, numberCount: most,
    vehicleRequirements: days > 2 ? '两百五以上，轮胎花纹不浅于两毫米，出发前换好机油。' : '手续齐全，灯光和刹车正常。',
    lbCarDamageInsuranceExpire: insured ? 1 : 2, insuranceDuration: insured,
    necessaryEquipment: '头盔(必须佩戴)', optionalEquipment: days > 2 ? '骑行服、骑行手套、骑行靴、雨衣' : '',
    activityContent: about, coverPhoto: picture(cover), beautifulScenery: pictures(...shown),
    ...fees ? {
      lbCyclingActivitiesType: 2, endTime: overTime, totalFee: fees[0], registrationFee: fees[1], balanceFee: fees[0] - fees[1], serviceCharge: 5, feePurpose: fees[2],
    } : { setoutDuration: days },
  }
}

/** A rider's place, with the money that has moved for it. */
function signUp(ride: Ride, [who, status = at.paid, copies = {}]: Rider, n: number) {
  const { lbName, lbIdCard, lbMobile } = byId(users, people[who])!
  const { days, copies: bought, premium, fee, serviceCharge, total } = signUpBill(wire(rides, ride), insurancePrices, copies)
  const isHeld = fee > 0 && ride.overTime > stamp()
  happenAt(new Date(newDate(ride.createTime).getTime() + (n * 7 + 3) * hour), () => {
    const place = db.insert(signUps).values({
      id: `${ride.id}${n}`, activityId: ride.id, organiserId: ride.suerId, userId: people[who], status,
      lbName, lbCard: lbIdCard, lbMobile: lbMobile ?? '13800000091', lbEmergencyContact: '家人', lbEmergencyContactMobile: '13800000092', lbLicensePlateNumber: `京A·${people[who].slice(-4)}M`,
      ...Object.fromEntries(Object.entries(bought).map(([name, number]) => [`${name}Number`, number])), insuredDays: days,
      premium, lbServiceCharge: serviceCharge, lbRegistrationFee: fee, feeHeld: isHeld && (status === at.forfeited || coming.includes(status)), lbPayType: n % 2 ? 2 : 3,
    }).returning().get()
    if (status === at.unpaid) return
    settleSignUp({ ...place, status: at.paid, feeHeld: fee > 0 }, total)
    settleSignUp(place)
    if (bought.lbRidingAccident && coming.includes(status) && ride.overTime > stamp(new Date())) insure(2, place.id)
  })
}

export function seedRides() {
  insert(rides, all.map(rideOf))
  for (const { id, by, room, riders = [] } of all) {
    const ride = byId(rides, id)!
    riders.forEach((rider, n) => signUp(ride, rider, n))
    if (room) continue
    insert(chatRooms, [{ id: ride.chatRoomId, chatRoomName: ride.lbReleaseTheme, chatRoomImg: ride.coverPhoto }])
    const members = [by, ...riders.filter(([, status = at.paid]) => coming.includes(status)).map(([who]) => who)]
    insert(chatRoomMembers, members.map(who => ({ chatRoomId: ride.chatRoomId, chatUserUuid: chatUserId(people[who]) })))
  }
  happenAt(newDate(day(-10)), () => withdraw({ wallet: people.owner, earning: 'organiser' }, '100', 'wxpay'))
  db.update(withdrawals).set({ auditstate: 2, updateTime: day(-10, '10:30') }).run()
}
