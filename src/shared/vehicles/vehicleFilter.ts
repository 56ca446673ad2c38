import type { VehicleFilter } from '../../api/vehicleList'

/**
 * What the filter panels of the vehicle lists offer, and what each choice sends. `filterBar` makes a bar of them, which `<FilterBar>`
 * draws around the rows; the back end finds what is `fitting`.
 */

/** The caption; from which value on it holds; up to which, that one not included. */
export type Band = readonly [text: string, from?: number, to?: number]

export const bands = {
  rent: [['不限价格'], ['0~100/天', 0, 100], ['100~200/天', 100, 200], ['200~300/天', 200, 300], ['300~500/天', 300, 500], ['500/天以上', 500]],
  deposit: [['不限价格'], ['0~3000', 0, 3000], ['3000~5000', 3000, 5000], ['5000~10000', 5000, 10000], ['10000以上', 10000]],
  displacement: [
    ['不限排量'], ['200cc及以下', 0, 201], ['200~400cc', 201, 401], ['400~650cc', 401, 651], ['650~1000cc', 651, 1001], ['1000cc以上', 1001],
  ],
  price: [['不限价格'], ['2w元以下', 0, 20000], ['2-4w元', 20000, 40000], ['4-7w元', 40000, 70000], ['7-10w元', 70000, 100000], ['10w元以上', 100000]],
} satisfies Record<string, Band[]>

export interface Option {
  text: string
  code: string | number
}

/** Options of which one holds: its code is sent under `key`. */
export interface Section<Key> {
  key: Key
  title?: string
  /** None: the vehicle types, which the back end lists. */
  options?: Option[]
}

export interface Panel<Key = string> {
  /** A filter takes the place of the list; options only hang down over it. */
  kind: 'sort' | 'region' | 'options' | 'filter'
  caption: string
  sections: Section<Key>[]
  /** The bar reads what was confirmed instead of the caption. */
  showsChoice?: boolean
  /** What that is when a sort is confirmed without a choice. */
  unsorted?: string
  /** To open it is to choose: the first option, when none was chosen yet. */
  choosesFirst?: boolean
  /** A second tap on its item leaves it open. */
  staysOpen?: boolean
  /** Taps count before "确定", from the next reload on. */
  atOnce?: boolean
  /** An open filter stays open beneath it. */
  overFilter?: boolean
}

const numbered = (texts: string[], first = 1): Option[] => texts.map((text, i) => ({ text, code: first + i }))

const band = <Key>(title: string, key: Key, kind: keyof typeof bands, first: number): Section<Key> =>
  ({ title, key, options: numbered(bands[kind].map(([text]) => text), first) })

// --- the rental list: nothing is sent before its panel's "确定" --------------------------------------

export const rentalStart = {
  dailyHdState: 1,
  deposit: 1,
  displaceMent: 1,
  purchaseMoney: 1,
  dailyRentType: 0,
  depositType: 0,
  displacementType: 0,
  lb_vehicle_type: 0,
}

const rentalSorts = [['租金', 'dailyHdState'], ['押金', 'deposit'], ['排量', 'displaceMent'], ['车价', 'purchaseMoney']] as const

export const rentalPanels: Panel<keyof typeof rentalStart>[] = [
  ...rentalSorts.map(([caption, key]) =>
    ({ kind: 'sort' as const, caption, sections: [{ key, options: numbered(['由高到低', '由低到高']) }] })),
  {
    kind: 'filter',
    caption: '筛选',
    sections: [
      band('车辆租金', 'dailyRentType', 'rent', 0),
      band('车辆押金', 'depositType', 'deposit', 0),
      band('车辆排量', 'displacementType', 'displacement', 0),
      { title: '车辆类型', key: 'lb_vehicle_type' },
    ],
  },
]

// --- the lists with a region: all codes are sent always ---------------------------------------------

export type Codes = Omit<VehicleFilter, 'page' | 'size' | 'lat' | 'lng'>

/** In the order of the requests. */
export const anyVehicle = {
  type: 4,
  lb_vehicle_daily_rent_status: 1,
  lb_vehicle_deposit_type: 1,
  lb_displacement_type: 1,
  lb_vehicle_roll_out_price_type: 1,
  lb_vehicle_daily_rent_type: 4,
  lb_vehicle_type: 0,
  carSource: 0,
} satisfies Partial<Codes>

const sort: Panel<keyof Codes> = {
  kind: 'sort', caption: '状态', showsChoice: true, sections: [{ key: 'type', options: numbered(['最新', '热门', '距离最近']) }],
}
const region: Panel<'lb_province' | 'lb_city' | 'lb_county'> = {
  kind: 'region', caption: '城市', showsChoice: true, sections: [{ key: 'lb_province' }, { key: 'lb_city' }, { key: 'lb_county' }],
}
const rentOrder: Panel<keyof Codes> = {
  kind: 'sort', caption: '价格', sections: [{ key: 'lb_vehicle_daily_rent_type', options: numbered(['租金由高到低', '租金由低到高']) }],
}
const source: Section<'carSource'> = { title: '车辆来源', key: 'carSource', options: numbered(['不限车源', '个人车源', '商家车源'], 0) }
const filter = <Key = never>(...more: Section<Key>[]): Panel<keyof Codes | Key> => ({
  kind: 'filter',
  caption: '筛选',
  atOnce: true,
  sections: [
    band('车辆租金', 'lb_vehicle_daily_rent_status', 'rent', 1),
    band('车辆押金', 'lb_vehicle_deposit_type', 'deposit', 1),
    band('车辆排量', 'lb_displacement_type', 'displacement', 1),
    band('车辆售价', 'lb_vehicle_roll_out_price_type', 'price', 1),
    ...more,
    { title: '车辆类型', key: 'lb_vehicle_type' },
    source,
  ],
})

export const discountedPanels: Panel<keyof Codes | 'carState'>[] = [
  { ...sort, choosesFirst: true },
  { ...region, atOnce: true },
  { ...rentOrder, showsChoice: true, choosesFirst: true },
  filter({ title: '车辆状态', key: 'carState', options: numbered(['不限状态', '可租可售', '仅限出租'], 0) }),
]

export const searchPanels = discountedPanels.map((panel, i) => ({ ...panel, staysOpen: i > 1 }))

export const likedPanels: Panel<keyof Codes>[] = [sort, region, { ...rentOrder, overFilter: true }, filter()]

/** Newest first is also what the back end makes of no sort. */
export const rentAndSellPanels: Panel<keyof Codes>[] = [{ ...sort, unsorted: '最新' }, region, rentOrder, filter()]

// --- the market: all codes count from 0, and a choice in one panel shows in the other ----------------

export const anySale = {
  lb_province: '',
  lb_city: '',
  lb_county: '',
  lbVehicleType: '',
  lbVehiclePurchasePriceType: 0,
  lbDisplacementType: 0,
  carType: 0,
  carSource: 0,
}

const salePrice = band('车辆售价', 'lbVehiclePurchasePriceType' as const, 'price', 0)

export const marketPanels: Panel<keyof typeof anySale>[] = [
  region,
  { kind: 'options', caption: '价格', atOnce: true, sections: [{ ...salePrice, title: undefined }] },
  { kind: 'options', caption: '车型', atOnce: true, sections: [{ key: 'lbVehicleType' }] },
  {
    kind: 'filter',
    caption: '筛选',
    atOnce: true,
    sections: [
      salePrice,
      band('车辆排量', 'lbDisplacementType', 'displacement', 0),
      { title: '车辆状态', key: 'carType', options: numbered(['不限状态', '可售可租', '仅售'], 0) },
      { title: '车辆类型', key: 'lbVehicleType' },
      source,
    ],
  },
]

const typeNames = ['街车', '跑车', 'ADV', '旅行车', '巡航车', '踏板车', '三轮摩托', '越野车', '复古车']

export const typeName = (type: string | number) => typeNames[Number(type) - 1] ?? '其他车型'
