import { and, eq, inArray, or } from 'drizzle-orm'
import { agreeTransfer, refuseTransfer, vehicleTransfer } from '../../../src/api/myCar'
import { nameOf } from '../../../src/shared/people/person'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { tell } from '../../events'
import { limit } from '../../limit'
import { onClosing } from '../../people/closing'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { notRentTimes, users, vehicleInsurances, vehicles, vehicleTransfers } from '../../tables'
import { checkNotPromised, ownVehicle, vehicleBy } from '../../vehicles'

/** An owner gives a motorcycle to another user, who accepts it or doesn't. */

/** The answer says whether name, ID number and phone belong together: nobody may find that out by trying. */
const countTry = limit(10, '操作过于频繁，请稍后再试')

answer(vehicleTransfer, ({ userid, vehicleId, lb_name = '', lb_id_card = '', lb_mobile = '' }, asker) => {
  const giver = asker.sender(userid)
  const vehicle = ownVehicle(vehicleId, asker)
  if (vehicle.lbIfReserve === 2) refuse('该车辆已售出')
  checkNotPromised(vehicle.id, '转移')
  const takeBack = countTry(giver.id)
  const receiver = db.select().from(users).where(and(
    eq(users.lbMobile, lb_mobile.trim()), eq(users.lbName, lb_name.trim()), eq(users.lbIdCard, lb_id_card.trim().toUpperCase()), eq(users.lbAuthStatus, 2),
  )).get() ?? refuse('身份信息不匹配,转移车辆失败,请重新填写信息再次提交')
  takeBack()
  if (receiver.id === giver.id) refuse('不能把车辆转移给自己')
  together(() => {
    db.delete(vehicleTransfers).where(eq(vehicleTransfers.vehicleId, vehicle.id)).run()
    db.insert(vehicleTransfers).values({ vehicleId: vehicle.id, receiverId: receiver.id }).run()
    tell(receiver.id, { type: 16, title: '车辆转移', text: `${nameOf(giver)}赠送了您一辆“${vehicle.lbVehicleName}”，请到“我的车库”确认是否接收。` })
  })
})

/** The offer that is to be answered, by the user to whom it was made. */
function offer(id = '', asker: Asker) {
  const transfer = db.select().from(vehicleTransfers).where(eq(vehicleTransfers.id, id)).get() ?? refuse('该转移申请已失效')
  const receiver = asker.party(transfer.receiverId)
  return { ...transfer, receiver, vehicle: vehicleBy(transfer.vehicleId) }
}

function end(transferId: string, giverId: string, text: string) {
  db.delete(vehicleTransfers).where(eq(vehicleTransfers.id, transferId)).run()
  tell(giverId, { type: 16, title: '车辆转移', text })
}

answer(agreeTransfer, ({ transfeerId }, asker) => {
  const { id, receiver, vehicle } = offer(transfeerId, asker)
  checkNotPromised(vehicle.id, '转移')
  together(() => {
    // Off the shelf, and without the policies and holidays of the former owner, until the new one has decided on the terms.
    db.update(vehicles).set({ lbUploadingUserId: receiver.id, donation: 1, lbIsShelf: 2, type2: '', lbIfAutotrophy: 1 }).where(eq(vehicles.id, vehicle.id)).run()
    db.delete(vehicleInsurances).where(eq(vehicleInsurances.lbVehicleId, vehicle.id)).run()
    db.delete(notRentTimes).where(eq(notRentTimes.lbVehicleId, vehicle.id)).run()
    end(id, vehicle.lbUploadingUserId, `${nameOf(receiver)}已接收您转移的“${vehicle.lbVehicleName}”。`)
  })
})

answer(refuseTransfer, ({ transfeerId }, asker) => {
  const { id, receiver, vehicle } = offer(transfeerId, asker)
  together(() => end(id, vehicle.lbUploadingUserId, `${nameOf(receiver)}拒绝了您转移的“${vehicle.lbVehicleName}”。`))
})

onClosing({
  removes({ id }) {
    const own = db.select({ id: vehicles.id }).from(vehicles).where(eq(vehicles.lbUploadingUserId, id))
    db.delete(vehicleTransfers).where(or(inArray(vehicleTransfers.vehicleId, own), eq(vehicleTransfers.receiverId, id))).run()
  },
})
