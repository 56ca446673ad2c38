import { type Ref } from 'vue'
import type { Id } from '../../api/endpoint'
import { insertCommentReport, insertVehicleReport, type UsedVehicle } from '../../api/usedCar'
import type { UserProfile } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { call } from '../../platform/phone'
import { ownId, stored } from '../../platform/storage'
import { picturesIn } from '../../shared/display'
import { purchaseGate } from '../../shared/orders/orderGate'
import { needed, type LoadedRecord } from '../../shared/record'
import { ifStillHere } from '../../shared/reply'
import { report } from '../../shared/report'
import { submitGuard } from '../../shared/forms/submitGuard'
import { shareCard } from '../../shared/shareCard'
import { ownerChat } from '../../shared/vehicles/vehicleActions'
import type { ShownVehicle } from './rules'

/** What a buyer can do with a motorcycle. */
export function vehicleActions(
  vehicleId: Id, carData: Readonly<Ref<ShownVehicle>>, vehicle: LoadedRecord<UsedVehicle>, seller: LoadedRecord<UserProfile>,
) {
  const talk = ownerChat(vehicle, seller)
  const contactCar = () => talk({ showLink: '0', sell: '0', carId: vehicleId })

  const phone = submitGuard(async () => {
    const found = await ifStillHere(needed(vehicle))
    if (!found) return
    const { uploadingUserMobile: number } = found
    if (!number) return stored('userId') ? toast('车主没有留下手机号') : openPage('pages/login/APPlogin')
    if (await confirm({ title: '联系车主', text: `车主的手机号${number}`, confirmText: '去打电话', cancelText: '取消' })) call(number)
  })

  function share() {
    const { lb_vehicle_name, lb_vehicle_roll_out_price, lb_vehicle_condition, lb_vehicle_imgs } = carData.value
    const title = `${lb_vehicle_name ?? ''}   ￥${lb_vehicle_roll_out_price ?? ''}\r\n${lb_vehicle_condition ?? ''}`
    return shareCard(title, picturesIn(lb_vehicle_imgs)[0], `pageE/carDetail/carDetail?vehicleId=${vehicleId}`)
  }

  const { isReady, buy } = purchaseGate(vehicleId)
  const testRide = submitGuard(async () => {
    const text = '租上几天骑一骑，车子好不好，心里才明了…'
    if (!await confirm({ title: '试驾体验', text, confirmText: '租下试驾', cancelText: '我知道了' })) return
    if (await isReady()) await openPage('pageE/rent/rent', { vehicleId })
  })

  return { contactCar, phone, share, buy, testRide }
}

export type Reported = { kind: 'vehicle' | 'message' | 'reply'; id: Id }

/** The wheel begins with its second reason. */
export function reportOffer({ kind, id }: Reported) {
  return report(reportid => kind === 'vehicle'
    ? insertVehicleReport({ vehicleid: id, reportid, userid: ownId() })
    : insertCommentReport({ commentback: kind === 'message' ? 0 : 1, userid: ownId(), reportid, leaveid: id }), 1)
}
