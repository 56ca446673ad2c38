import { db } from '../database'
import {
  evaluationClass, likes, searchHistories, vehicleBrowses, vehicleCollects, vehicleEvaluations, vehicles, vehicleStories,
  vehicleStoryPhotos,
} from '../tables'
import { people, type Person } from './people'
import { day, insert, picture, pictures, turn } from './tools'
import { bikes, onOffer, rentable } from './vehicles'

const riders: Person[] = ['rider', 'nurse', 'photographer', 'student', 'courier', 'teacher', 'unsigned', 'guide', 'mechanic']

type Opinion = [text: string, ...stars: [vehicle: number, ride: number, owner: number]]

const good: Opinion[] = [
  ['车况跟照片一样，轮胎很新，跑了两百多公里一点毛病没有。', 5, 5, 5],
  ['老板提前把油加满，还借了我一副手套，太贴心了。', 5, 4, 5],
  ['声浪好听，转向灵活，山路玩得很开心。', 5, 5, 4],
  ['第一次租车，车主讲得特别细，连怎么停车都教了。', 4, 5, 5],
  ['取车还车都很快，五分钟办完。', 5, 4, 5],
  ['动力足，坐姿比想象中舒服，后座也说不颠。', 4, 5, 4],
  ['周末租了两天，够值。下次带朋友一起来。', 5, 5, 5],
  ['刹车调得很好，下坡心里有底。', 5, 4, 4],
  ['车洗得干干净净，链条也上了油。', 5, 4, 5],
  ['路上爆了胎，打电话四十分钟就有人来，服务没得说。', 4, 4, 5],
  ['比新车还顺，看得出来是真的爱车。', 5, 5, 5],
  ['拍照很出片，朋友圈都在问在哪里租的。', 4, 5, 5],
  ['长途八百公里，油耗比标的还低。', 5, 5, 4],
]
const medium: Opinion[] = [
  ['车不错，就是取车的地方有点难找，绕了两圈。', 4, 4, 3],
  ['离合有点重，堵车的时候手酸。', 3, 3, 4],
  ['油只给了半箱，说好满油走的。好在车主把油钱补了。', 4, 3, 3],
]
const poor: Opinion[] = [
  ['后视镜是松的，骑到一半自己拧紧的。', 2, 2, 3],
  ['约好九点取车，等到九点四十。', 3, 2, 1],
]

const photoWall = ['scene-1', 'scene-2', 'scene-3', 'scene-4', 'scene-5', 'scene-6', 'scene-7', 'scene-8', 'moto-sport-red-2', 'moto-sport-red-3',
  'moto-sport-red-4']

interface Ride {
  vehicle: string
  who: Person
  /** When it ended, and was evaluated */
  daysAgo: number
  opinion: Opinion
  photos?: string[]
}

const toFull = [...good, ...medium, ...poor].map((opinion, n): Ride => ({
  vehicle: bikes.full, who: turn(riders, n), daysAgo: 3 + n * 9, opinion, photos: n % 4 ? undefined : photoWall.slice(n % 5, n % 5 + 3),
}))
const opinions = [...good, ...good, ...medium, ...poor]
const toOthers = rentable.filter(({ id }, n) => n % 3 === 1 && id !== bikes.plain).flatMap(({ id, owner }, n) =>
  Array.from({ length: 1 + n % 4 }, (_, nth): Ride => ({
    vehicle: id, who: turn(riders.filter(who => who !== owner), n + nth), daysAgo: 7 + n * 3 + nth * 17, opinion: turn(opinions, n * 5 + nth * 7),
  })))

/** Rides of earlier days that somebody has evaluated. Each is an order, too. */
export const evaluatedRides = [...toFull, ...toOthers]

const stories: { vehicle: string; by: Person[]; pictures: string[]; text: string }[] = [
  {
    vehicle: bikes.full, by: ['merchantA', 'rider', 'courier'], pictures: ['scene-1', 'moto-sport-red-1', 'scene-6'],
    text: '它来店里的第一天下着小雨，我们推着它走完了最后一段路，因为舍不得让新轮胎沾水。后来它去过坝上，去过海边，'
      + '在妙峰山的弯道里送走过三个秋天。有人骑着它求婚，有人骑着它去面试，也有人只是想在周五的晚上绕着五环慢慢开一圈。'
      + '现在轮到你了，请替它看看下一个日出。',
  },
  {
    vehicle: '2003', by: ['owner'], pictures: ['scene-2', 'scene-7'],
    text: '跟我跑过一趟川藏，箱子上的贴纸是沿途的小朋友贴的。回来以后我没舍得撕。',
  },
  {
    vehicle: '2007', by: ['collector'], pictures: ['scene-3', 'moto-trike-green-2'],
    text: '边斗里坐过外婆、两只狗和一棵圣诞树。它不快，但是每个红灯都有人跟你打招呼。',
  },
  { vehicle: '2201', by: ['partner', 'teacher'], pictures: ['scene-5'], text: '清明前后骑它去龙井村，空气里全是炒茶的味道。' },
  { vehicle: '2301', by: ['guide'], pictures: ['scene-8', 'scene-1'], text: '折多山垭口，四千二百九十八米，它喘，我也喘。翻过去就是草原。' },
]

/** The order of a ride. */
export const rideId = (n: number) => String(3101 + n)

export function seedOpinions() {
  const evaluations = evaluatedRides.map(({ vehicle, who, daysAgo, opinion: [lbCount, ...stars], photos }, n) => ({
    id: String(4001 + n), orderId: rideId(n), lbVehicleId: vehicle,
    lbUserId: people[who], lbCount, lbEvaluateUrl: photos && pictures(...photos), lbEvaluateTime: day(-daysAgo, '19:42'),
    lbBasicsCarCondition: stars[0], lbDriveExperience: stars[1], lbOwnerAttitude: stars[2], type: evaluationClass(...stars),
  }))
  insert(vehicleEvaluations, evaluations)
  insert(likes, evaluations.flatMap(({ id: recordId, lbUserId: beuserid }, n) =>
    riders.slice(0, (n * 5) % 8).map(who => ({ kind: 'evaluation', recordId, userid: people[who], beuserid }))))

  insert(vehicleStories, [
    ...stories.flatMap(({ vehicle, by, text, pictures: shown }, n) => by.map((who, version) => ({
      vehicleid: vehicle, storydetails: text, picture: pictures(...shown), userid: people[who], audit: 2,
      createTime: day(-90 - n * 8 + version * 20, '21:30'),
    }))),
    {
      vehicleid: '2010', storydetails: '出一顶九成新的全盔，有意私聊。', picture: picture('gear-helmet'), userid: people.student, audit: 3,
      createTime: day(-1),
    },
  ])
  insert(vehicleStoryPhotos, [
    ...photoWall.map((photo, n) => ({ vehicleid: bikes.full, photo: picture(photo), userid: people[turn(riders, n)], createTime: day(-40 + n) })),
    ...['scene-7', 'scene-2'].map(photo => ({ vehicleid: '2003', photo: picture(photo), userid: people.owner, createTime: day(-30) })),
  ])

  insert(vehicleCollects, [
    ...[bikes.full, '2004', '2007', '2009', '2015', '2018', '2023', '2103', bikes.usedForSale, bikes.usedForBoth, '2028'].map((vehicleId, n) =>
      ({ userId: people.rider, vehicleId, createTime: day(-2 - n * 3) })),
    ...['2001', '2301', '2201'].map(vehicleId => ({ userId: people.owner, vehicleId, createTime: day(-12) })),
  ])

  // Popular are the full one and whatever has a low place in this order; the oldest looks no longer count.
  const typeOf = new Map(db.select({ id: vehicles.id, type: vehicles.lbVehicleType }).from(vehicles).all().map(({ id, type }) => [id, type]))
  insert(vehicleBrowses, onOffer.flatMap((vehicleId, n) =>
    Array.from({ length: vehicleId === bikes.full ? 24 : (n * 7) % 15 }, (_, nth) => ({
      userId: people[turn(riders, n + nth)], vehicleId, vehicleTypeId: typeOf.get(vehicleId), createTime: day(-1 - (nth * 3) % 45, '22:05'),
    }))))

  insert(searchHistories, ['旅行车', '鹿野 X500', '朝阳区', '踏板'].map((content, n) =>
    ({ userid: people.rider, content, createTime: day(-1 - n) })))
}
