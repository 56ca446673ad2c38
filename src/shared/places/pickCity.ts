import { pickColumns } from '../../platform/pickers'
import { provinces } from './regionTree'

/** A province's cities. Those that stand under none of them are its own: the tree has them under "省直辖县" and the like. */
const regions = provinces.map(({ label, children }) => ({
  label,
  cities: children.flatMap(city => city.label.includes('直辖')
    ? city.children.filter(({ value }) => value !== '0').map(place => place.label)
    : city.label),
}))
const names = regions.map(({ label }) => label)

/** The names of the province and the city that the user picks; begins with those of before. */
export async function pickCity(title: string, before: { province?: string; city?: string } = {}) {
  const province = Math.max(names.indexOf(before.province ?? ''), 0)
  const chosen = await pickColumns({
    title,
    columns: [names, regions[province]!.cities],
    selected: [province, Math.max(regions[province]!.cities.indexOf(before.city ?? ''), 0)],
    turned(column, index, picker) {
      if (column) return
      picker.columns = [names, regions[index]!.cities]
      picker.selected = [index, 0]
    },
  })
  const region = regions[chosen?.[0] ?? -1]
  return region && { province: region.label, city: region.cities[chosen![1]!]! }
}
