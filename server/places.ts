import { provinces } from '../src/shared/places/regionTree'

/** The districts of the cities where the market has motorcycles, each with its centre, longitude first. */
const districts: Record<string, Record<string, [number, number]>> = {
  '北京市 北京市': {
    东城区: [116.42, 39.93], 西城区: [116.37, 39.91], 朝阳区: [116.49, 39.94], 丰台区: [116.29, 39.86],
    石景山区: [116.22, 39.91], 海淀区: [116.28, 39.98], 门头沟区: [116.1, 39.94], 房山区: [116.14, 39.75],
    通州区: [116.66, 39.91], 顺义区: [116.65, 40.13], 昌平区: [116.23, 40.22], 大兴区: [116.34, 39.73],
    怀柔区: [116.63, 40.32], 平谷区: [117.12, 40.14], 密云区: [116.84, 40.38], 延庆区: [115.97, 40.46],
  },
  '上海市 上海市': {
    黄浦区: [121.48, 31.23], 徐汇区: [121.44, 31.19], 长宁区: [121.42, 31.22], 静安区: [121.45, 31.24],
    普陀区: [121.4, 31.25], 虹口区: [121.5, 31.26], 杨浦区: [121.53, 31.27], 闵行区: [121.38, 31.11],
    宝山区: [121.49, 31.41], 嘉定区: [121.27, 31.38], 浦东新区: [121.58, 31.2], 金山区: [121.34, 30.74],
    松江区: [121.23, 31.03], 青浦区: [121.12, 31.15], 奉贤区: [121.47, 30.92], 崇明区: [121.4, 31.62],
  },
  '浙江省 杭州市': {
    上城区: [120.2, 30.23], 拱墅区: [120.14, 30.32], 西湖区: [120.13, 30.26], 滨江区: [120.21, 30.2],
    萧山区: [120.26, 30.18], 余杭区: [119.98, 30.27], 临平区: [120.3, 30.42], 钱塘区: [120.49, 30.32],
    富阳区: [119.96, 30.05], 临安区: [119.72, 30.23], 桐庐县: [119.69, 29.8], 淳安县: [119.04, 29.61],
    建德市: [119.28, 29.47],
  },
  '四川省 成都市': {
    锦江区: [104.08, 30.66], 青羊区: [104.06, 30.67], 金牛区: [104.05, 30.69], 武侯区: [104.04, 30.64],
    成华区: [104.1, 30.66], 龙泉驿区: [104.27, 30.56], 青白江区: [104.25, 30.88], 新都区: [104.16, 30.82],
    温江区: [103.86, 30.68], 双流区: [103.92, 30.57], 郫都区: [103.89, 30.8], 新津区: [103.81, 30.41],
    都江堰市: [103.65, 30.99], 崇州市: [103.67, 30.63],
  },
  '广东省 广州市': {
    荔湾区: [113.24, 23.13], 越秀区: [113.27, 23.13], 海珠区: [113.32, 23.08], 天河区: [113.36, 23.12],
    白云区: [113.27, 23.16], 黄埔区: [113.46, 23.11], 番禺区: [113.38, 22.94], 花都区: [113.22, 23.4],
    南沙区: [113.53, 22.8], 从化区: [113.59, 23.55], 增城区: [113.81, 23.26],
  },
}

export interface Place {
  province: string
  city: string
  district: string
  lng: number
  lat: number
}

export const places: Place[] = Object.entries(districts).flatMap(([names, centres]) => {
  const [province = '', city = ''] = names.split(' ')
  return Object.entries(centres).map(([district, [lng, lat]]) => ({ province, city, district, lng, lat }))
})

/** Near enough within a few hundred kilometres. */
function kilometres(from: { lng: number; lat: number }, to: { lng: number; lat: number }) {
  const east = (to.lng - from.lng) * Math.cos(from.lat * Math.PI / 180)
  return 111.2 * Math.hypot(east, to.lat - from.lat)
}

/** The district of a position, as a vehicle's record names it; none more than 150 km from every centre. */
export function placeAt(lng: number, lat: number): Place | undefined {
  const here = { lng, lat }
  let nearest: Place | undefined
  let distance = 150
  for (const place of places) {
    const away = kilometres(here, place)
    if (away <= distance) [nearest, distance] = [place, away]
  }
  return nearest
}

const cities = provinces.flatMap(({ children }) => children.map(({ label }) => label)).filter(label => !label.includes('直辖'))

/** The city that an address names first, as the pickers have it. */
export const cityNamedIn = (address: string) =>
  cities.filter(city => address.includes(city)).sort((one, other) => address.indexOf(one) - address.indexOf(other))[0]
