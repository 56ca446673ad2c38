import { areaList } from '@vant/area-data'

export interface District {
  label: string
  /** "0" for the whole city */
  value: string
}

interface City extends District {
  children: District[]
}

interface Province extends District {
  children: City[]
}

/** The entries of a list under the first `digits` digits of their codes. */
function grouped(list: Record<string, string>, digits: number) {
  const groups: Record<string, District[]> = {}
  for (const [value, label] of Object.entries(list)) (groups[value.slice(0, digits)] ??= []).push({ value, label })
  return groups
}

function build(): Province[] {
  const cities = grouped(areaList.city_list, 2)
  const districts = grouped(areaList.county_list, 4)
  const all = { value: '0', label: '全部' }
  const under = ({ value }: District) => districts[value.slice(0, 4)] ?? []

  return Object.entries(areaList.province_list).map(([value, label]) => {
    const own = cities[value.slice(0, 2)] ?? []
    // A municipality is its own only city; the counties of Chongqing stand apart in the data.
    const itself = own.find(city => city.label === label)
    const children = itself
      ? [{ ...itself, children: [all, ...own.flatMap(under)] }]
      : own.map(city => ({ ...city, children: [all, ...under(city)] }))
    return { value, label, children }
  })
}

/** China's provinces, cities and districts, with their six-digit codes. */
export const provinces = build()

/** What a user picks a city from. Counties without one stand beside the cities: the tree has them under "省直辖县" and the like. */
export const citiesOfProvinces = provinces.map(({ label, children }) => ({
  name: label,
  cities: children.flatMap(city => /直辖县/.test(city.label) ? city.children.filter(({ value }) => value !== '0').map(county => county.label) : city.label),
}))
