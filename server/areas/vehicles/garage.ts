import { and, eq, inArray } from 'drizzle-orm'
import { delmycarelist, dupmycarelist, mycarelist, upmycarelist, updateCarEntrance } from '../../../src/api/myCar'
import { selectByid } from '../../../src/api/user'
import { Accepted, answer } from '../../answer'
import { db, together } from '../../database'
import { inOwnGarage, mayDelete } from '../../merchants/vehicles'
import { refuse } from '../../refusal'
import { paging } from '../../rows'
import { vehicleCollects, vehicles, vehicleTransfers } from '../../tables'
import { stamp } from '../../time'
import { checkNotPromised, ownVehicle } from '../../vehicles'
import { garagePage, garageRow, isOfferedTo } from '../../vehicles/garageRows'

/** An owner's motorcycles: what each one lacks and earns, on and off the shelf. */

/** What the two tabs list: for rent, and for sale. Many a motorcycle is both. */
const kinds = new Map([['1', [1, 2]], ['2', [0, 2]]])

answer(mycarelist, ({ userId, type = '', pageNo, pageSize }, asker) => {
  const me = asker.sender(userId).id
  const isListed = inArray(vehicles.lbIfRentableVendibility, kinds.get(type) ?? [])
  return garagePage(and(inOwnGarage(me), isListed), and(isOfferedTo(me), isListed), paging(pageNo, pageSize, 1), id => garageRow(id, me)).vehicleList
})

answer(upmycarelist, ({ vehicleId }, asker) => {
  const { id, lbVehicleAudit, lbIfReserve } = ownVehicle(vehicleId, asker)
  if (lbIfReserve === 2) refuse('该车辆已售出')
  db.update(vehicles).set({ lbIsShelf: 1, shelfTime: stamp() }).where(eq(vehicles.id, id)).run()
  return new Accepted(lbVehicleAudit === 2 ? '上架成功' : '已上架，审核通过后可见', null)
})

answer(dupmycarelist, ({ vehicleId }, asker) => {
  db.update(vehicles).set({ lbIsShelf: 2 }).where(eq(vehicles.id, ownVehicle(vehicleId, asker).id)).run()
  return new Accepted('下架成功', null)
})

answer(delmycarelist, ({ vehicleId }, asker) => {
  const { id } = ownVehicle(vehicleId, asker, mayDelete)
  checkNotPromised(id, '删除')
  together(() => {
    db.update(vehicles).set({ lbIsShelf: 2, deletedTime: stamp(), reviewSince: null }).where(eq(vehicles.id, id)).run()
    db.delete(vehicleTransfers).where(eq(vehicleTransfers.vehicleId, id)).run()
    db.delete(vehicleCollects).where(eq(vehicleCollects.vehicleId, id)).run()
  })
})

answer(updateCarEntrance, ({ id, uploadingEntrance = '' }, asker) => {
  if (!/^[012]$/.test(uploadingEntrance)) refuse('请选择服务费')
  const vehicle = ownVehicle(id, asker)
  if (uploadingEntrance === '0' && vehicle.lbDeposit === null) refuse('免平台服务费的车辆需要押金，请先在车辆信息中填写')
  db.update(vehicles).set({ lbUploadingEntrance: Number(uploadingEntrance) }).where(eq(vehicles.id, vehicle.id)).run()
})

answer(selectByid, ({ id }, asker) => ownVehicle(id, asker))
