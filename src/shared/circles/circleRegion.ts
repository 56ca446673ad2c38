/** One circle each, whatever city is picked there. The region tree has longer names for some. */
const undivided = ['北京市', '天津市', '上海市', '重庆市', '香港', '澳门', '台湾']

/** The region of a circle for a picked place: as forms show it, and as it is stored, a city without its "市". */
export function circleRegion({ province, city }: { province: string; city: string }) {
  const whole = undivided.find(name => province.startsWith(name))
  const named = whole ?? city
  return { label: `${whole ?? province}-${named}`, areaid: named.replace(/市[^市]*$/, '') }
}
