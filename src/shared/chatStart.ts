import { KvtChatServer, selMessageReadonlyCount } from '../api/chat'
import { orderselMessageReadOnlyCount } from '../api/message'
import { userInfo, type Account } from '../api/user'
import { stored } from '../platform/storage'
import { useStore } from '../store'
import { nameOf, pictureOf } from './person'
import { accepted, arrived } from './reply'

/** What follows the registration: nothing, the socket, or the socket and the server's unread counts. */
type Then = 'nothing' | 'socket' | 'counts'

/** Makes the signed-in user known to the chat service. Runs at every show of many pages; registering again is allowed. */
export async function foundUserChat(then: Then) {
  const userId = stored('userId')
  if (!userId) return
  const user = await ownRecord(userId)
  if (!user) return
  const reply = await arrived(KvtChatServer({ UUID: `mt${userId}`, name: nameOf(user), img: pictureOf(user) }))
  if (reply?.data?.code !== 0 || stored('userId') !== userId) return
  const store = useStore()
  const userTalkId = reply.data.data
  // Somebody else may have signed in without the user before them signing out.
  if (store.userTalkId !== userTalkId) store.signedOut()
  store.SET_USERTALKID(userTalkId)
  if (then !== 'nothing') wxInit(userId, then === 'counts')
}

async function ownRecord(userId: string): Promise<Account | undefined> {
  const text = stored('userInfo')
  if (text) return JSON.parse(text) as Account
  return (await accepted(userInfo({ userId }), { quiet: true }))?.result
}

function wxInit(userId: string, withCounts: boolean) {
  const store = useStore()
  if (store.wsOpen || !store.userTalkId) return
  store.wsInit(store.userTalkId)
  if (withCounts) setTimeout(() => void addUnreadCounts(userId), 500)
}

/** Once per run, and only when both counts have answered: a half-failed attempt would count the first one twice. */
async function addUnreadCounts(userId: string) {
  if (stored('userId') !== userId) return
  const store = useStore()
  const { userTalkId } = store
  const messages = await accepted(orderselMessageReadOnlyCount({ userId, readonly: 2 }), { quiet: true })
  if (!messages) return
  const chats = await arrived(selMessageReadonlyCount({ UUID: userTalkId }))
  if (chats?.data?.code !== 0 || store.jiaobiaoBug || store.userTalkId !== userTalkId) return
  store.SET_MSG_NO_READ(Math.max(messages.result, 0) + Math.max(chats.data.data, 0))
  store.SET_MSG_BUG()
  store.showUnread()
}
