import { and, asc, count, desc, eq, gt, gte, inArray, lt, ne, not, notInArray, or, sql, type SQL } from 'drizzle-orm'
import { fenOf } from '../../src/shared/money'
import { newDate } from '../../src/shared/newDate'
import { bands, type Band } from '../../src/shared/vehicles/vehicleFilter'
import { db } from '../database'
import { reservedVehicles } from '../purchases'
import { mapRows, paging, wire, wordsIn } from '../rows'
import { searchedText, users, vehicles, vehicleTypes, type Vehicle } from '../tables'

/** What the lists of motorcycles have in common. */

interface Asked {
  lb_province?: string
  lb_city?: string
  lb_county?: string
  /** Id of a type, 0 for all */
  lb_vehicle_type?: string
  /** 1 private owners, 2 merchants */
  carSource?: string
  /** 1 for rent and for sale, 2 for rent only */
  carState?: string
  concentText?: string
}

/** What everybody may see: on the shelf and approved. */
export const isShown = and(eq(vehicles.lbIsShelf, 1), eq(vehicles.lbVehicleAudit, 2))

/** What somebody has bought is back in the lists when that comes to nothing. */
const notReserved = () => notInArray(vehicles.id, reservedVehicles())

export const forRent = () => and(inArray(vehicles.lbIfRentableVendibility, [1, 2]), gt(vehicles.lbVehicleDailyRent, 0), notReserved())
export const forSale = () => and(inArray(vehicles.lbIfRentableVendibility, [0, 2]), eq(vehicles.lbIfReserve, 1), notReserved())

const banded = {
  rent: vehicles.lbVehicleDailyRent,
  deposit: vehicles.lbDeposit,
  displacement: vehicles.lbDisplacement,
  price: vehicles.lbVehicleRollOutPrice,
}

type Kind = keyof typeof banded

/** What of a list's vehicles fits. A name or code that is missing, empty or unknown means "any", and so does "全部". */
export function fitting(asked: Asked, codes: Partial<Record<Kind, string>> = {}, firstCode = 0) {
  const words = wordsIn(asked.concentText?.toLowerCase())
  const city = words.find(word => cityNamed(word))
  return and(
    isShown,
    city ? cityNamed(city) : inRegion(asked),
    ...words.filter(word => word !== city).map(reads),
    ...Object.entries(codes).map(([kind, code]) => within(kind as Kind, Number(code) - firstCode)),
    Number(asked.lb_vehicle_type) ? eq(vehicles.lbVehicleType, asked.lb_vehicle_type!) : undefined,
    asked.carSource === '1' ? isPrivate() : asked.carSource === '2' ? not(isPrivate()) : undefined,
    asked.carState === '1' ? eq(vehicles.lbIfRentableVendibility, 2)
    : asked.carState === '2' ? eq(vehicles.lbIfRentableVendibility, 1) : undefined,
  )
}

function inRegion({ lb_province, lb_city, lb_county }: Asked) {
  if (!lb_city) return lb_province ? eq(vehicles.lbProvince, lb_province) : undefined
  return and(eq(vehicles.lbCity, lb_city), lb_county && lb_county !== '全部' ? eq(vehicles.lbCounty, lb_county) : undefined)
}

/** Whoever searches for a city means its motorcycles, wherever the list stands. */
function cityNamed(word: string) {
  const named = inArray(vehicles.lbCity, [word, `${word}市`])
  return db.select({ id: vehicles.id }).from(vehicles).where(named).limit(1).get() && named
}

const reads = (word: string) => or(
  sql`instr(${searchedText(vehicles)}, ${word})`,
  inArray(vehicles.lbVehicleType, db.select({ id: vehicleTypes.id }).from(vehicleTypes).where(sql`instr(lower(${vehicleTypes.lbName}), ${word})`)),
)

/** What has no deposit counts as 0; what has no price is not for sale. */
function within(kind: Kind, code: number) {
  const [, from, to]: Band = bands[kind][code] ?? ['']
  const column = banded[kind]
  const below = to === undefined ? undefined : lt(column, to)
  return and(from ? gte(column, from) : undefined, kind === 'deposit' && !from && below ? or(sql`${column} IS NULL`, below) : below)
}

/** What staff have published for their merchant isn't, though they are private owners, too. */
const isPrivate = () => and(sql`${vehicles.type2} IS NOT '1'`, inArray(vehicles.lbUploadingUserId, db.select({ id: users.id }).from(users).where(eq(users.lbIfMerchant, 1))))!

/** Nearest first; a degree of longitude is shorter than one of latitude. */
export function byDistance(asked: { lat?: string; lng?: string }): SQL {
  const [lng, lat] = [Number(asked.lng) || 0, Number(asked.lat) || 0]
  const shorter = Math.cos(lat * Math.PI / 180) ** 2
  return asc(sql`(${vehicles.lat} - ${lat}) * (${vehicles.lat} - ${lat})
    + (${vehicles.lng} - ${lng}) * (${vehicles.lng} - ${lng}) * ${shorter}`)
}

const row = {
  id: vehicles.id,
  lbVehicleImg: vehicles.lbVehicleImg,
  lbVehicleName: vehicles.lbVehicleName,
  lbDispatchVarAddress: vehicles.lbDispatchVarAddress,
  lbVehiclePlate: vehicles.lbVehiclePlate,
  lbVehicleType: vehicles.lbVehicleType,
  lbIfRentableVendibility: vehicles.lbIfRentableVendibility,
  lbIfVendibilityRentable: vehicles.lbIfVendibilityRentable,
  lbIfOnlySell: vehicles.lbIfOnlySell,
  lbVehicleDailyRent: vehicles.lbVehicleDailyRent,
  lbVehicleRollOutPrice: vehicles.lbVehicleRollOutPrice,
  lbCity: vehicles.lbCity,
  lbCounty: vehicles.lbCounty,
  shelfTime: vehicles.shelfTime,
  lbName: sql<string | null>`(SELECT lb_name FROM ${vehicleTypes} WHERE id = ${vehicles.lbVehicleType})`,
}

/** One page of a list's rows. The page after the first counts on an order without ties. */
export function listed(asked: Pick<Asked, 'concentText'> & { page?: string; size?: string }, firstPage: number, which: SQL | undefined, ...order: SQL[]) {
  const { limit, offset } = paging(asked.page, asked.size, firstPage)
  // To look through the texts takes longest: what one pass finds is counted on the way. All others are counted faster alone.
  const counted = sql<number | null>`${asked.concentText ? sql`count(*) OVER ()` : null}`
  const found = db.select({ id: vehicles.id, counted }).from(vehicles).where(which)
    .orderBy(...order, vehicles.id).limit(limit).offset(offset).all()
  const total = found[0]?.counted ?? (found.length || offset ? db.select({ total: count() }).from(vehicles).where(which).get()!.total : 0)
  const list = db.select(row).from(vehicles).where(inArray(vehicles.id, found.map(({ id }) => id))).orderBy(...order, vehicles.id).all()
  return { total, pages: Math.ceil(total / limit), list: list.map(vehicle => ({
    ...vehicle,
    lbVehicleImg: vehicle.lbVehicleImg ?? '',
    lbDispatchVarAddress: vehicle.lbDispatchVarAddress ?? '',
    lbVehiclePlate: vehicle.lbVehiclePlate ?? '',
    lbVehicleType: vehicle.lbVehicleType ?? '',
    lbVehicleDailyRent: vehicle.lbVehicleDailyRent ?? 0,
    lbName: vehicle.lbName ?? '',
  })) }
}

/** The same rows in the spelling of the lists with snake_case keys. */
export const listedInSnakeCase = (...what: Parameters<typeof listed>) => mapRows(listed(...what), ({ lbName, shelfTime, ...vehicle }) => ({
  ...wire(vehicles, vehicle),
  lb_name: lbName,
  turnoverTime: updated(shelfTime),
  update_time: shelfTime,
  // The operator's market names two keys its own way.
  vehiclePlate: vehicle.lbVehiclePlate,
  lbIfVendibilityRentable: vehicle.lbIfVendibilityRentable,
}))

/** Others of the same city: first those of its type, and of these the ones that cost about as much. */
export function listedBeside(vehicle: Vehicle, price: 'lbVehicleDailyRent' | 'lbVehicleRollOutPrice', which: SQL | undefined, page?: string, size?: string) {
  return listedInSnakeCase(
    { page, size }, 0, and(fitting({ lb_city: vehicle.lbCity ?? '' }), ne(vehicles.id, vehicle.id), which),
    desc(eq(vehicles.lbVehicleType, vehicle.lbVehicleType ?? '')), sql`abs(${vehicles[price]} - ${fenOf(vehicle[price] ?? 0)})`)
}

const units = [['年', 365 * 24 * 60], ['个月', 30 * 24 * 60], ['天', 24 * 60], ['小时', 60], ['分钟', 1]] as const

/** When a vehicle was last put on the shelf: "3小时前更新". */
export function updated(time: string, now = Date.now()) {
  const minutes = (now - newDate(time).getTime()) / 60_000
  const unit = units.find(([, size]) => minutes >= size)
  return unit ? `${Math.round(minutes / unit[1])}${unit[0]}前更新` : '刚刚更新'
}
