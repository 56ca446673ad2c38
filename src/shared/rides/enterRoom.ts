import type { MyActivityRow } from '../../api/activity'
import { addChatRoom } from '../../api/chat'
import { openPage, topPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { chatUserId, group } from '../chat/chatFrames'
import { arrived } from '../reply'

/** Opens the group room of a ride. It opens even when it can't be brought back into the list of rooms. */
export async function enterRoom({ chat_room_id: homeNum, lb_release_theme: title }: Pick<MyActivityRow, 'chat_room_id' | 'lb_release_theme'>) {
  const from = topPage.value
  await arrived(addChatRoom({ UUID: chatUserId(ownId()), chatRoomId: homeNum }))
  if (topPage.value === from) void openPage('pageA/talk/talk', { title, homeNum, memberuuid: group, noReadOnlyCount: '0' })
}
