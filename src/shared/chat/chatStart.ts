import { KvtChatServer } from '../../api/chat'
import { userInfo, type Account } from '../../api/user'
import { stored } from '../../platform/storage'
import { useStore } from '../../store'
import { nameOf, pictureOf } from '../people/person'
import { accepted, arrived } from '../reply'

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
  if (then !== 'nothing') wxInit(then === 'counts')
}

async function ownRecord(userId: string): Promise<Account | undefined> {
  const text = stored('userInfo')
  if (text) return JSON.parse(text) as Account
  return (await accepted(userInfo({ userId }), { quiet: true }))?.result
}

function wxInit(withCounts: boolean) {
  const store = useStore()
  if (!store.userTalkId) return
  const isCounting = store.wsOpen && store.jiaobiaoBug
  store.wsInit(store.userTalkId)
  if (stored('unsent')) void import('../../pageA/talk/room').then(({ resume }) => resume())
  if (withCounts && !isCounting) setTimeout(() => void store.readUnread(), 500)
}
