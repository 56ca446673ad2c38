import { toast } from '../platform/dialogs'
import { ownId } from '../platform/storage'
import { useStore, type Posting } from '../store'
import { accepted, arrived } from './reply'

/** Not every ban has an end. */
export const banNotice = (end?: string | null) => end ? `您已被禁言到${end}` : '您已被禁言'

/**
 * Asked before anything is published that others will read: may the user post, and is the content decent? With `wordsFirst`
 * both are always asked, the content first; a ban is what the user is told first all the same.
 * Without a `posting` only the user is asked about: the content is checked as it arrives.
 */
export async function mayPost(posting?: Posting, { wordsFirst = false } = {}) {
  const store = useStore()
  const words = posting && wordsFirst && store.requireMessage(posting)
  if (words && !await arrived(words)) return false
  const user = await accepted(store.ifCanMessage({ userId: ownId() }))
  if (!user) return false
  if (user.result?.bannedState === 2) {
    toast(banNotice(user.result.bannedDuration))
    return false
  }
  return !posting || Boolean(await accepted(words || store.requireMessage(posting)))
}
