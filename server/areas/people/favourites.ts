import { and, desc, eq, inArray, isNull } from 'drizzle-orm'
import { getVehicleCollect } from '../../../src/api/comment'
import { onClosing } from '../../people/closing'
import { answer } from '../../answer'
import { db } from '../../database'
import { page } from '../../rows'
import { vehicleCollects, vehicles } from '../../tables'

answer(getVehicleCollect, ({ userid, type, pageNo, pageSize }, asker) => page(
  db.select({
    vehicleid: vehicles.id,
    lb_vehicle_img: vehicles.lbVehicleImg,
    lb_vehicle_name: vehicles.lbVehicleName,
    lb_vehicle_plate: vehicles.lbVehiclePlate,
    lb_vehicle_daily_rent: vehicles.lbVehicleDailyRent,
    lb_original_price: vehicles.lbOriginalPrice,
    lb_if_vendibility_rentable: vehicles.lbIfVendibilityRentable,
    lb_is_shelf: vehicles.lbIsShelf,
  }).from(vehicleCollects).innerJoin(vehicles, eq(vehicles.id, vehicleCollects.vehicleId))
    .where(and(
      eq(vehicleCollects.userId, asker.sender(userid).id),
      // One for rent and for sale stands in both lists.
      inArray(vehicles.lbIfRentableVendibility, type === '1' ? [0, 2] : [1, 2]),
      // Nobody can open what is under review again or deleted.
      eq(vehicles.lbVehicleAudit, 2),
      isNull(vehicles.deletedTime),
    ))
    .orderBy(desc(vehicleCollects.createTime), desc(vehicleCollects.id)),
  pageNo, pageSize))

onClosing({ removes: ({ id }) => db.delete(vehicleCollects).where(eq(vehicleCollects.userId, id)).run() })
