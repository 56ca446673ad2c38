import { KvtChatServer } from '../../api/start'
import { stored } from '../../platform/storage'
import { useStore } from '../../store'
import { ownAccount } from '../people/ownAccount'
import { nameOf, pictureOf } from '../people/person'
import { arrived } from '../reply'
import { chatUserId } from './chatFrames'

/** What follows the registration: nothing, the socket, or the socket and the server's unread counts. */
type Then = 'nothing' | 'socket' | 'counts'

/** As long as it is on its way. */
let registration: ReturnType<typeof register> | undefined

/** Makes the signed-in user known to the chat service. Runs at every show of many pages; registering again is allowed. */
export async function foundUserChat(then: Then) {
  const mine = registration = register()
  const isKnown = await mine
  if (registration === mine) registration = undefined
  if (isKnown && then !== 'nothing') wxInit(then === 'counts')
}

/** False when the chat service wants nobody of that name; nothing when that couldn't be found out. */
async function register() {
  const userId = stored('userId')
  if (!userId) return false
  const user = await ownAccount()
  const reply = user && await arrived(KvtChatServer({ UUID: chatUserId(userId), name: nameOf(user), img: pictureOf(user) }))
  if (!reply || stored('userId') !== userId) return undefined
  if (reply.data?.code !== 0) return false
  const store = useStore()
  const userTalkId = reply.data.data
  // Somebody else may have signed in without the user before them signing out.
  if (store.userTalkId !== userTalkId) store.signedOut()
  store.SET_USERTALKID(userTalkId)
  return true
}

/** Waits for the registration, or starts it again when it has failed: then a user who is signed in can chat, or is told why not. */
export const mayChat = async () => useStore().userTalkId !== '' || await (registration ?? register())

function wxInit(withCounts: boolean) {
  const store = useStore()
  if (!store.userTalkId) return
  const isCounting = store.wsOpen && store.jiaobiaoBug
  store.wsInit(store.userTalkId)
  if (stored('unsent')) void import('../../pageA/talk/room').then(({ resume }) => resume())
  if (withCounts && !isCounting) setTimeout(() => void store.readUnread(), 500)
}
