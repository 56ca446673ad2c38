import { citiesOfProvinces } from '../places/regionTree'

/** The tree's longer names */
const short = new Map([['香港特别行政区', '香港'], ['澳门特别行政区', '澳门'], ['台湾省', '台湾']])

/** The provinces with the cities that circles are called after. */
export const circleProvinces = citiesOfProvinces.map(province => {
  const name = short.get(province.name)
  return name ? { name, cities: [name] } : province
})

/** How a form shows the picked region, and the key that its circle is stored under: the city without its "市". */
export const circleRegion = (province: string, city: string) =>
  ({ label: `${province}-${city}`, areaid: city.includes('市') ? city.slice(0, city.lastIndexOf('市')) : city })
