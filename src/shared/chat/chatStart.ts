import { KvtChatServer } from '../../api/start'
import { stored } from '../../platform/storage'
import { useStore } from '../../store'
import { ownAccount } from '../people/ownAccount'
import { nameOf, pictureOf } from '../people/person'
import { arrived } from '../reply'
import { chatUserId } from './chatFrames'

/** What follows the registration: nothing, the socket, or the socket and the server's unread counts. */
type Then = 'nothing' | 'socket' | 'counts'

/** Makes the signed-in user known to the chat service. Runs at every show of many pages; registering again is allowed. */
export async function foundUserChat(then: Then) {
  const userId = stored('userId')
  if (!userId) return
  const user = await ownAccount()
  if (!user) return
  const reply = await arrived(KvtChatServer({ UUID: chatUserId(userId), name: nameOf(user), img: pictureOf(user) }))
  if (reply?.data?.code !== 0 || stored('userId') !== userId) return
  const store = useStore()
  const userTalkId = reply.data.data
  // Somebody else may have signed in without the user before them signing out.
  if (store.userTalkId !== userTalkId) store.signedOut()
  store.SET_USERTALKID(userTalkId)
  if (then !== 'nothing') wxInit(then === 'counts')
}

function wxInit(withCounts: boolean) {
  const store = useStore()
  if (!store.userTalkId) return
  const isCounting = store.wsOpen && store.jiaobiaoBug
  store.wsInit(store.userTalkId)
  if (stored('unsent')) void import('../../pageA/talk/room').then(({ resume }) => resume())
  if (withCounts && !isCounting) setTimeout(() => void store.readUnread(), 500)
}
