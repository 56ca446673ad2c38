/*
 * Builds circles of three kinds and their members. seedCircles joins the lists of interests,
 * regions and models into one, numbering the kinds 1 to 3, then inserts a circle for each club and
 * after that its members: the owner, whoever posts there and some readers. It reads owners, brands
 * and vehicles back from the database, so these have to be there before.
 */
import { like } from 'drizzle-orm'
import { nameOf } from '../../src/shared/people/person'
import { db } from '../database'
import { circleMembers, circles, users, vehicleBrands, vehicles } from '../tables'
import { people, type Person } from './people'
import { postsIn } from './posts'
import { day, insert, picture, turn } from './tools'

/** Circles that tests look for. */
export const clubs = {
  /** Has everything: pinned and boutique articles, topics, videos, a post of the platform; the owner owns it, the rider is a member */
  full: '5001',
  /** Without an owner */
  recruiting: '5006',
  /** Of each kind one that the rider has not joined */
  interest: '5002',
  region: '5103',
  model: '5203',
  /** The rider's own, of a motorcycle */
  own: '5201',
  /** Nobody has posted there */
  quiet: '5107',
}

interface Club {
  id: string
  /** An interest, a city or a model of the market */
  name: string
  /**
   * Without one, userid, circlemain and releasewechat stay unset, and the members start with those
   * who post.
   */
  owner?: Person
  about: string
  /** What the interest is, or the name that a region circle has besides its city */
  more?: string
  cover: string
}

const interests: Club[] = [
  { id: clubs.full, name: '周末山路', owner: 'owner', cover: 'scene-1', more: '天亮出发，午饭前回家，只跑弯道。', about: '每周六早上六点半，妙峰山脚下集合。新手走前面，老手压后，不超车，不赶路。路书和集合时间都在置顶里。' },
  { id: clubs.interest, name: '女骑士联盟', owner: 'nurse', cover: 'scene-4', more: '女生骑车的一切：装备、身高、勇气。', about: '这里不问“女生骑得动吗”。欢迎分享第一次上路、第一次摔车和第一次一个人跑长途。' },
  { id: '5003', name: '咖啡骑士', owner: 'photographer', cover: 'scene-3', more: '复古车和手冲咖啡。', about: '每个月找一家能停摩托的咖啡馆，坐一个下午。' },
  { id: '5004', name: '老车修复所', owner: 'collector', cover: 'moto-retro-green-4', more: '让停了二十年的车重新着车。', about: '化油器、点火、电镀、老配件。晒过程，不晒钱包。' },
  { id: '5005', name: '新手答疑', owner: 'mechanic', cover: 'gear-helmet', more: '没有笨问题。', about: '离合怎么放、链条多久上油、头盔买多大，都可以问。老骑手请多一点耐心。' },
  { id: clubs.recruiting, name: '赛道日', cover: 'moto-sport-red-3', more: '把速度留在赛道上。', about: '赛道开放日信息、轮胎和悬挂设定、圈速交流。' },
  { id: '5007', name: '250小排量', owner: 'student', cover: 'moto-sport-yellow-2', more: '油门拧到底，也不会吃罚单。', about: '小车的快乐，大车懂不了。' },
  { id: '5008', name: 'ADV爱好者', owner: 'guide', cover: 'scene-6', more: '路断了，才刚刚开始。', about: '拉力、穿越、非铺装。发路线请写清楚难度和补给点。' },
  { id: '5009', name: '露营骑士', owner: 'teacher', cover: 'scene-2', more: '一台车，一顶帐篷。', about: '装备清单、营地推荐，离开时不留下任何东西。' },
  { id: '5010', name: '长途摩旅', cover: 'moto-touring-blue-1', more: '一天五百公里以上。', about: '路线、签证、边箱怎么装、屁股怎么办。' },
]

const regions: Club[] = [
  { id: '5101', name: '北京', owner: 'merchantA', more: '京城摩友', cover: 'moto-street-black-2', about: '北京骑友的大本营：限行、年检、周边路线，有问必答。' },
  { id: '5102', name: '上海', owner: 'merchantB', more: '浦江骑士会', cover: 'scene-5', about: '滨江夜骑，每周四晚上八点半。' },
  { id: clubs.region, name: '杭州', owner: 'partner', more: '西湖边的摩友', cover: 'moto-retro-white-3', about: '龙井路、梅灵路、杨梅岭，最好的弯都在茶园里。' },
  { id: '5104', name: '成都', owner: 'guide', more: '川西出发站', cover: 'moto-adventure-orange-1', about: '去川西的人都从这里出发。路况每天更新。' },
  { id: '5105', name: '广州', owner: 'student', more: '羊城摩友', cover: 'moto-scooter-white-2', about: '从化、增城、南沙，周末去哪里这里说。' },
  { id: '5106', name: '厦门', more: '环岛路骑士', cover: 'scene-7', about: '环岛路看日出。' },
  { id: clubs.quiet, name: '长沙', more: '星城摩友', cover: 'moto-street-orange-1', about: '岳麓山下集合。' },
  { id: '5108', name: '重庆', owner: 'phoneless', more: '山城爬坡队', cover: 'moto-dirt-yellow-1', about: '导航说直行，其实是爬楼。' },
]

const models: Club[] = [
  { id: clubs.own, name: 'S400', owner: 'rider', cover: 'moto-street-black-4', about: 'S400 车主自己的地方：保养周期、改装件、通病和解决办法。' },
  { id: '5202', name: 'R600', owner: 'merchantA', cover: 'moto-sport-red-1', about: '四缸的声音，懂的都懂。' },
  { id: clubs.model, name: 'X500', owner: 'guide', cover: 'moto-adventure-orange-2', about: '装箱、护杠、轮胎，怎么把它武装到能走川藏。' },
  { id: '5204', name: 'X300', cover: 'moto-adventure-green-1', about: '入门 ADV，够用就好。' },
  { id: '5205', name: 'T1250', cover: 'moto-touring-white-1', about: '双人双箱，走到哪儿算哪儿。' },
  { id: '5206', name: 'K400', owner: 'collector', cover: 'moto-retro-green-1', about: '新车，老样子。' },
  { id: '5207', name: 'M300', owner: 'nurse', cover: 'moto-scooter-white-1', about: '上班不堵车的秘密。' },
]

export function seedCircles() {
  // By id, since people gives only ids, while circlemain needs the name that nameOf makes of the
  // whole record.
  const profiles = new Map(db.select().from(users).all().map(user => [user.id, user]))
  /** The market has motorcycles of each model. */
  const kindOf = (model: string) => db.select().from(vehicles).where(like(vehicles.lbVehicleName, `% ${model} %`)).get()!
  // Vehicles hold their brand by name, circles by id; this leads from one to the other.
  const brands = new Map(db.select().from(vehicleBrands).all().map(({ id, lbName }) => [lbName, id]))

  // n starts again at 0 in each list, so circles of different kinds share the numbers that dates
  // and readers are made from.
  const all = [interests, regions, models].flatMap((clubs, kind) => clubs.map((club, n) => ({ ...club, circletype: kind + 1, n })))
  // The latest date is day -200, for the tenth interest: -300 + 9 * 11 + 1. Memberships begin at
  // day -150, so nobody joins before the circle exists.
  insert(circles, all.map(({ id, circletype, name, owner, about, more, cover, n }) => {
    const person = owner && profiles.get(people[owner])
    // Only circletype 3 needs a vehicle. One with the model's name between two spaces is enough,
    // as just its brand and type are used.
    const vehicle = circletype === 3 ? kindOf(name) : undefined
    // Spreading false or undefined adds nothing, so each circle gets only the fields of its kind.
    // The name of an interest is its circlename, but that of a region is its areaid: 杭州 goes
    // there, and 西湖边的摩友 becomes the circlename.
    return {
      id, circletype, coverpicture: picture(cover), circlecontent: about, audit: 2, createTime: day(-300 + n * 11 + circletype, '20:00'),
      userid: person?.id, circlemain: person && nameOf(person), releasewechat: person && `moto_${person.id.slice(-4)}`,
      ...circletype === 1 && { circlename: name, circleinterest: more, robottype: '1' },
      ...circletype === 2 && { circlename: more, areaid: name, robottype: '1' },
      ...vehicle && { vehiclename: name, brandid: brands.get(vehicle.lbVehicleBrand!), modelsid: vehicle.lbVehicleType },
    }
  }))

  // Whoever has posted is a member, and so are some who only read.
  const readers: Person[] = ['courier', 'student', 'unsigned', 'teacher', 'photographer', 'paperless', 'phoneless', 'mechanic', 'collector', 'unverified']
  insert(circleMembers, all.flatMap(({ id, owner, n }) => {
    // None to seven readers: n = 0 gives 3, n = 1 gives 8 % 8 = 0. The rider isn't among them and
    // so joins only by owning a circle or posting there, which clubs.interest, region and model
    // rely on.
    const quiet = Array.from({ length: (n * 5 + 3) % 8 }, (_, nth) => turn(readers, n * 3 + nth))
    // The set keeps somebody who owns, posts and reads from becoming a member twice. The owner
    // goes in first and so has the earliest joining date.
    const joined = new Set([...owner ? [owner] : [], ...postsIn(id).map(({ by }) => by), ...quiet])
    // With n = 1, the third member joins on day -150 + 2 + 2 = -146 and has a seenTime of day -5.
    return [...joined].map((who, nth) => ({ circleid: id, userid: people[who], createTime: day(-150 + n * 2 + nth, '21:00'), seenTime: day(-3 - nth % 5, '21:00') }))
  }))
}
