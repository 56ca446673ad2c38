import { createChatRoom } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { toast } from '../../platform/dialogs'
import { openPage, topPage, type Query } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { useStore } from '../../store'
import { arrived } from '../reply'
import { chatUserId } from './chatFrames'
import { mayChat } from './chatStart'

/** Opens the room where the user talks with somebody, under that one's name. */
export async function openChat(userId: Id, title: string, more: Query = {}) {
  if (userId === ownId()) return toast('不可以和自己对话！')
  const memberuuid = chatUserId(userId)
  const from = topPage.value
  const isKnown = await mayChat()
  if (topPage.value !== from) return
  if (isKnown === false) {
    toast('登录过期')
    await openPage('pages/login/APPlogin')
  }
  if (!isKnown) return
  const room = (await arrived(createChatRoom({ UUID: useStore().userTalkId, memberuuid })))?.data
  // Whoever has gone elsewhere meanwhile isn't fetched back.
  if (room?.code !== 0 || topPage.value !== from) return
  await openPage('pageA/talk/talk', { homeNum: room.data, title, memberuuid, noReadOnlyCount: '0', ifCarMaster: '1', ...more })
}
