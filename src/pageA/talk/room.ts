import { computed, effectScope, ref, shallowRef, watch } from 'vue'
import { callback, selRoomMessageHistory, type ChatHistoryRow } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { forget, ownId, store as keep, stored } from '../../platform/storage'
import { chatUserId, group, readContent, writeContent, type MessageContent, type OutgoingMessage, type RoomMessage } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'
import { useStore } from '../../store'

/** A message as the room shows it. */
export interface TalkItem {
  key: string
  /** The service's number, which rises with time. */
  id: number
  userId: string
  headImg: string
  said?: MessageContent
  /** Of an own message that the service hasn't shown to have yet */
  state?: 'waiting' | 'failed'
}

const pageSize = 5
/** Milliseconds after which a message that is not in the history will not come any more. */
const patience = 3000
/** After more than these a room begins anew with its last page: to read them all would hold up what waits to be sent. */
const mostMissed = 100

let made = 0

/** When the chat socket opened last. */
let openedAt = Date.now()

/** They outlive their pages: what was written without a network goes out whatever the user does meanwhile. */
const rooms = new Map<Id, ReturnType<typeof createRoom>>()
const scope = effectScope(true)
let isListening = false

export function talkRoom(homeNum: Id, memberuuid: string) {
  return rooms.get(homeNum) ?? scope.run(() => {
    if (!isListening) listen()
    const room = createRoom(homeNum, memberuuid)
    rooms.set(homeNum, room)
    return room
  })!
}

/** Sends what was written without a network before the app ended. */
export function resume() {
  for (const [homeNum, [first]] of Object.entries(stored('unsent') ?? {})) {
    if (first && !rooms.has(homeNum)) void talkRoom(homeNum, first.to).catchUp()
  }
}

function listen() {
  isListening = true
  const store = useStore()
  watch(() => store.userTalkId, id => { if (!id) rooms.clear() }, { flush: 'sync' }) // signed out
  watch(() => store.wsOpen, isOpen => {
    if (!isOpen) return
    openedAt = Date.now()
    for (const room of rooms.values()) if (room.isWatched.value || room.unsent.value.length) void room.catchUp()
  }, { flush: 'sync' })
}

/**
 * A room's messages, each once and in the service's order, whether they come by history or by frame. Own messages are
 * told apart from lost ones by the history alone: the service confirms nothing.
 */
function createRoom(homeNum: Id, memberuuid: string) {
  const store = useStore()
  const own = chatUserId(ownId())
  const isGroup = memberuuid === group
  const arrivedItems = shallowRef<TalkItem[]>([])
  const unsent = ref(stored('unsent')?.[homeNum] ?? [])
  /** How many messages lie before the first one here; undefined until the history has answered. */
  const older = ref<number>()
  /** The last page asked for didn't come. */
  const failed = ref(false)
  /** Is the user looking at it? Only then is it read. */
  const isWatched = ref(false)
  /**
   * Does the service's history number its messages? Undefined until it has answered. Without numbers each has its place in the
   * room for one, which a frame doesn't tell: it only says that there is something new.
   */
  let isNumbered: boolean | undefined

  const talkList = computed(() => [
    ...arrivedItems.value.filter(({ said }) => said),
    ...unsent.value.map(({ key, text, failed }): TalkItem =>
      ({ key, id: 0, userId: own, headImg: '', said: readContent(text), state: failed ? 'failed' : 'waiting' })),
  ])

  watch(unsent, () => {
    const { [homeNum]: _, ...all } = stored('unsent') ?? {}
    if (unsent.value.length) all[homeNum] = unsent.value
    if (Object.keys(all).length) keep('unsent', all)
    else forget('unsent')
  }, { deep: true })

  // --- what arrives --------------------------------------------------------------------------------

  function add(items: TalkItem[]) {
    const known = new Set(arrivedItems.value.map(({ id }) => id))
    // Pages repeat what a new message has pushed on while they came.
    const fresh = items.filter(({ id }) => !known.has(id) && known.add(id))
    if (!fresh.length) return
    for (const item of fresh) {
      const text = item.userId === own && item.said ? writeContent(item.said) : undefined
      const sent = text && unsent.value.find(mine => mine.after !== undefined && mine.after < item.id && mine.text === text)
      if (!sent) continue
      item.key = sent.key // it stays where it is drawn
      unsent.value = unsent.value.filter(mine => mine !== sent)
    }
    arrivedItems.value = [...arrivedItems.value, ...fresh].sort((one, other) => one.id - other.id)
  }

  function itemOf(row: ChatHistoryRow, place: number): TalkItem {
    const id = row.chatRoomMessageSingId ?? place
    return {
      key: String(id),
      id,
      userId: (isGroup ? row.chatRoomMessagePrototypeFrom : row.chatRoomMessageSingFrom) ?? '',
      headImg: row.chatUserImg,
      said: readContent(isGroup ? row.chatRoomMessagePrototypeContent : row.chatRoomMessageSingContent),
    }
  }

  async function getMesList(page: number) {
    const reply = await arrived(selRoomMessageHistory(homeNum, page === 1 && !isWatched.value ? '01' : page, { UUID: own }))
    const result = reply?.data?.code === 0 ? reply.data.data?._result : undefined
    if (!result?.list) {
      if (reply) for (const mine of unsent.value) mine.failed = true // no room of this user
      return undefined
    }
    if (result.list[0]) isNumbered = result.list[0].chatRoomMessageSingId !== undefined
    const newest = result.total - (page - 1) * pageSize
    older.value = Math.max(Math.min(older.value ?? Infinity, newest - result.list.length), 0)
    return { items: result.list.map((row, n) => itemOf(row, newest - n)), total: result.total }
  }

  /** Everything from the first message here up to this one is here. */
  let complete: number | undefined
  let isReading = false

  /** The number of the last message here, counted from the room's first. */
  const held = () => (older.value ?? 0) + arrivedItems.value.length

  async function readNew() {
    let newest: number | undefined
    for (let page = 1; ; page++) {
      const result = await getMesList(page)
      if (!result) return false
      if (page === 1 && result.total - held() > mostMissed && !isReading && unsent.value.every(({ after }) => after === undefined)) {
        arrivedItems.value = []
        older.value = result.total - result.items.length
        complete = undefined
      }
      add(result.items)
      newest ??= result.items[0]?.id ?? 0
      // Up to what is here, or to where an own message may stand that was on its way when the app ended.
      const upTo = complete ?? Math.min(...unsent.value.map(({ after = Infinity }) => after))
      if (page * pageSize >= result.total || result.items.some(({ id }) => id <= upTo)) break
    }
    complete = newest
    return true
  }

  async function readOlder() {
    if (isReading || !older.value) return
    isReading = true
    const before = older.value
    const here = arrivedItems.value.length
    // Several pages at a time: each addition moves everything that is drawn.
    const next = Math.floor(here / pageSize) + 1
    const last = Math.min(next + 3, Math.ceil((before + here) / pageSize))
    const results = await Promise.all(Array.from({ length: last - next + 1 }, (_, i) => getMesList(next + i)))
    isReading = false
    failed.value = results.some(result => !result)
    if (failed.value) older.value = before // no gap: they are asked for again together
    else add(results.flatMap(result => result!.items))
  }

  function receive({ message, img }: RoomMessage) {
    const id = message.chatRoomMessageSingId
    if (isNumbered) {
      add([{ key: String(id), id, userId: message.chatRoomMessageSingFrom, headImg: img, said: readContent(message.chatRoomMessageSingContent) }])
    }
    if (!isWatched.value) return
    store.DEL_MSG_NO_READ(1)
    if (isGroup) void arrived(callback(2, id, own))
    if (!isGroup || !isNumbered) void look()
  }

  // --- what is sent --------------------------------------------------------------------------------

  /** The socket, by its opening, since which the history has been looked at. */
  let lookedSince: number | undefined
  let running: Promise<boolean> | undefined
  let again = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Reads what is new, and sends what is missing there. Whoever asks meanwhile has it done once more. */
  function look() {
    again = running !== undefined
    return running ??= (async () => {
      let isDone
      do {
        again = false
        const [start, socket, isSettled] = [Date.now(), isOnline() ? openedAt : undefined, store.wsSettled()]
        isDone = await readNew()
        failed.value = !isDone
        if (isDone && !again) settle(start, socket, isSettled)
      } while (isDone && again)
      running = undefined
      return isDone
    })()
  }

  /** Brings the room up to date, and the badge with it: what the user sees now is read. */
  async function catchUp() {
    const isDone = await look()
    if (isDone && isWatched.value) void store.readUnread()
    return isDone
  }

  function settle(start: number, socket: number | undefined, isSettled: boolean) {
    if (!socket) return
    let isDead = false
    for (const mine of unsent.value) {
      if (!mine.sentAt || mine.failed) continue
      if (mine.sentAt < socket) {
        if (isSettled) mine.sentAt = undefined // went down with an earlier socket
      } else if (mine.sentAt < start - patience) {
        isDead = mine.failed = true
      }
    }
    lookedSince = socket
    if (isDead) store.wxClose() // a connection can die without closing
    flush()
  }

  /** The socket may be that of the next user. */
  const isOnline = () => store.wsOpen && store.userTalkId === own

  function flush() {
    if (!isOnline() || lookedSince !== openedAt) return
    for (const mine of unsent.value) {
      if (mine.sentAt || mine.failed) continue
      store.ws!.send(JSON.stringify({
        chatRoomMessageSingFrom: own, chatRoomMessageSingTo: memberuuid, chatRoomId: homeNum, chatRoomMessageSingContent: mine.text,
      } satisfies OutgoingMessage))
      mine.sentAt = Date.now()
      mine.after ??= arrivedItems.value.at(-1)?.id ?? 0
      lookLater(300)
    }
  }

  function lookLater(wait: number) {
    if (timer || !isOnline() || unsent.value.every(mine => mine.failed)) return
    timer = setTimeout(() => {
      timer = undefined
      if (isOnline()) void look().then(() => lookLater(patience))
    }, wait)
  }

  function sendMsg(content: MessageContent) {
    unsent.value.push({ key: `own ${Date.now()} ${made++}`, to: memberuuid, text: writeContent(content) })
    flush()
    lookLater(300)
  }

  /** It may have arrived late: the history decides, as over what went down with an earlier socket. */
  function sendAgain(key: string) {
    const mine = unsent.value.find(other => other.key === key)
    if (!mine?.failed) return
    mine.failed = false
    mine.sentAt &&= 1
    void look().then(() => lookLater(patience))
  }

  return { own, talkList, unsent, older, failed, isWatched, catchUp, readOlder, receive, sendMsg, sendAgain }
}
