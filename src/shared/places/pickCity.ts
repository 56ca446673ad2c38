import { pickColumns } from '../../platform/pickers'
import { citiesOfProvinces } from './regionTree'

/** The names of the province and the city that the user picks; begins with those of before. */
export async function pickCity(title: string, before: { province?: string; city?: string } = {}, provinces = citiesOfProvinces) {
  const names = provinces.map(({ name }) => name)
  const province = Math.max(names.indexOf(before.province ?? ''), 0)
  const { cities } = provinces[province]!
  const [row = -1, place = 0] = await pickColumns({
    title,
    columns: [names, cities],
    selected: [province, Math.max(cities.indexOf(before.city ?? ''), 0)],
    turned(column, index, picker) {
      if (column) return
      picker.columns = [names, provinces[index]!.cities]
      picker.selected = [index, 0]
    },
  }) ?? []
  const chosen = provinces[row]
  return chosen && { province: chosen.name, city: chosen.cities[place]! }
}
