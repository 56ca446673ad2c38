import { and, desc, eq, ne, sql } from 'drizzle-orm'
import { queryVendibilityCar, selectSecondRemCar } from '../../../src/api/usedCar'
import { fenOf } from '../../../src/shared/money'
import { answer } from '../../answer'
import { vehicles } from '../../tables'
import { vehicleBy } from '../../vehicles'
import { fitting, forSale, listedInSnakeCase } from '../../vehicles/vehicleSearch'

/** By code, the motorcycles for rent and sale and those for sale only. */
const states = new Map([['1', 2], ['2', 0]])

/** Motorcycles for sale, the newest offers first: their rows tell the age. */
answer(queryVendibilityCar, asked => {
  const state = states.get(asked.carType ?? '')
  const bands = { price: asked.lbVehiclePurchasePriceType, displacement: asked.lbDisplacementType }
  return listedInSnakeCase(asked, 0, and(
    forSale(),
    state === undefined ? undefined : eq(vehicles.lbIfRentableVendibility, state),
    fitting({ ...asked, lb_vehicle_type: asked.lbVehicleType }, bands),
  ), desc(vehicles.shelfTime))
})

/** Others of the same city that the sale form has published: first those of its type, and of these the ones that cost about as much. */
answer(selectSecondRemCar, ({ vehicleid, pageNum, pageSize }) => {
  const like = vehicleBy(vehicleid)
  return listedInSnakeCase(
    { page: pageNum, size: pageSize }, 0,
    and(forSale(), fitting({ lb_city: like.lbCity ?? '' }), eq(vehicles.lbIfVendibilityRentable, 2), ne(vehicles.id, like.id)),
    desc(eq(vehicles.lbVehicleType, like.lbVehicleType ?? '')),
    sql`abs(${vehicles.lbVehicleRollOutPrice} - ${fenOf(like.lbVehicleRollOutPrice ?? 0)})`,
  )
})
