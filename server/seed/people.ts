import { fixedServices } from '../../src/shared/merchants/fixedServices'
import { isIdCard } from '../../src/shared/people/accountRules'
import { newMerchantNumber } from '../merchants/staff'
import { merchantEmployees, merchants, merchantSections, merchantServices, users } from '../tables'
import { day, insert, picture } from './tools'

/** Everybody's id. All can sign in with their phone number and the password below. */
export const people = {
  /** 13800000001: rents a lot, has everything that an order asks for */
  rider: '1001',
  /** 13800000002: rents out ten motorcycles of his own in 北京 */
  owner: '1002',

  /** Merchants of the grades A (北京), B (上海) and C (成都), who is an area partner, too, and the one of 杭州 */
  merchantA: '1003',
  merchantB: '1004',
  merchantC: '1005',
  partner: '1397250198346711041',

  /** Private owners in 北京, 杭州, 成都 and 广州 */
  collector: '1007',
  teacher: '1008',
  guide: '1009',
  mechanic: '1010',

  /** Riders in 上海, 成都, 广州 and 北京 */
  nurse: '1011',
  photographer: '1402118835270418433',
  student: '1013',
  courier: '1014',

  /** Riders who still lack something: the real name, a phone number, the papers, the signature */
  unverified: '1015',
  phoneless: '1016',
  paperless: '1017',
  unsigned: '1018',
  /** May post nothing for another month */
  banned: '1019',

  /** Work for the operator: `adminUserIds`, and of `superAdminUserIds`, too */
  staff: '1020',
  chief: '1021',
  /** Answers for the mall: `config.mallService` */
  mall: '1022',

  /** Runs the branch of merchantA, and works there */
  principal: '1023',
  clerk: '1024',
}

export type Person = keyof typeof people

export const password = 'motuo123'
/** Of the password above. Worked out beforehand, because that takes as long as all the rest of the seed. */
export const passwordHash = 'bW90dW8xMjM.2JkjTfcR4Hk6--qnNfLDwxVdgot4Tlm9aVso7pYkZTk'

const names = Object.keys(people) as Person[]
const avatar = (who: Person) => picture(`avatar-${names.indexOf(who) + 1}`)

/** Right in form, but nobody's: those of a birthday are counted from 001. */
const idCard = (year: number) => [...'0123456789X'].map(last => `110101${year}0101000${last}`).find(isIdCard)

/** What the platform knows of somebody who has given it everything. */
function verified(who: Person, lbName: string, sex: '男' | '女', lbProvince: string, lbCity = lbProvince) {
  const n = names.indexOf(who) + 1
  return {
    id: people[who],
    lbMobile: `138000000${String(n).padStart(2, '0')}`,
    lbName,
    lbSex: sex === '男' ? 2 : 3,
    lbProvince,
    lbCity,
    lbHeadUrl: avatar(who),
    lbAuthStatus: 2,
    lbIdCard: idCard(1975 + n),
    lbIdCardUrl: picture('paper-idcard'),
    lbDrivingLicenceImg: picture('paper-licence'),
    lbSignaTure: picture('paper-licence'),
    lbStature: 162 + n,
    lbDriveExperience: String(n % 3),
    lbLssueDate: day(-900 - 97 * n, '00:00'),
    createTime: day(-400 - n, '20:15'),
  } satisfies typeof users.$inferInsert
}

const wechat = (who: Person, lbWechatNickname: string) =>
  ({ lbWechatNickname, lbWechatUrl: avatar(who), lbAppOpenid: `wx-${people[who]}`, lbUnionid: `union-${people[who]}` })

const alipay = (who: Person, lbAlipayNickname: string) =>
  ({ lbAlipayNickname, lbAlipayUrl: avatar(who), lbAlipayId: `2088${people[who]}` })

const everybody: (typeof users.$inferInsert)[] = [
  {
    ...verified('rider', '林远', '男', '北京市'), ...wechat('rider', '远方有风'), lbNickname: '林远',
    lbAutograph: '周末不在家，在路上', lbNowModels: '铁雀 S400', lbNowDrivingModel: 'E', lbMaxDisplacement: 650,
    lbEmergencyContactName: '林芳', lbEmergencyContactPhone: '13800000090', lbBackgroundImage: picture('scene-1'),
    lbIfSesameAuthentication: 2, lbSesameCredit: 736, invoiceState: 1,
  },
  {
    ...verified('owner', '陈家树', '男', '北京市'), ...wechat('owner', '老陈的车库'), ...alipay('owner', '陈家树'),
    lbNickname: '老陈', lbAutograph: '每一台都自己骑过，自己保养', lbMaxDisplacement: 1250, lbBackgroundImage: picture('scene-4'),
  },

  { ...verified('merchantA', '赵北川', '男', '北京市'), ...wechat('merchantA', '北川机车'), lbIfMerchant: 2, lbMerchantGrade: 1 },
  { ...verified('merchantB', '顾思齐', '女', '上海市'), ...alipay('merchantB', '浦江骑行'), lbIfMerchant: 2, lbMerchantGrade: 2 },
  { ...verified('merchantC', '罗川', '男', '四川省', '成都市'), lbNickname: '锦里摩旅', lbIfMerchant: 3, lbMerchantGrade: 3 },
  { ...verified('partner', '沈一舟', '男', '浙江省', '杭州市'), ...wechat('partner', '西湖边的沈师傅'), lbIfMerchant: 3, lbMerchantGrade: 1 },

  { ...verified('collector', '许文澜', '女', '北京市'), ...wechat('collector', '旧时光车房'), lbAutograph: '只收有故事的车' },
  { ...verified('teacher', '方明', '男', '浙江省', '杭州市'), lbNickname: '方老师' },
  { ...verified('guide', '格桑', '男', '四川省', '成都市'), ...wechat('guide', '川西向导格桑'), lbMaxDisplacement: 900 },
  { ...verified('mechanic', '梁佩珊', '女', '广东省', '广州市'), ...alipay('mechanic', '珊姐修车'), lbNickname: '珊姐' },

  { ...verified('nurse', '苏晴', '女', '上海市'), ...alipay('nurse', '晴天骑士'), lbNickname: '苏晴' },
  // Signed in with WeChat once and emptied the name there.
  { ...verified('photographer', '周牧', '男', '四川省', '成都市'), ...wechat('photographer', ''), lbNickname: '牧野' },
  { ...verified('student', '何嘉豪', '男', '广东省', '广州市'), lbNickname: '豪仔' },
  { ...verified('courier', '马晓东', '男', '北京市'), ...wechat('courier', '东哥跑单中'), lbNickname: '晓东' },

  {
    ...verified('unverified', '何小满', '女', '北京市'), ...wechat('unverified', '小满'),
    lbAuthStatus: 0, lbName: null, lbIdCard: null, lbIdCardUrl: null, lbDrivingLicenceImg: null, lbSignaTure: null,
  },
  { ...verified('phoneless', '秦越', '男', '上海市'), ...wechat('phoneless', '越野兔'), lbMobile: null },
  { ...verified('paperless', '唐宁', '女', '浙江省', '杭州市'), lbNickname: '唐宁', lbIdCardUrl: null, lbDrivingLicenceImg: '' },
  { ...verified('unsigned', '邵峰', '男', '北京市'), ...wechat('unsigned', '峰回路转'), lbSignaTure: null },
  { ...verified('banned', '钱多', '男', '广东省', '广州市'), lbNickname: '多多车行', bannedDuration: day(30, '00:00') },
  { ...verified('staff', '叶知秋', '女', '北京市'), lbNickname: '客服小叶' },
  { ...verified('chief', '江望舒', '男', '北京市'), lbNickname: '运营江哥' },
  { ...verified('mall', '白露', '女', '北京市'), lbNickname: '商城客服' },
  { ...verified('principal', '丁海', '男', '北京市'), lbNickname: '通州老丁', lbAutograph: '通州店，天天开门' },
  { ...verified('clerk', '夏禾', '女', '北京市'), ...wechat('clerk', '小禾在店里') },
]

const stores = [
  {
    id: '501', owner: people.merchantA, merchantName: '北川机车俱乐部', ownerName: '赵北川', grade: 1, type: 2,
    services: [['夜间取还车', '晚上十点前打个电话，店里留灯等您。', 1], ['机场接送', '提前一天预约，送车到航站楼停车场。', 2]],
    title: '昌平的一间车库', introduction: [
      [2, '从一间车库开始'],
      [1, '2014 年，我们在昌平租下第一间车库，三台车，两个人。今天店里有二十多台车，从通勤踏板到大排量旅行车，每台车出租前都按四十二项清单检查。'],
      [3, picture('scene-4')],
      [2, '周末一起出发'],
      [1, '每周六早上七点，妙峰山脚下集合。新手走前面，老手压后，骑完一起吃早饭。'],
      [3, picture('scene-2')],
    ],
  },
  {
    id: '502', owner: people.merchantB, merchantName: '浦江骑行', ownerName: '顾思齐', grade: 2, type: 1,
    services: [['滨江陪骑', '第一次骑大排量？店长陪您走一圈。', 1]],
    title: '滨江十公里', introduction: [[1, '滨江十公里，早晚各一圈。我们只租自己也愿意骑的车。'], [3, picture('scene-3')]],
  },
  {
    id: '503', owner: people.merchantC, merchantName: '锦里摩旅', ownerName: '罗川', grade: 3, type: 1,
    title: '去川西', introduction: [[1, '成都出发，去川西。租车送路书。']],
  },
  {
    id: '504', owner: people.partner, merchantName: '西湖骑士驿站', ownerName: '沈一舟', grade: 1, type: 1,
    services: [],
    title: '环湖，也环山', introduction: [[2, '环湖，也环山'], [1, '龙井路、梅灵路、杨梅岭，最好的弯都在茶园里。'], [3, picture('scene-5')]],
  },
] satisfies {
  id: string
  /** Its own, offered (1) or not (2), beside the platform's. Without a list it has never set any. */
  services?: [name: string, text: string, delFlag: number][]
  introduction: [type: number, content: string][]
  [key: string]: unknown
}[]

/** The branch of merchantA */
export const branchId = '511'

export function seedPeople() {
  insert(users, everybody.map(one => ({ ...one, passwordHash })))
  for (const { id: merchantId, owner, grade, type, services, title, introduction, merchantName, ownerName } of stores) {
    insert(merchants, [{
      id: merchantId, userId: owner, merchantName, ownerName, merchantGrade: grade, merchantType: type, introductionTitle: title,
      merchantNumber: newMerchantNumber(), shopPhoto: picture('scene-4'), businessLicense: picture('paper-policy'), createTime: day(-390, '10:00'),
    }])
    if (services) {
      const own = services.map(([serviceName, serviceIntroduce, delFlag]) => ({ serviceName, serviceIntroduce, serviceType: 2, delFlag }))
      insert(merchantServices, [...fixedServices, ...own].map(service => ({ merchantId, ...service })))
    }
    insert(merchantSections, introduction.map(([sectionType, sectionContent], position) =>
      ({ merchantId, position, sectionType, sectionContent })))
    insert(merchantEmployees, [{ merchantId, userId: owner, employeeType: 1 }])
  }
  insert(merchants, [{
    id: branchId, merchantId: '501', userId: people.principal, merchantName: '北川机车俱乐部-通州店', ownerName: '丁海', merchantGrade: 1, merchantType: 2,
    shopPhoto: picture('scene-4'), createTime: day(-120, '10:00'),
  }])
  insert(merchantEmployees, [
    { merchantId: branchId, userId: people.principal, employeeType: 1 },
    { merchantId: branchId, userId: people.clerk },
  ])
}
