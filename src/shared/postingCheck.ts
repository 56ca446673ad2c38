import { toast } from '../platform/dialogs'
import { ownId } from '../platform/storage'
import { useStore, type Posting } from '../store'
import { accepted } from './reply'

/** Asked before anything is published that others will read: may the user post, and is the content decent? */
export async function mayPost(posting: Posting) {
  const store = useStore()
  const user = await accepted(store.ifCanMessage({ userId: ownId() }))
  if (!user) return false
  if (user.result.bannedState === 2) {
    toast(`您已被禁言到${user.result.bannedDuration}`)
    return false
  }
  return Boolean(await accepted(store.requireMessage(posting)))
}
