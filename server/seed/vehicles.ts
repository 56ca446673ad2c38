import { places } from '../places'
import {
  allocationItems, longRentDiscounts, notRentTimes, promises, ridingEquipment, vehicleBrands, vehicleInsurances, vehicles, vehicleTransfers,
  vehicleTypes,
} from '../tables'
import { people, type Person } from './people'
import { day, insert, picture, pictures, turn } from './tools'

/** The nine types, ids 1 to 9, with the drawings that show them. */
const types = {
  街车: 'street', 跑车: 'sport', ADV: 'adventure', 旅行车: 'touring', 巡航车: 'cruiser', 踏板车: 'scooter', 三轮摩托: 'trike', 越野车: 'dirt',
  复古车: 'retro',
}
const typeNames = Object.keys(types) as (keyof typeof types)[]

const models = {
  S150: { brand: '铁雀', type: '街车', cc: 149, price: 10800 },
  S400: { brand: '铁雀', type: '街车', cc: 399, price: 29800 },
  N650: { brand: '苍隼', type: '街车', cc: 649, price: 52800 },
  R250: { brand: '苍隼', type: '跑车', cc: 249, price: 26800 },
  R600: { brand: '苍隼', type: '跑车', cc: 599, price: 72800 },
  R1000: { brand: '苍隼', type: '跑车', cc: 998, price: 159000 },
  X300: { brand: '鹿野', type: 'ADV', cc: 292, price: 32800 },
  X500: { brand: '鹿野', type: 'ADV', cc: 471, price: 45800 },
  X900: { brand: '鹿野', type: 'ADV', cc: 895, price: 118000 },
  T650: { brand: '屿风', type: '旅行车', cc: 648, price: 79800 },
  T1250: { brand: '屿风', type: '旅行车', cc: 1254, price: 208000 },
  C300: { brand: '赤陶', type: '巡航车', cc: 298, price: 27800 },
  C700: { brand: '赤陶', type: '巡航车', cc: 693, price: 68800 },
  C1600: { brand: '赤陶', type: '巡航车', cc: 1584, price: 238000 },
  M125: { brand: '岚驰', type: '踏板车', cc: 124, price: 12800 },
  M300: { brand: '岚驰', type: '踏板车', cc: 278, price: 31800 },
  B750: { brand: '铁雀', type: '三轮摩托', cc: 745, price: 109000 },
  V500: { brand: '岚驰', type: '三轮摩托', cc: 499, price: 86000 },
  E250: { brand: '鹿野', type: '越野车', cc: 249, price: 23800 },
  E450: { brand: '鹿野', type: '越野车', cc: 449, price: 56800 },
  K400: { brand: '赤陶', type: '复古车', cc: 398, price: 38800 },
  K900: { brand: '赤陶', type: '复古车', cc: 899, price: 108000 },
} satisfies Record<string, { brand: string; type: keyof typeof types; cc: number; price: number }>

interface Offer {
  id: string
  model: keyof typeof models
  colour: 'red' | 'blue' | 'black' | 'white' | 'green' | 'orange' | 'yellow' | 'grey'
  owner: Person
  at: string
  /** Per day; none = for sale only */
  rent?: number
  /** The former rent. Vehicles with one give long-rent discounts too. */
  was?: number
  /** None = rented through a service-fee port */
  deposit?: number
  /** None = for rent only */
  sale?: number
  /** Published through the sale form */
  used?: true
  state?: 'off the shelf' | 'under review' | 'rejected' | 'sold'
  /** Not the merchant's, though its owner works there */
  private?: true
}

/** Vehicles that tests look for. */
export const bikes = {
  /** Has everything: discount, story, many evaluations, gear, insurance, services, unavailable periods */
  full: '2001',
  /** Has nothing but a rent */
  plain: '2019',
  rentedOut: '2016',
  /** Published for sale only, and for sale and rent */
  usedForSale: '2025',
  usedForBoth: '2027',
  offTheShelf: '2031',
  underReview: '2032',
  /** The merchant's, published by its principal and its clerk, and the clerk's own */
  ofPrincipal: '2051',
  ofClerk: '2054',
  clerksOwn: '2055',
}

const offers: Offer[] = [
  // 北京: every choice of every filter finds something, also among the discounted ones.
  { id: '2001', model: 'R600', colour: 'red', owner: 'merchantA', at: '朝阳区', rent: 328, was: 388, deposit: 8000, sale: 59800 },
  { id: '2002', model: 'S150', colour: 'blue', owner: 'owner', at: '东城区', rent: 68, was: 88, deposit: 1500, sale: 8600 },
  { id: '2003', model: 'X500', colour: 'orange', owner: 'owner', at: '海淀区', rent: 238, was: 268, deposit: 4500, sale: 35800 },
  { id: '2004', model: 'T1250', colour: 'white', owner: 'merchantA', at: '朝阳区', rent: 880, was: 980, deposit: 20000, sale: 168000 },
  { id: '2005', model: 'C700', colour: 'black', owner: 'collector', at: '西城区', rent: 358, was: 420, deposit: 9000 },
  { id: '2006', model: 'M300', colour: 'white', owner: 'merchantA', at: '丰台区', rent: 158, was: 188, deposit: 2600, sale: 24600 },
  { id: '2007', model: 'B750', colour: 'green', owner: 'collector', at: '东城区', rent: 420, was: 498, deposit: 12000, sale: 86000 },
  { id: '2008', model: 'E250', colour: 'yellow', owner: 'merchantA', at: '昌平区', rent: 198, was: 228 },
  { id: '2009', model: 'K400', colour: 'green', owner: 'owner', at: '西城区', rent: 178, was: 218, deposit: 3600, sale: 32800 },
  { id: '2010', model: 'S400', colour: 'black', owner: 'owner', at: '海淀区', rent: 168, deposit: 4000, sale: 23800 },
  { id: '2011', model: 'N650', colour: 'grey', owner: 'merchantA', at: '通州区', rent: 288, deposit: 6000, sale: 42000 },
  { id: '2012', model: 'R250', colour: 'yellow', owner: 'courier', at: '丰台区', rent: 158, deposit: 3500 },
  { id: '2013', model: 'R1000', colour: 'blue', owner: 'merchantA', at: '顺义区', rent: 666, deposit: 18000, sale: 128000 },
  { id: '2014', model: 'X300', colour: 'green', owner: 'owner', at: '石景山区', rent: 188, deposit: 3200, sale: 26800 },
  { id: '2015', model: 'X900', colour: 'white', owner: 'merchantA', at: '昌平区', rent: 520, sale: 92000 },
  { id: '2016', model: 'T650', colour: 'blue', owner: 'owner', at: '朝阳区', rent: 388, deposit: 8800, sale: 64000 },
  { id: '2017', model: 'C300', colour: 'red', owner: 'collector', at: '朝阳区', rent: 188, sale: 22000 },
  { id: '2018', model: 'C1600', colour: 'black', owner: 'collector', at: '东城区', rent: 799, deposit: 25000, sale: 198000 },
  { id: '2019', model: 'M125', colour: 'red', owner: 'courier', at: '大兴区', rent: 58, deposit: 1000 },
  { id: '2020', model: 'M125', colour: 'grey', owner: 'merchantA', at: '朝阳区', rent: 66, sale: 9800 },
  { id: '2021', model: 'V500', colour: 'white', owner: 'merchantA', at: '怀柔区', rent: 360, deposit: 9800 },
  { id: '2022', model: 'E450', colour: 'orange', owner: 'owner', at: '门头沟区', rent: 298, sale: 46000 },
  { id: '2023', model: 'K900', colour: 'grey', owner: 'collector', at: '西城区', rent: 458, deposit: 11000, sale: 88000 },
  { id: '2024', model: 'S400', colour: 'white', owner: 'rider', at: '朝阳区', sale: 19800, used: true },
  { id: '2025', model: 'R600', colour: 'black', owner: 'collector', at: '海淀区', sale: 45000, used: true },
  { id: '2026', model: 'X300', colour: 'orange', owner: 'courier', at: '房山区', sale: 18800, used: true },
  { id: '2027', model: 'M300', colour: 'grey', owner: 'owner', at: '海淀区', rent: 128, deposit: 2000, sale: 16800, used: true },
  { id: '2028', model: 'T650', colour: 'grey', owner: 'merchantA', at: '朝阳区', sale: 52000, used: true },
  { id: '2029', model: 'K400', colour: 'red', owner: 'merchantA', at: '通州区', rent: 168, deposit: 3000, sale: 26000, used: true },
  { id: '1409277316082954242', model: 'C1600', colour: 'red', owner: 'collector', at: '东城区', sale: 155000, used: true },
  { id: '2031', model: 'X500', colour: 'grey', owner: 'owner', at: '海淀区', rent: 228, deposit: 4500, state: 'off the shelf' },
  { id: '2032', model: 'E250', colour: 'white', owner: 'owner', at: '昌平区', rent: 148, deposit: 2800, state: 'under review' },
  { id: '2033', model: 'N650', colour: 'red', owner: 'merchantA', at: '通州区', rent: 268, deposit: 6000, sale: 38000, state: 'rejected' },
  { id: '2034', model: 'R250', colour: 'red', owner: 'rider', at: '朝阳区', sale: 15800, used: true, state: 'sold' },

  { id: '2101', model: 'S400', colour: 'yellow', owner: 'merchantB', at: '黄浦区', rent: 178, was: 198, deposit: 4000, sale: 24800 },
  { id: '2102', model: 'R600', colour: 'white', owner: 'merchantB', at: '浦东新区', rent: 358, deposit: 8000, sale: 62000 },
  { id: '2103', model: 'X900', colour: 'grey', owner: 'merchantB', at: '青浦区', rent: 540, was: 620, deposit: 15000, sale: 98000 },
  { id: '2104', model: 'M125', colour: 'white', owner: 'nurse', at: '徐汇区', rent: 60, was: 80, deposit: 1200, sale: 8800 },
  { id: '2105', model: 'C700', colour: 'red', owner: 'merchantB', at: '静安区', rent: 368 },
  { id: '2106', model: 'K400', colour: 'white', owner: 'nurse', at: '徐汇区', rent: 188, deposit: 3600 },
  { id: '2107', model: 'T1250', colour: 'blue', owner: 'merchantB', at: '闵行区', rent: 860, deposit: 20000, sale: 172000 },
  { id: '2108', model: 'V500', colour: 'yellow', owner: 'merchantB', at: '崇明区', rent: 298, deposit: 9800, sale: 56000 },
  { id: '2109', model: 'M300', colour: 'blue', owner: 'nurse', at: '杨浦区', sale: 19600, used: true },

  { id: '2201', model: 'K900', colour: 'green', owner: 'partner', at: '西湖区', rent: 460, was: 520, deposit: 11000, sale: 89000 },
  { id: '2202', model: 'M300', colour: 'green', owner: 'partner', at: '西湖区', rent: 138, deposit: 2600, sale: 23800 },
  { id: '2203', model: 'X500', colour: 'white', owner: 'partner', at: '余杭区', rent: 248, was: 288, deposit: 4500, sale: 36800 },
  { id: '2204', model: 'S150', colour: 'orange', owner: 'teacher', at: '上城区', rent: 66, deposit: 1500 },
  { id: '2205', model: 'E250', colour: 'green', owner: 'teacher', at: '富阳区', rent: 168, was: 198 },
  { id: '2206', model: 'T1250', colour: 'black', owner: 'partner', at: '滨江区', rent: 820, deposit: 20000, sale: 165000 },
  { id: '2207', model: 'R250', colour: 'blue', owner: 'teacher', at: '桐庐县', sale: 16800, used: true },

  { id: '2301', model: 'X900', colour: 'orange', owner: 'guide', at: '都江堰市', rent: 560, was: 660, deposit: 15000, sale: 96000 },
  { id: '2302', model: 'X500', colour: 'red', owner: 'guide', at: '武侯区', rent: 258, deposit: 4500, sale: 37800 },
  { id: '2303', model: 'X300', colour: 'yellow', owner: 'merchantC', at: '锦江区', rent: 168, was: 198, deposit: 3000, sale: 27800 },
  { id: '2304', model: 'T1250', colour: 'red', owner: 'merchantC', at: '双流区', rent: 780, deposit: 20000 },
  { id: '2305', model: 'B750', colour: 'grey', owner: 'merchantC', at: '青羊区', rent: 398, sale: 78000 },
  { id: '2306', model: 'M125', colour: 'blue', owner: 'photographer', at: '成华区', rent: 55, deposit: 1000, sale: 7600 },
  { id: '2307', model: 'E450', colour: 'blue', owner: 'guide', at: '崇州市', rent: 288, deposit: 6000 },
  { id: '2308', model: 'T650', colour: 'white', owner: 'merchantC', at: '武侯区', sale: 54000, used: true },

  { id: '2401', model: 'S400', colour: 'green', owner: 'mechanic', at: '天河区', rent: 158, was: 178, deposit: 4000, sale: 23600 },
  { id: '2402', model: 'R1000', colour: 'black', owner: 'mechanic', at: '番禺区', rent: 688, deposit: 18000, sale: 136000 },
  { id: '2403', model: 'M125', colour: 'yellow', owner: 'student', at: '海珠区', rent: 50, was: 66, deposit: 800 },
  { id: '2404', model: 'C300', colour: 'orange', owner: 'mechanic', at: '越秀区', rent: 198, sale: 22800 },
  { id: '2405', model: 'K900', colour: 'black', owner: 'mechanic', at: '荔湾区', rent: 428, deposit: 9800, sale: 86000 },
  { id: '2406', model: 'X300', colour: 'white', owner: 'mechanic', at: '从化区', rent: 208, deposit: 3200, sale: 28800 },
  { id: '2407', model: 'N650', colour: 'blue', owner: 'student', at: '天河区', sale: 39800, used: true },

  // The rider buys them: paid, agreed on, handed over.
  { id: '2035', model: 'C300', colour: 'white', owner: 'owner', at: '海淀区', sale: 19600, used: true },
  { id: '2036', model: 'S400', colour: 'red', owner: 'owner', at: '东城区', sale: 21500, used: true },
  { id: '2037', model: 'K400', colour: 'black', owner: 'owner', at: '西城区', sale: 27800, used: true, state: 'sold' },

  { id: '2041', model: 'R1000', colour: 'red', owner: 'courier', at: '朝阳区', sale: 118000, used: true },
  { id: '2042', model: 'C700', colour: 'grey', owner: 'collector', at: '东城区', sale: 46800, used: true },
  { id: '2043', model: 'E250', colour: 'orange', owner: 'courier', at: '丰台区', sale: 13600, used: true },
  { id: '2044', model: 'K900', colour: 'red', owner: 'collector', at: '西城区', sale: 79000, used: true },
  { id: '2045', model: 'S150', colour: 'black', owner: 'courier', at: '石景山区', sale: 6800, used: true },
  { id: '2046', model: 'T1250', colour: 'grey', owner: 'collector', at: '顺义区', sale: 148000, used: true },
  { id: '2047', model: 'X900', colour: 'green', owner: 'collector', at: '昌平区', sale: 86000, used: true },
  { id: '2048', model: 'V500', colour: 'blue', owner: 'collector', at: '通州区', sale: 52000, used: true },
  { id: '2110', model: 'N650', colour: 'white', owner: 'nurse', at: '浦东新区', sale: 41800, used: true },
  { id: '2309', model: 'X500', colour: 'blue', owner: 'guide', at: '武侯区', sale: 33600, used: true },

  // What the people of merchantA's branch have published there, and one that is the clerk's own.
  { id: '2051', model: 'X500', colour: 'grey', owner: 'principal', at: '通州区', rent: 248, deposit: 4500 },
  { id: '2052', model: 'C300', colour: 'red', owner: 'principal', at: '通州区', rent: 168, deposit: 3000, state: 'off the shelf' },
  { id: '2053', model: 'M300', colour: 'blue', owner: 'clerk', at: '通州区', rent: 148, deposit: 2600 },
  { id: '2054', model: 'K400', colour: 'orange', owner: 'clerk', at: '通州区', rent: 188, sale: 31800 },
  { id: '2055', model: 'S150', colour: 'white', owner: 'clerk', at: '通州区', rent: 66, deposit: 1500, private: true },
]

const plates: Record<string, string> = { 北京市: '京B', 上海市: '沪C', 杭州市: '浙A', 成都市: '川A', 广州市: '粤A' }
const spots = ['体育公园停车场', '地铁站 A 口', '文化广场南门', '滨河路 26 号院', '创意园 3 号楼下', '老街口骑士驿站']
const colours = {
  red: '赤焰红', blue: '海湾蓝', black: '曜石黑', white: '雪峰白', green: '松林绿', orange: '落日橙', yellow: '旷野黄', grey: '岩石灰',
}
const remarks = [
  '原版原漆，按时保养，保养单齐全。油封、链条、轮胎今年都换过，上手就能跑长途。',
  '女生一手车，只在周末骑，从没下过雨天。右侧把手有一处轻微划痕，不影响使用。',
  '加了护杠和大风挡，跑高速不累。发动机声音干净，冷车一打就着。',
  '通勤代步用车，油耗低，好停车。电瓶刚换，配原厂钥匙两把。',
]
const conditions = [
  '2022年提的新车，一直停在地库，周末才骑。全程4S店保养，记录都在，机油、刹车油、火花塞上个月刚换。前后轮胎还有八成，链条每五百公里上一次油。没有事故，原地倒过一次，左边护杠有划痕，细节图里都拍了。',
  '通勤用车，车况正常，随时可以试骑。手续齐全，随时过户。',
  '买来准备跑长途，结果孩子出生了，一年只骑了两千公里，忍痛转让。加装了护杠、手机支架和加热手把，原厂件都留着，一起给您。支持带师傅来验车，也可以去您指定的店里检测。',
  '老车友的车，懂的都懂：化清洗过，气门调过，冷车一把着。外观有岁月的痕迹，发动机没有大修过。',
]
const equipped = ['ABS系统', '手机支架', '护杠', '防摔胶/棒', '射灯', '水杯支架', '独立USB', '边箱', '尾箱', 'LED头灯', '行车记录仪', '液压离合器',
  '补胎套件', '自补液前注', '自补液后注']

const gear = [
  { name: '全盔', brand: '屿风', size: 'L', rent: 20, shown: 'gear-helmet' },
  { name: '骑行手套', brand: '鹿野', size: 'M', rent: 8, shown: 'gear-gloves' },
  { name: '骑行服', brand: '苍隼', size: 'XL', rent: 35, shown: 'gear-jacket' },
  { name: '骑行靴', brand: '鹿野', size: '42', rent: 25, shown: 'gear-boots' },
  { name: '防水背包', brand: '屿风', size: '30L', rent: 10, shown: 'gear-backpack' },
  { name: '风镜', brand: '赤陶', size: '均码', rent: 6, shown: 'gear-goggles' },
]

const inStores = new Set<Person>(['merchantA', 'merchantB', 'merchantC', 'partner', 'principal', 'clerk'])

function vehicle({ id, model, colour, owner, at, rent, was, deposit, sale, used, state, private: isPrivate }: Offer, n: number): typeof vehicles.$inferInsert {
  const { brand, type, cc, price } = models[model]
  const centre = places.find(place => place.district === at)
  if (!centre) throw new Error(`no such district: ${at}`)
  // A few streets from the centre, each vehicle in another direction.
  const lng = centre.lng + Math.cos(n * 2.4) * 0.004
  const lat = centre.lat + Math.sin(n * 2.4) * 0.004
  const views = [0, 1, 2, 3].map(view => `moto-${types[type]}-${colour}-${(view + n) % 4 + 1}`)
  const port = deposit || !rent ? 0 : 1 + n % 2
  const published = day(-1 - (n * 7) % 60, turn(['09:12', '13:40', '20:05'], n))
  const bare = id === bikes.plain
  return {
    id,
    lbUploadingUserId: people[owner],
    lbVehicleName: `${brand} ${model} ${colours[colour]}`,
    lbVehicleType: String(typeNames.indexOf(type) + 1),
    lbVehicleBrand: brand,
    lbDisplacement: cc,
    lbVehiclePlate: `${plates[centre.city]}·${String(70001 - n * 811).padStart(5, '0')}`,
    lbLicensePlateTime: day(-300 - n * 29, '00:00'),
    lbIfRentableVendibility: !rent ? 0 : sale ? 2 : 1,
    lbIfVendibilityRentable: used ? 2 : 1,
    lbIfOnlySell: sale ? (rent ? 2 : 1) : null,
    lbUploadingEntrance: port,
    type2: inStores.has(owner) && !isPrivate ? '1' : '',
    lbVehicleAudit: state === 'under review' ? 1 : state === 'rejected' ? 3 : 2,
    lbIsShelf: state ? 2 : 1,
    lbIfReserve: state === 'sold' ? 2 : 1,
    lbIfAutotrophy: id === '2004' ? 2 : 1,
    shelfTime: published,
    createTime: published,
    lbProvince: centre.province,
    lbCity: centre.city,
    lbCounty: at,
    lbDispatchVarAddress: `${centre.city}${at}${turn(spots, n)}`,
    lng: Number(lng.toFixed(6)),
    lat: Number(lat.toFixed(6)),
    lbVehicleDailyRent: rent,
    lbOriginalPrice: was,
    lbDeposit: deposit,
    lbRentDay: rent && 1 + n % 2,
    lbDailyLimitDistance: rent && turn([200, 300, 260], n),
    lbIfDiscounts: was ? 2 : 1,
    lbVehiclePurchasePrice: sale && price,
    lbVehicleRollOutPrice: sale,
    lbVehicleMileage: sale && 1800 + (n * 2617) % 26000,
    lbVehicleTransferNum: sale && n % 3,
    lbDiscountsId: sale && rent ? String(port === 0 ? 1 + n % 4 : 2 + port) : null,
    lbRemark: sale && !used ? turn(remarks, n) : null,
    lbVehicleCondition: used && turn(conditions, n),
    lbPromise: used && '1,2,4',
    lbVehicleImg: pictures(views[0]!),
    lbVehicleImgs: pictures(...views),
    lbLocalityImage: used && pictures(views[2]!, views[3]!),
    lbVehicleDrivingLicense: picture('paper-licence'),
    lbVehicleConfiguration: bare || used ? null : JSON.stringify(equipped.map((config_name, item) =>
      ({ config_name, select: cc > 200 && item === 0 || (n + item) % 3 === 0 ? '有' : '无' }))),
    lbVehicleOtherConfiguration: n % 4 ? null : '高风挡、加热手把',
  }
}

export function seedVehicles() {
  insert(vehicleTypes, typeNames.map((lbName, n) => ({ id: String(n + 1), lbName })))
  const brands = [...new Set(Object.values(models).map(model => model.brand))]
  insert(vehicleBrands, brands.map((lbName, n) => ({ id: String(n + 1), lbName })))
  insert(promises, ['无重大事故', '无水泡火烧', '手续齐全可过户', '里程真实', '七天内可退']
    .map((promisename, n) => ({ id: String(n + 1), promisename })))
  insert(vehicles, offers.map(vehicle))
  insert(vehicleTransfers, [{ vehicleId: '2017', giverId: people.collector, receiverId: people.owner }])

  const forRent = offers.filter(offer => offer.rent && offer.id !== bikes.plain)
  insert(longRentDiscounts, forRent.filter(offer => offer.was).flatMap(({ id }, n) =>
    turn([[9, 8.5, 8, 7], [9.5, 9, 8.5, 8]], n).map((lbProportion, tier) => ({ lbVehicleId: id, lbType: tier + 1, lbProportion }))))

  const wellEquipped = forRent.filter((offer, n) => offer.id === bikes.full || n % 3 === 1)
  insert(ridingEquipment, wellEquipped.flatMap((offer, n) =>
    gear.slice(0, offer.id === bikes.full ? 6 : 2 + n % 3).map(({ name, brand, size, rent, shown }, item) => ({
      id: `${offer.id}${item + 1}`, lbVehicleId: offer.id, lbRidingEquipmentName: name, lbRidingEquipmentBrand: brand,
      lbRidingEquipmentSize: size, lbRidingEquipmentRent: rent, lbRidingEquipmentImg: picture(shown),
    }))))

  const insured = forRent.filter((offer, n) => offer.id === bikes.full || n % 2 === 1)
  insert(vehicleInsurances, insured.map(({ id }, n) => {
    const policy = picture('paper-policy')
    const all = id === bikes.full
    const expires = all ? '2099-12-31' : day(120 + n * 11, '00:00').slice(0, 10)
    return {
      lbVehicleId: id,
      lbIfTertiumQuid: 2, lbTertiumQuid: 12, lbTertiumQuidImg: policy, lbTertiumQuidExpireDate: expires,
      ...(all || n % 2) && { lbIfRidingAccident: 2, lbRidingAccident: 10, lbRidingAccidentImg: policy, lbRidingAccidentExpireDate: expires },
      ...(all || n % 3 === 0) && {
        lbIfCarDamageInsurance: 2, lbCarDamageInsurance: 25, lbCarDamageInsuranceImg: policy, lbCarDamageInsuranceExpire: expires,
      },
      ...all && { lbIfDaoQiang: 2, lbDaoQiang: 8, lbDaoQiangImg: policy, lbDaoQiangExpireDate: expires },
    }
  }))

  const busy = forRent.filter((offer, n) => offer.id === bikes.full || n % 5 === 2)
  insert(notRentTimes, busy.flatMap(({ id }, n) => [20, 45].slice(0, id === bikes.full ? 2 : 1).map(from =>
    ({ lbVehicleId: id, lbNotRentStartTime: day(from + n, '08:00'), lbNotRentEndTime: day(from + n + 3, '20:00') }))))

  // The first rental vehicle has more than the four items that fit without "more".
  const itemised = offers.filter(offer => offer.used || offer.id === bikes.full)
  const details = ['原厂件，功能正常', '后加装，可拆', '上月新换', '原厂选装', '双通道', '一键拆装']
  insert(allocationItems, itemised.flatMap(({ id }, n) => [
    ...equipped.slice(n % 6, n % 6 + (id === bikes.full ? 6 : n % 4 + 1)).map((allocalname, item) =>
      ({ vehicleid: id, position: item, allocalname, allocaldetails: turn(details, n + item), customstate: 1 })),
    { vehicleid: id, position: 15, allocalname: '备用钥匙', allocaldetails: '两把', customstate: 2 },
  ]))
}

const offered = offers.filter(offer => !offer.state)
/** Ids of the vehicles that can be seen by everybody. */
export const onOffer = offered.map(offer => offer.id)
export const rentable = offered.filter(offer => offer.rent)
