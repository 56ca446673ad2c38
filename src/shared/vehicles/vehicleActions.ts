import { ref } from 'vue'
import { addVehicleCollect, deleteByCollectId } from '../../api/comment'
import type { Id } from '../../api/endpoint'
import type { UserProfile } from '../../api/user'
import { config } from '../../config'
import { toast } from '../../platform/dialogs'
import { usePage } from '../../platform/pages'
import { isInFront, type Query } from '../../platform/pageStack'
import { share } from '../../platform/share'
import { ownId, stored } from '../../platform/storage'
import { openChat } from '../chat/openChat'
import { nameOf } from '../people/person'
import { needed, type LoadedRecord } from '../record'
import { accepted } from '../reply'
import { submitGuard } from '../forms/submitGuard'

/** What the pages of a motorcycle offer, be it for rent or for sale. */

/** `collectId` is that of the entry among the user's favourites; the page takes it from each record. */
export function favourite(vehicleId: Id, vehicle: LoadedRecord<unknown>, { quiet = false } = {}) {
  const collectId = ref<Id | null>()
  const onEnshrine = submitGuard(async () => {
    if (!await needed(vehicle)) return
    if (!collectId.value) {
      collectId.value = (await accepted(addVehicleCollect({ userId: ownId(), vehicleId }), { quiet }))?.result
    } else if (await accepted(deleteByCollectId({ id: collectId.value }), { quiet })) {
      collectId.value = null
    }
  })
  return { collectId, onEnshrine }
}

/** A chat with whoever offers the motorcycle. */
export function ownerChat(vehicle: LoadedRecord<unknown>, owner: LoadedRecord<UserProfile>) {
  const page = usePage()
  return submitGuard(async (more: Query) => {
    const person = await needed(vehicle) ? await needed(owner) : undefined
    if (!person || !isInFront(page)) return
    if (stored('userId') === person.id) return toast('不可以和自己对话！')
    await openChat(person.id, nameOf(person), more)
  })
}

/** A card for a WeChat chat. A picture that WeChat can't take is the usual reason for a failure. */
export async function shareVehicle(title: string, picture: string | undefined, path: string) {
  const send = (imageUrl: string) => share({ to: 'chat', title, imageUrl, path })
  if (await send(picture ?? config.sharePicture) === 'failed') await send(config.sharePicture)
}
