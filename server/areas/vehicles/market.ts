import { and, desc, eq } from 'drizzle-orm'
import { queryVendibilityCar, selectSecondRemCar } from '../../../src/api/usedCar'
import { answer } from '../../answer'
import { vehicles } from '../../tables'
import { vehicleBy } from '../../vehicles'
import { fitting, forSale, listedBeside, listedInSnakeCase } from '../../vehicles/vehicleSearch'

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

/** Of those that the sale form has published. */
answer(selectSecondRemCar, ({ vehicleid, pageNum, pageSize }) =>
  listedBeside(vehicleBy(vehicleid), 'lbVehicleRollOutPrice', and(forSale(), eq(vehicles.lbIfVendibilityRentable, 2)), pageNum, pageSize))
