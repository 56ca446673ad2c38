import { and, eq, inArray, or } from 'drizzle-orm'
import { agreeTransfer, merchantAgreeFer, merchantRefuseFer, merchantTransfer, refuseTransfer, vehicleTransfer } from '../../../src/api/myCar'
import { nameOf } from '../../../src/shared/people/person'
import { answer, type Sent } from '../../answer'
import { db, together } from '../../database'
import { tell } from '../../events'
import { limit } from '../../limit'
import { storeWith } from '../../merchants'
import { garageAfter, mayGiveAway, staysWith } from '../../merchants/vehicles'
import { personWith } from '../../people/accounts'
import { onClosing } from '../../people/closing'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import type { Asker } from '../../session'
import { notRentTimes, vehicleInsurances, vehicles, vehicleTransfers } from '../../tables'
import { checkNotPromised, ownVehicle, vehicleBy } from '../../vehicles'

/** An owner gives a motorcycle to another user, who accepts it or doesn't: both from the own garage and from a store's. */

/** The answer says whether name, ID number and phone belong together: nobody may find that out by trying. */
const countTry = limit(10, '操作过于频繁，请稍后再试')

function give({ userid, vehicleId, lb_name = '', lb_id_card = '', lb_mobile = '' }: Sent<typeof vehicleTransfer>, asker: Asker) {
  const giver = asker.sender(userid)
  const vehicle = ownVehicle(vehicleId, asker, mayGiveAway)
  if (vehicle.lbIfReserve === 2) refuse('该车辆已售出')
  checkNotPromised(vehicle.id, '转移')
  const takeBack = countTry(giver.id)
  const receiver = personWith(lb_name, lb_mobile, lb_id_card) ?? refuse('身份信息不匹配,转移车辆失败,请重新填写信息再次提交')
  takeBack()
  if (receiver.id === vehicle.lbUploadingUserId) refuse(receiver.id === giver.id ? '不能把车辆转移给自己' : '该车辆已在对方名下')
  const same = and(eq(vehicleTransfers.vehicleId, vehicle.id), eq(vehicleTransfers.giverId, giver.id), eq(vehicleTransfers.receiverId, receiver.id))
  if (db.select().from(vehicleTransfers).where(same).get()) return // it waits, and rings once
  together(() => {
    db.delete(vehicleTransfers).where(eq(vehicleTransfers.vehicleId, vehicle.id)).run()
    db.insert(vehicleTransfers).values({ vehicleId: vehicle.id, giverId: giver.id, receiverId: receiver.id }).run()
    tell(receiver.id, { type: 16, title: '车辆转移', text: `${nameOf(giver)}赠送了您一辆“${vehicle.lbVehicleName}”，请到“${garageAfter(receiver.id, vehicle)}”确认是否接收。` })
  })
}
answer(vehicleTransfer, give)
answer(merchantTransfer, give)

/** The offer that is to be answered, by the user to whom it was made. */
function offer(id = '', asker: Asker) {
  const transfer = byId(vehicleTransfers, id) ?? refuse('该转移申请已失效')
  const receiver = asker.party(transfer.receiverId)
  return { ...transfer, receiver, vehicle: vehicleBy(transfer.vehicleId) }
}

type Answer = Sent<typeof agreeTransfer>

function agree({ transfeerId }: Answer, asker: Asker) {
  const { id, giverId, receiver, vehicle } = offer(transfeerId, asker)
  checkNotPromised(vehicle.id, '转移')
  const stays = staysWith(receiver.id, vehicle)
  together(() => {
    db.update(vehicles).set({
      lbUploadingUserId: receiver.id, donation: 1,
      // Among the people of a merchant nothing else changes. Elsewhere the new owner decides on the terms before riders see it.
      ...stays ? { type2: '1' } : { type2: '', lbIsShelf: 2, lbIfAutotrophy: 1 },
    }).where(eq(vehicles.id, vehicle.id)).run()
    if (!stays) {
      db.delete(vehicleInsurances).where(eq(vehicleInsurances.lbVehicleId, vehicle.id)).run()
      db.delete(notRentTimes).where(eq(notRentTimes.lbVehicleId, vehicle.id)).run()
    }
    db.delete(vehicleTransfers).where(eq(vehicleTransfers.id, id)).run()
    const concerned = new Set([giverId, vehicle.lbUploadingUserId, storeWith(vehicle)?.ownerId ?? giverId])
    concerned.delete(receiver.id)
    for (const userId of concerned) {
      tell(userId, { type: 16, title: '车辆转移', text: `${nameOf(receiver)}已接收${userId === giverId ? '您转移的' : ''}“${vehicle.lbVehicleName}”。` })
    }
  })
}
answer(agreeTransfer, agree)
answer(merchantAgreeFer, agree)

function decline({ transfeerId }: Answer, asker: Asker) {
  const { id, giverId, receiver, vehicle } = offer(transfeerId, asker)
  together(() => {
    db.delete(vehicleTransfers).where(eq(vehicleTransfers.id, id)).run()
    tell(giverId, { type: 16, title: '车辆转移', text: `${nameOf(receiver)}拒绝了您转移的“${vehicle.lbVehicleName}”。` })
  })
}
answer(refuseTransfer, decline)
answer(merchantRefuseFer, decline)

onClosing({
  removes({ id }) {
    const own = db.select({ id: vehicles.id }).from(vehicles).where(eq(vehicles.lbUploadingUserId, id))
    db.delete(vehicleTransfers).where(or(inArray(vehicleTransfers.vehicleId, own), eq(vehicleTransfers.receiverId, id))).run()
  },
})
