import { and, desc, eq, type SQL } from 'drizzle-orm'
import { getAdList, getHotList, getRentList, getSaleList, selectAppUpdateInfo, type Advertisements } from '../../src/api/home'
import { answer, type Sent } from '../answer'
import { db } from '../database'
import { byPopularity } from '../vehicles/popularity'
import { mapRows, page, wire } from '../rows'
import { advertisements, appReleases, vehicles } from '../tables'
import { byDistance, fitting, forRent, forSale } from '../vehicles/vehicleSearch'

answer(getAdList, () => {
  const placements: Advertisements = {}
  for (const { placement, ...advertisement } of db.select().from(advertisements).orderBy(advertisements.position).all()) {
    const { ad_img_url, ad_open_url } = wire(advertisements, advertisement);
    (placements[placement as keyof Advertisements] ??= []).push({ ad_img_url, ad_open_url })
  }
  return placements
})

type Asked = Sent<typeof getHotList>

const card = {
  id: vehicles.id,
  lb_vehicle_img: vehicles.lbVehicleImg,
  lb_vehicle_name: vehicles.lbVehicleName,
  lb_vehicle_daily_rent: vehicles.lbVehicleDailyRent,
  lb_vehicle_roll_out_price: vehicles.lbVehicleRollOutPrice,
  lb_if_rentable_vendibility: vehicles.lbIfRentableVendibility,
  lb_if_vendibility_rentable: vehicles.lbIfVendibilityRentable,
}

function cards(asked: Asked, which: SQL | undefined, ...order: SQL[]) {
  const found = page(
    db.select(card).from(vehicles).where(and(fitting(asked), which)).orderBy(...order, desc(vehicles.shelfTime), vehicles.id),
    asked.page, asked.size, 1,
  )
  return mapRows(found, vehicle => ({ ...vehicle, lb_vehicle_img: vehicle.lb_vehicle_img ?? '' }))
}

// Its cards show a daily rent.
answer(getHotList, asked => cards(asked, forRent(), byPopularity()))

answer(getRentList, asked => cards(asked, forRent(), byDistance(asked)))

answer(getSaleList, asked => cards(asked, forSale()))

answer(selectAppUpdateInfo, ({ type }) =>
  db.select({ versionnumber: appReleases.versionnumber, updateaddress: appReleases.updateaddress }).from(appReleases)
    .where(eq(appReleases.type, Number(type) || 0)).orderBy(desc(appReleases.createTime)).get() ?? null)
