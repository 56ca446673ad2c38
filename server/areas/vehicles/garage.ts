import { and, count, countDistinct, desc, eq, inArray, isNull, sql, sum, type SQL } from 'drizzle-orm'
import { delmycarelist, dupmycarelist, mycarelist, upmycarelist, updateCarEntrance } from '../../../src/api/myCar'
import { selectByid } from '../../../src/api/user'
import { policies } from '../../../src/shared/vehicles/policies'
import { personInRow } from '../../people/accounts'
import { Accepted, answer } from '../../answer'
import { db, together } from '../../database'
import { live } from '../../orders/statuses'
import { reservationOf } from '../../purchases'
import { refuse } from '../../refusal'
import { paging, wire } from '../../rows'
import { allocationItems, ledger, orders, users, vehicleCollects, vehicles, vehicleTransfers, vehicleTypes, type Vehicle } from '../../tables'
import { stamp } from '../../time'
import { checkNotPromised, ownVehicle } from '../../vehicles'
import { gearOf, policiesFor } from '../../vehicles/terms'

/** An owner's motorcycles: what each one lacks and earns, on and off the shelf. */

/** What the two tabs list: for rent, and for sale. Many a motorcycle is both. */
const kinds = new Map([['1', [1, 2]], ['2', [0, 2]]])

answer(mycarelist, ({ userId, type = '', pageNo, pageSize }, asker) => {
  const me = asker.sender(userId).id
  const gifts = db.select().from(vehicleTransfers).where(eq(vehicleTransfers.receiverId, me)).all()
  // Of hundreds only those of the page are read.
  const listed = (which: SQL) => db.select({ id: vehicles.id }).from(vehicles)
    .where(and(which, isNull(vehicles.deletedTime), inArray(vehicles.lbIfRentableVendibility, kinds.get(type) ?? [])))
    .orderBy(desc(vehicles.createTime), desc(vehicles.id)).all().map(({ id }) => id)
  const ids = [...listed(inArray(vehicles.id, gifts.map(({ vehicleId }) => vehicleId))), ...listed(eq(vehicles.lbUploadingUserId, me))]
  const { limit, offset } = paging(pageNo, pageSize)
  return {
    total: ids.length,
    pages: Math.ceil(ids.length / limit),
    list: ids.slice(offset, offset + limit).map(id => {
      const { vehicle, person, typeName } = rowOf.get({ id })!
      const gift = gifts.find(({ vehicleId }) => vehicleId === id)
      return {
        ...wire(vehicles, vehicle),
        ...person,
        ...lacks(vehicle),
        vehicle_type_name: typeName,
        lb_vehicle_driving_license: gift ? null : vehicle.lbVehicleDrivingLicense,
        status: gift ? '' : standing(vehicle),
        transferState: gift ? 1 : 0,
        transfer_id: gift?.id ?? null,
        transfer_wechat_name: gift ? person.lb_wechat_nickname : null,
        transfer_alipay_name: gift ? person.lb_alipay_nickname : null,
        transfer_name: gift ? person.lb_nickname : null,
        lb_personal_car: 1,
      }
    }),
  }
})

const slot = sql.placeholder
const rowOf = db.select({ vehicle: vehicles, person: personInRow, typeName: vehicleTypes.lbName }).from(vehicles)
  .innerJoin(users, eq(users.id, vehicles.lbUploadingUserId)).leftJoin(vehicleTypes, eq(vehicleTypes.id, vehicles.lbVehicleType))
  .where(eq(vehicles.id, slot('id'))).prepare()

/** Of the first 1 means that it is set, of the others that it is not. */
function lacks({ id, lbVehicleConfiguration, lbIfVendibilityRentable }: Vehicle) {
  const items = () => db.select({ id: allocationItems.vehicleid }).from(allocationItems).where(eq(allocationItems.vehicleid, id)).get()
  const held = policiesFor(id)
  return {
    peizhi: lbIfVendibilityRentable === 2 ? items() ? 1 : 2 : lbVehicleConfiguration ? 1 : 2,
    baoxian: policies.some(({ flag }) => held?.[flag] === 2) ? 2 : 1,
    zhuangbei: gearOf(id).length ? 2 : 1,
  }
}

const openOrders = db.select({ count: count() }).from(orders).where(and(eq(orders.lbVehicleId, slot('id')), inArray(orders.lbStatus, live))).prepare()

/** What an owner has got for a motorcycle: the money of an order is free when it is back. An earlier owner's is theirs. */
const earnings = db.select({ orders: countDistinct(orders.id), yuan: sum(ledger.amount).mapWith(ledger.amount) }).from(orders).crossJoin(ledger)
  .where(and(
    eq(orders.lbVehicleId, slot('id')), eq(ledger.kind, 'order'), eq(ledger.recordId, orders.id),
    eq(orders.lbOwnerId, slot('owner')), eq(ledger.wallet, orders.earnerId), eq(ledger.held, false), eq(ledger.earning, 'owner'),
  )).prepare()

function standing({ id, lbUploadingUserId: owner, lbIfReserve, lbIfRentableVendibility }: Vehicle) {
  if (lbIfReserve === 2) return '已售出'
  const isGivenAway = db.select().from(vehicleTransfers).where(eq(vehicleTransfers.vehicleId, id)).get()
  const open = openOrders.get({ id })!.count + (reservationOf(id) ? 1 : 0)
  const earned = earnings.get({ id, owner })!
  const texts = [isGivenAway && '等待对方接收', open && `${open}单进行中`, earned.orders && `收入￥${earned.yuan}（${earned.orders}单）`]
  return texts.filter(Boolean).join(' · ') || (lbIfRentableVendibility ? '暂无订单' : '')
}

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
  const { id } = ownVehicle(vehicleId, asker)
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
