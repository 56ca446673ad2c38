import { and, asc, desc, eq, gt, isNotNull, notInArray, sql, type SQL } from 'drizzle-orm'
import { guessYouLikeCar, queryTenantableVendibilityCar } from '../../../src/api/usedCar'
import {
  deleteUserPretialHistory, insertUserPretialHistory, selectPreferentialCar, selectUserPretialHistory,
} from '../../../src/api/vehicle'
import { carList, selectVehicleBrand, selectVehicleSeries } from '../../../src/api/vehicleList'
import { answer, type Sent } from '../../answer'
import { db } from '../../database'
import { onClosing } from '../../people/closing'
import { byPopularity } from '../../vehicles/popularity'
import type { Asker } from '../../session'
import { searchHistories, vehicleBrands, vehicleBrowses, vehicles, vehicleTypes } from '../../tables'
import { byDistance, fitting, forRent, forSale, listed, listedInSnakeCase } from '../../vehicles/vehicleSearch'

const sorts = {
  dailyHdState: vehicles.lbVehicleDailyRent,
  deposit: vehicles.lbDeposit,
  displaceMent: vehicles.lbDisplacement,
  purchaseMoney: vehicles.lbVehiclePurchasePrice,
}

/** The app always sends the district where the rider is, though nobody has chosen it: it comes first, and the rest of the city after it. */
answer(carList, ({ lb_county = '', ...asked }) => {
  const chosen = Object.entries(sorts).flatMap(([key, column]) => {
    const direction = asked[key as keyof typeof sorts]
    if (direction === '1') return desc(column)
    // Without a price isn't cheap.
    return direction === '2' ? [...key === 'purchaseMoney' ? [asc(sql`${column} IS NULL`)] : [], asc(column)] : []
  })
  const bands = { rent: asked.dailyRentType, deposit: asked.depositType, displacement: asked.displacementType }
  const order = chosen.length ? chosen : [desc(eq(vehicles.lbCounty, lb_county))]
  return listed(asked, 1, and(forRent(), fitting(asked, bands)), ...order, byDistance(asked))
})

type Asked = Sent<typeof selectPreferentialCar>

/** Published by the rental form: some lists open no other page. */
const inRentalForm = eq(vehicles.lbIfVendibilityRentable, 1)

/** The lists whose codes count from 1. Rows show the rent and not the age or the distance, so its order goes first. */
function narrowed(asked: Asked, which: SQL | undefined, ...usual: SQL[]) {
  const rents = new Map([['1', desc(vehicles.lbVehicleDailyRent)], ['2', asc(vehicles.lbVehicleDailyRent)]])
  const orders = new Map([['1', desc(vehicles.shelfTime)], ['2', byPopularity()], ['3', byDistance(asked)]])
  const byRent = rents.get(asked.lb_vehicle_daily_rent_type ?? '')
  const order = orders.get(asked.type ?? '')
  const bands = {
    rent: asked.lb_vehicle_daily_rent_status,
    deposit: asked.lb_vehicle_deposit_type,
    displacement: asked.lb_displacement_type,
    price: asked.lb_vehicle_roll_out_price_type,
  }
  return listedInSnakeCase(asked, 0, and(forRent(), which, fitting(asked, bands, 1)),
    ...byRent ? [byRent] : [], ...order ? [order] : usual, byDistance(asked))
}

answer(selectPreferentialCar, asked => narrowed(asked, and(inRentalForm, gt(vehicles.lbOriginalPrice, vehicles.lbVehicleDailyRent))))

answer(queryTenantableVendibilityCar, asked => narrowed(asked, forSale(), desc(vehicles.shelfTime)))

// The types that somebody has looked at most come first.
answer(guessYouLikeCar, (asked, asker) => {
  const userId = visitor(asked.userId, asker)
  const liked = userId ? db.select({ type: vehicleBrowses.vehicleTypeId }).from(vehicleBrowses)
    .where(and(eq(vehicleBrowses.userId, userId), isNotNull(vehicleBrowses.vehicleTypeId)))
    .groupBy(vehicleBrowses.vehicleTypeId).orderBy(desc(sql`count(*)`)).limit(3).all() : []
  return narrowed(asked, inRentalForm, ...liked.map(({ type }) => desc(eq(vehicles.lbVehicleType, type ?? ''))))
})

answer(selectVehicleSeries, () => db.select().from(vehicleTypes).orderBy(sql`CAST(${vehicleTypes.id} AS INTEGER)`).all())
answer(selectVehicleBrand, () => db.select().from(vehicleBrands).orderBy(sql`CAST(${vehicleBrands.id} AS INTEGER)`).all())

// --- searches among the discounted -------------------------------------------------------------------

/** Who looks around without being signed in may search as well: a refusal would ask for it. */
const visitor = (userId: string | undefined, asker: Asker) => userId || asker.user ? asker.sender(userId).id : undefined

/** All that the page shows: no more are kept. */
const latestSearches = (userid = '') => db.select({ content: searchHistories.content }).from(searchHistories)
  .where(eq(searchHistories.userid, userid)).orderBy(desc(searchHistories.createTime), desc(searchHistories.id)).limit(20)

answer(selectUserPretialHistory, ({ userid }, asker) => latestSearches(visitor(userid, asker)).all())

answer(insertUserPretialHistory, (asked, asker) => {
  const userid = visitor(asked.userid, asker)
  const content = asked.content?.trim().slice(0, 100)
  if (!userid || !content) return
  db.delete(searchHistories).where(and(eq(searchHistories.userid, userid), eq(searchHistories.content, content))).run()
  db.insert(searchHistories).values({ userid, content }).run()
  db.delete(searchHistories).where(and(eq(searchHistories.userid, userid), notInArray(searchHistories.content, latestSearches(userid)))).run()
})

answer(deleteUserPretialHistory, ({ userid }, asker) => {
  db.delete(searchHistories).where(eq(searchHistories.userid, visitor(userid, asker) ?? '')).run()
})

onClosing({ removes: ({ id }) => db.delete(searchHistories).where(eq(searchHistories.userid, id)).run() })
