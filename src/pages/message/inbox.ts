import { ref, watch } from 'vue'
import { delChatRoomId, getChatRoomListNew, type ChatRoom } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { selMessageTypeReadOnlyCount, type UnreadByCategory } from '../../api/message'
import { showSlowLoading, toast } from '../../platform/dialogs'
import { isInFront, onHide, openPage, usePage } from '../../platform/pages'
import { ownId, ownStored, store as keep, stored } from '../../platform/storage'
import { chatUserId, type RoomMessage } from '../../shared/chat/chatFrames'
import { onFrame } from '../../shared/chat/onFrame'
import { endsByTotal, pagedList } from '../../shared/pagedList'
import { accepted, arrived } from '../../shared/reply'
import { useStore } from '../../store'
import { countNotice, whole } from './categories'

/** The message tab's categories and chat rooms: what it showed last, then what the server says, then every frame. */
export function useInbox() {
  const store = useStore()
  const unread = ref<UnreadByCategory>()
  /** The room that lies over the tab: what comes there is read. */
  let openRoom: string | undefined
  let frames = 0
  /** Rooms that a frame has brought. Whether they are groups only the list tells. */
  const unlisted = new Set<Id>()

  const own = () => ({ UUID: chatUserId(ownId()) })

  const rooms = pagedList<ChatRoom>({
    first: 1,
    async load(page): Promise<{ list: ChatRoom[]; total: number } | undefined> {
      const reply = (await arrived(getChatRoomListNew(page, own())))?.data
      // Some services have no data for whoever has no rooms.
      return reply?.code === 0 ? reply.data ?? { list: [], total: 0 } : undefined
    },
    ended: endsByTotal,
    key: ({ roomId }) => roomId,
  })

  /** Asks once more when something has come meanwhile: nobody could tell whether the answer has it. */
  async function refresh() {
    let before
    do {
      before = frames
      const [counts] = await Promise.all([
        accepted(selMessageTypeReadOnlyCount({ userId: ownId(), readonly: 2 }), { quiet: true }),
        rooms.refresh(),
      ])
      if (counts?.result) unread.value = whole(counts.result)
    } while (before !== frames)
  }

  const page = usePage()
  // What came without a socket is known to the server alone.
  watch(() => store.wsOpen, isOpen => { if (isOpen && isInFront(page)) void refresh() })

  // --- what comes meanwhile ------------------------------------------------------------------------

  onFrame(({ message, notice }) => {
    frames++
    if (message) hear(message)
    else if (notice && unread.value) countNotice(unread.value, notice)
  })

  function hear({ message, img, name }: RoomMessage) {
    const { chatRoomId: roomId, chatRoomMessageSingFrom: sender } = message
    const known = rooms.rows.value.find(room => room.roomId === roomId)
    if (!known) unlisted.add(roomId)
    const room: ChatRoom = {
      roomId,
      toUuid: sender,
      memberUserList: [],
      vip: false,
      roomIcon: img,
      roomName: name,
      ...known,
      newMessage: message.chatRoomMessageSingContent,
      messageUp: message.chatRoomMessageSingTime,
      noReadOnlyCount: (known?.noReadOnlyCount ?? 0) + (roomId === openRoom || sender === store.userTalkId ? 0 : 1),
    }
    rooms.rows.value = known ? rooms.rows.value.map(other => other === known ? room : other) : [...rooms.rows.value, room]
  }

  // --- what the user does --------------------------------------------------------------------------

  async function talk(room: ChatRoom) {
    if (unlisted.has(room.roomId)) await rooms.refresh().finally(showSlowLoading())
    unlisted.delete(room.roomId)
    if (!isInFront(page)) return
    const { roomId, roomName, toUuid, noReadOnlyCount } = rooms.rows.value.find(({ roomId }) => roomId === room.roomId) ?? room
    openRoom = roomId
    await openPage('pageA/talk/talk', { title: roomName, homeNum: roomId, memberuuid: toUuid, noReadOnlyCount: String(noReadOnlyCount) })
    openRoom = undefined
  }

  async function remove(roomId: string) {
    const reply = await arrived(delChatRoomId(roomId, own()))
    const room = rooms.rows.value.find(room => room.roomId === roomId)
    if (!reply || !room) return
    if (reply.data?.code !== 0) return toast('删除失败，请重试')
    rooms.rows.value = rooms.rows.value.filter(other => other !== room)
    store.DEL_MSG_NO_READ(room.noReadOnlyCount)
    toast('删除成功')
    await refresh()
  }

  // --- what is shown at once when the app starts again ---------------------------------------------

  const last = ownStored('inbox')
  if (last) {
    unread.value = last.unread
    rooms.rows.value = last.rooms
  }
  onHide(() => {
    rooms.rows.value = rooms.rows.value.map(room => room.roomId === openRoom ? { ...room, noReadOnlyCount: 0 } : room)
    const userId = stored('userId')
    if (userId) keep('inbox', { userId, unread: unread.value, rooms: rooms.rows.value.slice(0, 10) })
  })

  return { unread, rooms, refresh, talk, remove }
}
