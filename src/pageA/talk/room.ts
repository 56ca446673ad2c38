import { computed, effectScope, getCurrentScope, ref, shallowRef, watch } from 'vue'
import { callback, getChatRoomListNew } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { forget, ownId, store as keep, stored, type TalkItem } from '../../platform/storage'
import { chatUserId, group, writeContent, type MessageContent, type OutgoingMessage, type RoomMessage } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'
import { useStore } from '../../store'
import { History, isSame, itemOf } from './history'

/** So many messages are read at once. */
const stretch = 20
/** Milliseconds between two looks at a history that lacks something. */
const pause = 3000
/** Messages travel, and histories lag behind: what one lacks after this time won't come any more. */
const patience = 9000

/** They outlive their pages: what was written without a network goes out whatever the user does meanwhile. */
const rooms = new Map<string, ReturnType<typeof createRoom>>()

export function talkRoom(homeNum: Id, memberuuid: string) {
  const name = `${homeNum} ${memberuuid}`
  if (!rooms.has(name)) rooms.set(name, effectScope(true).run(() => createRoom(homeNum, memberuuid))!)
  return rooms.get(name)!
}

/** Sends what was written without a network before the app ended. */
export function resume() {
  for (const [homeNum, saved] of Object.entries(stored('unsent') ?? {})) talkRoom(homeNum, ('to' in saved ? saved : saved[0]!).to)
}

// Another tab may have sent what waits here, too.
addEventListener('storage', ({ key }) => { if (key === 'unsent') for (const room of rooms.values()) room.doubt('waiting') })

/** What is left of a room from the last run. Earlier versions of the app kept own messages alone. */
function savedRoom(homeNum: Id, own: string) {
  const saved = stored('unsent')?.[homeNum] ?? []
  return 'to' in saved ? saved : { next: 0, recent: saved.map(({ text, sentAt, failed }) =>
    itemOf({ userId: own, headImg: '', state: failed ? 'failed' : sentAt ? 'unsure' : 'waiting' }, text)) }
}

/**
 * A room's messages: those that have their place in the history, and below them what was written or heard since. The next row
 * of the history that says the same gives such a message its place. Until then an own one has a state:
 *
 * waiting  written without a connection         → sent, as soon as there is one
 * sent     handed to the socket                 → unsure, when that closes; failed, when the history lacks it for too long
 * unsure   a closed socket may have brought it  → waiting, when the history lacks it, and it can't arrive any more
 * failed   shown as such                        → unsure, by a tap
 */
function createRoom(homeNum: Id, memberuuid: string) {
  const store = useStore()
  const own = chatUserId(ownId())
  const isGroup = memberuuid === group
  const history = new History(homeNum, own, isGroup)
  const saved = savedRoom(homeNum, own)
  /** By place. What hasn't been read is missing, and what follows the last gap is shown. */
  const known = shallowRef(Array<TalkItem>(saved.next ?? 0))
  const first = computed(() => known.value.findLastIndex(item => !item) + 1)
  const recent = ref(saved.recent)
  const talkList = computed(() => [...known.value.slice(first.value), ...recent.value].filter(({ said }) => said))
  const hasOlder = computed(() => !known.value.length || first.value > history.oldest)
  /** The history didn't come. */
  const failed = ref(false)
  /** Is the user looking at it? */
  const isWatched = ref(false)

  watch(recent, () => {
    const { [homeNum]: _, ...all } = stored('unsent') ?? {}
    const mine = recent.value.filter(({ state }) => state)
    if (mine.length) all[homeNum] = { to: memberuuid, next: known.value.length, recent: mine }
    if (Object.keys(all).length) keep('unsent', all)
    else forget('unsent')
  }, { deep: true })

  // --- the history ---------------------------------------------------------------------------------

  /** Will the history show it sooner or later? */
  const isOut = ({ state }: TalkItem) => state !== 'waiting' && state !== 'failed'

  /** Reads the last messages, as far as they aren't known. */
  async function read() {
    const asked = Date.now()
    const rows: TalkItem[] = []
    const code = await history.readPage(1, rows)
    if (code === 404) for (const mine of recent.value) if (mine.state) mine.state = 'failed' // no room of this user
    if (code !== 0) return false
    if (!known.value.length && !recent.value.length) known.value = rows.slice() // something to read at once

    const last = history.total
    const reach = stretch + recent.value.length
    const start = last + 1 - reach
    if (!await history.fill(rows, Math.max(start, known.value.length - 1), last)) return false
    // Where a place says something else than before, some have been deleted: the room begins anew.
    const isShorter = known.value.length > last + 1
    const isCut = isShorter || rows.some((row, place) => !isSame(known.value[place] ?? row, row))
    const here = isCut ? [] : known.value
    Object.assign(rows, here)
    if (!await history.fill(rows, start, last)) return false
    // After a long absence there is a gap before those. Own messages may stand at its beginning, where they were sent.
    const isSent = here.length && recent.value.some(({ state }) => state)
    if (isSent && !await history.fill(rows, here.length, Math.min(here.length + reach, last))) return false

    rows.length = last + 1
    rows.slice(here.length).forEach(settle)
    known.value = rows
    if (isShorter) recent.value = recent.value.filter(({ state }) => state !== 'sent') // they may be among the deleted ones
    giveUp(asked)
    return true
  }

  /** A new row takes the place of the message that was drawn for it. */
  function settle(row: TalkItem) {
    const same = recent.value.filter(item => item.state !== 'waiting' && isSame(item, row))
    const drawn = same.find(isOut) ?? same[0]
    if (!drawn) return
    Object.assign(row, { key: drawn.key, id: row.id ?? drawn.id })
    recent.value = recent.value.filter(item => item !== drawn)
  }

  /** What a history still lacks that was asked so late won't come any more. */
  function giveUp(asked: number) {
    const isLate = (item: TalkItem) => isOut(item) && asked >= (item.state === 'unsure' ? store.wsSettledAt() : item.since) + patience
    recent.value = recent.value.filter(item => item.state || !isLate(item)) // deleted
    const lost = recent.value.filter(isLate)
    for (const mine of lost) mine.state = mine.state === 'unsure' ? 'waiting' : 'failed'
    if (lost.some(({ state }) => state === 'failed')) store.wxClose() // a connection can die without closing
  }

  /** Whoever reads the history has seen it. Behind the user's back that is done for messages in doubt, and if nothing is unread. */
  async function mayRead() {
    if (isWatched.value || !recent.value.some(({ state }) => state === 'unsure')) return isWatched.value
    const list = (await arrived(getChatRoomListNew(1, { UUID: own })))?.data?.data?.list
    return list?.some(({ roomId, noReadOnlyCount }) => roomId === homeNum && !noReadOnlyCount) ?? false
  }

  let running = Promise.resolve(true)
  let next: Promise<boolean> | undefined

  /** Whoever asks while it is being read has it read once more. */
  function look() {
    return next ??= running = running.then(async () => {
      next = undefined
      if (!await mayRead()) return false
      failed.value = !await read()
      goOn()
      return !failed.value
    })
  }

  /** Brings the room up to date, and the badge with it: what the user sees now is read. */
  async function catchUp() {
    lagUntil = Date.now() + patience
    if (await look() && isWatched.value) void store.readUnread()
  }

  let older: Promise<boolean> | undefined

  function readOlder() {
    older ??= running = running.then(async () => {
      const rows = known.value.slice()
      failed.value = !await history.fill(rows, first.value - stretch, first.value)
      known.value = rows
      older = undefined
      return true
    })
  }

  /** The socket may be that of the next user. */
  const isOnline = () => store.wsOpen && store.userTalkId === own

  let timer: ReturnType<typeof setTimeout> | undefined
  /** A history that lags may not have yet what came before the room was opened, or while there was no socket. */
  let lagUntil = 0

  /** Sends what waits, and looks again as long as the history lacks something. */
  function goOn() {
    for (const mine of isOnline() ? recent.value : []) {
      if (mine.state !== 'waiting') continue
      store.ws!.send(JSON.stringify({
        chatRoomMessageSingFrom: own, chatRoomMessageSingTo: memberuuid, chatRoomId: homeNum, chatRoomMessageSingContent: mine.text,
      } satisfies OutgoingMessage))
      Object.assign(mine, { state: 'sent', since: Date.now() })
    }
    if (timer || !recent.value.some(isOut) && !failed.value && Date.now() > lagUntil) return
    timer = setTimeout(() => {
      timer = undefined
      if (isOnline()) void look()
    }, pause)
  }

  // --- what happens --------------------------------------------------------------------------------

  function receive({ message, img }: RoomMessage) {
    const { chatRoomMessageSingId: id, chatRoomMessageSingFrom: userId, chatRoomMessageSingContent: content } = message
    const heard = itemOf({ id, userId, headImg: img }, content)
    // It may be here: some services send own messages back, or a frame twice, and the history may have been quicker.
    const here = talkList.value.find(item => isSame(item, heard)
      && (item.id !== undefined || item.state !== 'waiting' && item.since > heard.since - patience))
    if (here) here.id = id
    else recent.value.push(heard)
    if (!isWatched.value) return
    if (userId !== own) store.DEL_MSG_NO_READ(1)
    if (isGroup) void arrived(callback(2, id, own))
    else void look()
    goOn()
  }

  function sendMsg(content: MessageContent) {
    recent.value.push(itemOf({ userId: own, headImg: '', state: 'waiting' }, writeContent(content)))
    goOn()
  }

  /** It may have arrived late: the history decides. */
  function sendAgain(key: string) {
    for (const mine of recent.value) if (mine.key === key && mine.state === 'failed') mine.state = 'unsure'
    void look()
  }

  function doubt(state: TalkItem['state']) {
    for (const mine of recent.value) if (mine.state === state) mine.state = 'unsure'
  }

  watch(() => store.wsOpen, isOpen => {
    if (!isOpen) return doubt('sent')
    goOn()
    if (isWatched.value) void catchUp()
  }, { flush: 'sync' })
  const scope = getCurrentScope()!
  watch(() => store.userTalkId, id => {
    if (id) return
    rooms.clear() // signed out
    scope.stop()
    recent.value = []
  }, { flush: 'sync' })

  doubt('sent')
  goOn()
  return { own, talkList, hasOlder, failed, isWatched, catchUp, readOlder, receive, sendMsg, sendAgain, doubt }
}
