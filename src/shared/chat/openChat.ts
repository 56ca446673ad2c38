import { createChatRoom } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { toast } from '../../platform/dialogs'
import { openPage, topPage } from '../../platform/pages'
import type { Query } from '../../platform/pageStack'
import { useStore } from '../../store'
import { chatUserId } from './chatFrames'
import { arrived } from '../reply'

/** Opens the room where the user talks with somebody, under that one's name. */
export async function openChat(userId: Id, title: string, more: Query = {}) {
  const { userTalkId } = useStore()
  if (!userTalkId) {
    toast('登录过期')
    await openPage('pages/login/APPlogin')
    return
  }
  const memberuuid = chatUserId(userId)
  const from = topPage.value
  const room = (await arrived(createChatRoom({ UUID: userTalkId, memberuuid })))?.data
  // Whoever has gone elsewhere meanwhile isn't fetched back.
  if (room?.code !== 0 || topPage.value !== from) return
  await openPage('pageA/talk/talk', { homeNum: room.data, title, memberuuid, noReadOnlyCount: '0', ifCarMaster: '1', ...more })
}
