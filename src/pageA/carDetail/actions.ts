import { ref, type Ref } from 'vue'
import { addVehicleCollect, deleteByCollectId } from '../../api/comment'
import { userInfo, type UserProfile } from '../../api/user'
import type { RentalVehicle } from '../../api/vehicle'
import { config } from '../../config'
import { confirm, toast } from '../../platform/dialogs'
import { onShow, openPage } from '../../platform/pages'
import { share as shareCard } from '../../platform/share'
import { stored } from '../../platform/storage'
import { picturesIn } from '../../shared/display'
import { openChat } from '../../shared/openChat'
import { nameOf } from '../../shared/person'
import type { LoadedRecord } from '../../shared/record'
import { accepted } from '../../shared/reply'
import { submitGuard } from '../../shared/submitGuard'
import { nextStep, type ShownVehicle } from './rules'

/** What an action can't do without. It is asked for again when an earlier request has failed, and then the user is told. */
async function needed<Result>({ value, load }: LoadedRecord<Result>) {
  if (!value.value) await load()
  return value.value
}

/** What a rider can do with a motorcycle. */
export function vehicleActions(carData: Ref<ShownVehicle>, vehicle: LoadedRecord<RentalVehicle>, info: LoadedRecord<UserProfile>) {
  const onEnshrine = submitGuard(async () => {
    if (!await needed(vehicle)) return
    const { id, ifCollect, vehicleCollectId } = carData.value
    if (!ifCollect) {
      const reply = await accepted(addVehicleCollect({ userId: stored('userId') ?? '', vehicleId: id }), { quiet: true })
      if (reply) Object.assign(carData.value, { ifCollect: 1, vehicleCollectId: reply.result })
    } else if (await accepted(deleteByCollectId({ id: vehicleCollectId ?? '' }), { quiet: true })) {
      carData.value.ifCollect = 0
    }
  })

  const contactCar = submitGuard(async (mode: 'contact' | 'bargain') => {
    const owner = await needed(vehicle) && await needed(info)
    if (!owner) return
    if (stored('userId') === owner.id) return toast('不可以和自己对话！')
    await openChat(owner.id, nameOf(owner), mode === 'bargain' ? { kan: '1' } : { showLink: '0', carId: carData.value.id })
  })

  async function bargain() {
    const text = '砍价成功后，提交订单不要付款，在“待支付”订单中，点击“申请改价”,车主改价后再支付！'
    if (await confirm({ title: '砍价提示', text, confirmText: '去砍价', cancelText: '取消' })) await contactCar('bargain')
  }

  async function share() {
    const { id, lb_vehicle_name: title = '', lb_vehicle_imgs } = carData.value
    const send = (imageUrl: string) =>
      shareCard({ to: 'chat', title: title ?? '', imageUrl, path: `pageA/carDetail/carDetail?vehicleId=${id}` })
    // A picture that WeChat can't take is the usual reason.
    if (await send(picturesIn(lb_vehicle_imgs)[0] ?? config.sharePicture) === 'failed') await send(config.sharePicture)
  }

  const authenticationShow = ref(false)
  onShow(() => { authenticationShow.value = false })

  /** Leads to the order, or to the page that mends what is missing; the rider then taps again. */
  const goRent = submitGuard(async () => {
    const profile = (await accepted(userInfo({ userId: stored('userId') ?? '' }), { quiet: true }))?.result
    if (!profile) return
    switch (nextStep(profile)) {
      case 'verify': authenticationShow.value = true; break
      case 'bind phone': await openPage('pages/login/APPregister', { id: profile.id }); break
      case 'upload papers': await openPage('pageB/order/uploadIdCard'); break
      case 'sign': await openPage('pageB/signature/signature'); break
      case 'order': await openPage('pageB/order/confirmOrder', { vehicleId: carData.value.id })
    }
  })

  return { onEnshrine, contactCar, bargain, share, goRent, authenticationShow }
}
