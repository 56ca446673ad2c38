import { ref } from 'vue'
import { addVehicleCollect, deleteByCollectId } from '../../api/comment'
import type { Id } from '../../api/endpoint'
import type { UserProfile } from '../../api/user'
import { isInFront, usePage, type Query } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { openChat } from '../chat/openChat'
import { nameOf } from '../people/person'
import { needed, type LoadedRecord } from '../record'
import { accepted } from '../reply'
import { submitGuard, userGuard } from '../forms/submitGuard'

/** What the pages of a motorcycle offer, be it for rent or for sale. */

/** `collectId` is that of the entry among the user's favourites; the page takes it from each record. */
export function favourite(vehicleId: Id, vehicle: LoadedRecord<unknown>, { quiet = false } = {}) {
  const collectId = ref<Id | null>()
  const onEnshrine = userGuard(async () => {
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
    if (person && isInFront(page)) await openChat(person.id, nameOf(person), more)
  })
}
