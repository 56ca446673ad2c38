import { computed, effectScope, getCurrentScope, ref, shallowRef, watch } from 'vue'
import { callback, selRoomMessageHistory } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { forget, ownId, store as keep, stored, type TalkItem } from '../../platform/storage'
import { chatUserId, group, readContent, writeContent, type MessageContent, type OutgoingMessage, type RoomMessage } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'
import { useStore } from '../../store'
import { isSame, offsetOf, sure } from './history'

const pageSize = 5
/** Milliseconds between two looks at a history that lacks something. */
const pause = 3000
/** What it still lacks after these it won't get any more. */
const patience = 3 * pause

/** They outlive their pages: what was written without a network goes out whatever the user does meanwhile. */
const rooms = new Map<string, ReturnType<typeof createRoom>>()

export function talkRoom(homeNum: Id, memberuuid: string) {
  const name = `${homeNum} ${memberuuid}`
  if (!rooms.has(name)) rooms.set(name, effectScope(true).run(() => createRoom(homeNum, memberuuid))!)
  return rooms.get(name)!
}

/** Sends what was written without a network before the app ended. */
export function resume() {
  for (const [homeNum, { to }] of Object.entries(stored('unsent') ?? {})) talkRoom(homeNum, to)
}

/** Gone out or heard, and not given up. */
const isOut = ({ sentAt, state }: TalkItem) => sentAt !== undefined && state !== 'failed'

/**
 * A room's messages. Each is drawn as soon as it is written or heard. The history, when it is read, puts them into the
 * service's order, and tells which own ones were lost: the service confirms nothing.
 */
function createRoom(homeNum: Id, memberuuid: string) {
  const store = useStore()
  const own = chatUserId(ownId())
  const isGroup = memberuuid === group
  const saved = stored('unsent')?.[homeNum]
  /** The end of the history, without a gap. */
  const known = shallowRef(saved?.known ?? [])
  /** What was written or heard since, and isn't in the history yet. */
  const recent = ref(saved?.recent ?? [])
  const talkList = computed(() => [...known.value, ...recent.value].filter(({ said }) => said))
  /** Undefined until the history has answered. */
  const hasOlder = ref(saved && true)
  /** The last page asked for didn't come. */
  const failed = ref(false)
  /** Is the user looking at it? Only then is the history read: to a service that means that the user has seen it. */
  const isWatched = ref(false)

  /** Own messages that the service hasn't sent back either. */
  const unconfirmed = () => recent.value.filter(({ id }) => id === undefined)

  watch(recent, () => {
    const { [homeNum]: _, ...all } = stored('unsent') ?? {}
    if (unconfirmed().length) all[homeNum] = { to: memberuuid, total, known: known.value.slice(-sure), recent: recent.value }
    if (Object.keys(all).length) keep('unsent', all)
    else forget('unsent')
  }, { deep: true })

  function itemOf(message: Omit<TalkItem, 'key' | 'text' | 'said'>, content = ''): TalkItem {
    const said = readContent(content)
    return { ...message, key: `${Date.now()} ${Math.random()}`, text: said ? writeContent(said) : content, said }
  }

  // --- what arrives --------------------------------------------------------------------------------

  /** How many messages the history had when it was looked at last. */
  let total = saved?.total ?? 0
  let isReading = false

  /** Pages of the history as one stretch, oldest message first; nothing when one didn't come. */
  async function getPages(first: number, last: number, tries = 3): Promise<{ rows: TalkItem[]; now: number } | undefined> {
    const asked = Array.from({ length: last - first + 1 }, (_, n) => arrived(selRoomMessageHistory(homeNum, first + n, { UUID: own })))
    const replies = (await Promise.all(asked)).map(reply => reply?.data)
    if (replies[0]?.code === 404) for (const mine of unconfirmed()) mine.state = 'failed' // no room of this user
    if (replies.some(reply => reply?.code !== 0)) return undefined
    const pages = replies.map(reply => reply!.data?._result)
    const now = pages[0]?.total ?? 0
    // A new message has pushed them on.
    if (tries > 1 && pages.some(page => page && page.total !== now)) return getPages(first, last, tries - 1)
    return { now, rows: pages.flatMap(page => page?.list ?? []).reverse().map(row => itemOf({
      id: row.chatRoomMessageSingId,
      userId: (isGroup ? row.chatRoomMessagePrototypeFrom : row.chatRoomMessageSingFrom) ?? '',
      headImg: row.chatUserImg,
      sentAt: first === 1 ? Date.now() : 0,
    }, isGroup ? row.chatRoomMessagePrototypeContent : row.chatRoomMessageSingContent)) }
  }

  /** Brings what is here into line with the history, of which it reads as many pages as that takes. */
  async function readNew(last = 1): Promise<boolean> {
    const [start, socket, isSettled] = [Date.now(), isOnline() ? openedAt : Infinity, store.wsSettled()]
    const pages = await getPages(1, last)
    if (!pages) return false
    const { rows, now } = pages
    const offset = offsetOf(rows, known.value, known.value.length + now - total - rows.length)
    // After a long absence the room begins anew: with all that was written and heard since, or with none if that is too new.
    const since = recent.value.filter(isOut)
    const found = since.findIndex(item => rows.some(row => isSame(item, row)))
    const isCovered = found < 0 ? since.every(({ sentAt }) => sentAt! >= Math.max(start - pause, socket)) : found === 0
    const hasMore = last * pageSize < now
    const isEnough = offset !== undefined || !hasMore || isCovered && (last > 1 || !known.value.length)
    if (!isEnough) return readNew(Math.min(last * 3, Math.ceil(now / pageSize)))

    total = now
    const place = Math.max(offset ?? 0, 0)
    if (!place) hasOlder.value = hasMore
    const drawn = [...known.value.slice(place), ...recent.value.filter(({ sentAt }) => sentAt !== undefined)]
    known.value = [...known.value.slice(0, place), ...rows.map(row => {
      const found = drawn.findIndex(item => isSame(item, row))
      if (found < 0) return row
      const [{ key, id, sentAt }] = drawn.splice(found, 1) as [TalkItem]
      return { ...row, key, id: row.id ?? id, sentAt } // it stays where it is drawn
    })]

    const isLate = (item: TalkItem) => isOut(item) && item.sentAt! <= start - patience
    recent.value = recent.value.filter(item => item.sentAt === undefined || drawn.includes(item))
      .filter(item => item.id === undefined || !isLate(item)) // what others said has been deleted
    for (const mine of unconfirmed().filter(isLate)) {
      if (mine.sentAt! < socket) { // went down with an earlier one
        if (isSettled) Object.assign(mine, { state: 'waiting', sentAt: undefined })
      } else {
        mine.state = 'failed'
        store.wxClose() // a connection can die without closing
      }
    }
    flush()
    return true
  }

  async function readOlder() {
    if (isReading || !hasOlder.value) return
    isReading = true
    if (recent.value.some(isOut)) await look() // pages are counted from the newest message
    // Some that are here show where the others belong. Several pages at a time: each addition moves everything that is drawn.
    const first = Math.floor(Math.max(known.value.length - sure, 0) / pageSize) + 1
    const last = Math.min(first + 3, Math.ceil(total / pageSize))
    const pages = await getPages(first, last)
    isReading = false
    failed.value = !pages
    if (!pages) return
    const { rows, now } = pages
    const offset = offsetOf(rows, known.value, known.value.length + now - total - (first - 1) * pageSize - rows.length)
    if (offset === undefined) { // too much has been deleted meanwhile
      known.value = []
      return void look()
    }
    if (offset < 0) known.value = [...rows.slice(0, -offset), ...known.value]
    hasOlder.value = last * pageSize < now
  }

  function receive({ message, img }: RoomMessage) {
    const { chatRoomMessageSingId: id, chatRoomMessageSingFrom: userId, chatRoomMessageSingContent: content } = message
    const heard = itemOf({ id, userId, headImg: img, sentAt: Date.now() }, content)
    // The history may have been quicker, and some services send own messages back.
    const drawn = [...known.value, ...recent.value]
      .find(item => item.id === undefined ? item.sentAt! > Date.now() - patience && isSame(item, heard) : item.id === id)
    if (drawn) Object.assign(drawn, { id, state: undefined })
    else recent.value.push(heard)
    if (!isWatched.value) return
    if (userId !== own) store.DEL_MSG_NO_READ(1)
    if (isGroup) void arrived(callback(2, id, own))
    if (!isGroup || drawn) void look()
    lookLater()
  }

  // --- when the history is read --------------------------------------------------------------------

  let running: Promise<boolean> | undefined
  let again = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Whoever asks while it is being read has it read once more. */
  function look() {
    again = running !== undefined
    return running ??= (async () => {
      do {
        again = false
        failed.value = !await readNew()
      } while (again && !failed.value)
      running = undefined
      lookLater()
      return !failed.value
    })()
  }

  /** Looks again as long as the history lacks something. */
  function lookLater() {
    if (recent.value.some(isOut)) timer ??= setTimeout(() => {
      timer = undefined
      if (isWatched.value && isOnline()) void look()
    }, pause)
  }

  /** Brings the room up to date, and the badge with it: what the user sees now is read. */
  async function catchUp() {
    if (await look() && isWatched.value) void store.readUnread()
  }

  // --- what is sent --------------------------------------------------------------------------------

  /** The socket may be that of the next user. */
  const isOnline = () => store.wsOpen && store.userTalkId === own

  /** When the chat socket opened last. */
  let openedAt = Date.now()

  const scope = getCurrentScope()!
  watch(() => store.userTalkId, id => {
    if (id) return
    rooms.clear() // signed out
    scope.stop()
  }, { flush: 'sync' })
  watch(() => store.wsOpen, isOpen => {
    if (!isOpen) return
    openedAt = Date.now()
    flush()
    if (isWatched.value) void catchUp()
  }, { flush: 'sync' })

  function flush() {
    if (!isOnline()) return
    for (const mine of recent.value) {
      if (mine.sentAt !== undefined) continue
      store.ws!.send(JSON.stringify({
        chatRoomMessageSingFrom: own, chatRoomMessageSingTo: memberuuid, chatRoomId: homeNum, chatRoomMessageSingContent: mine.text,
      } satisfies OutgoingMessage))
      Object.assign(mine, { state: undefined, sentAt: Date.now() })
    }
    lookLater()
  }

  function sendMsg(content: MessageContent) {
    recent.value.push(itemOf({ userId: own, headImg: '', state: 'waiting' }, writeContent(content)))
    flush()
  }

  /** It may have arrived late: the history decides. */
  function sendAgain(key: string) {
    const mine = recent.value.find(item => item.key === key)
    if (mine?.state !== 'failed') return
    Object.assign(mine, { state: 'waiting', sentAt: 0 })
    void look()
  }

  flush()
  return { own, talkList, hasOlder, failed, isWatched, catchUp, readOlder, receive, sendMsg, sendAgain }
}
