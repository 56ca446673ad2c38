import type { Ref } from 'vue'
import type { UserProfile } from '../../api/user'
import type { RentalVehicle } from '../../api/vehicle'
import { confirm } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { picturesIn } from '../../shared/display'
import { orderGate } from '../../shared/orders/orderGate'
import type { LoadedRecord } from '../../shared/record'
import { userGuard } from '../../shared/forms/submitGuard'
import { shareCard } from '../../shared/shareCard'
import { ownerChat } from '../../shared/vehicles/vehicleActions'
import type { ShownVehicle } from './rules'

/** What the mini-program edition asks for when its own menu shares the page; nothing here calls it. */
export const menuShareVehicle = ({ id, lb_vehicle_name }: ShownVehicle) =>
  ({ title: lb_vehicle_name ?? '', path: `/pageA/carDetail/carDetail?vehicleId=${id}`, imageUrl: '' })

/** What a rider can do with a motorcycle. */
export function vehicleActions(carData: Readonly<Ref<ShownVehicle>>, vehicle: LoadedRecord<RentalVehicle>, info: LoadedRecord<UserProfile>) {
  const talk = ownerChat(vehicle, info)
  const contactCar = () => talk({ showLink: '0', carId: carData.value.id })

  async function bargain() {
    const text = '砍价成功后，提交订单不要付款，在“待支付”订单中，点击“申请改价”,车主改价后再支付！'
    if (await confirm({ title: '砍价提示', text, confirmText: '去砍价', cancelText: '取消' })) await talk({ kan: '1' })
  }

  function share() {
    const { id, lb_vehicle_name, lb_vehicle_imgs } = carData.value
    return shareCard(lb_vehicle_name ?? '', picturesIn(lb_vehicle_imgs)[0], `pageA/carDetail/carDetail?vehicleId=${id}`)
  }

  const isReady = orderGate()
  const goRent = userGuard(async () => {
    if (await isReady()) await openPage('pageB/order/confirmOrder', { vehicleId: carData.value.id })
  })

  return { contactCar, bargain, share, goRent }
}
