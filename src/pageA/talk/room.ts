import { computed, effectScope, getCurrentScope, ref, shallowRef, watch } from 'vue'
import { callback, selRoomMessageHistory } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { forget, ownId, store as keep, stored, type TalkItem } from '../../platform/storage'
import { chatUserId, group, readContent, writeContent, type MessageContent, type OutgoingMessage, type RoomMessage } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'
import { useStore } from '../../store'
import { beginning, isSame, joint, lacking, merge, mostDeleted, sure } from './history'

const pageSize = 5
/** Milliseconds between two looks at a history that lacks something. */
const pause = 3000
/** Histories lag behind. What they lack after this time won't come any more. */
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

function itemOf(message: Pick<TalkItem, 'id' | 'userId' | 'headImg' | 'state'>, content?: string | null): TalkItem {
  const said = readContent(content)
  return { ...message, key: `${Date.now()} ${Math.random()}`, text: said ? writeContent(said) : content ?? '', said, since: Date.now() }
}

/** What is left of a room from the last run. Earlier versions of the app kept own messages alone. */
function savedRoom(homeNum: Id, own: string) {
  const saved = stored('unsent')?.[homeNum] ?? []
  return 'to' in saved ? saved : { known: [], recent: saved.map(({ text, sentAt, failed }) =>
    itemOf({ userId: own, headImg: '', state: failed ? 'failed' : sentAt ? 'unsure' : 'waiting' }, text)) }
}

/**
 * A room's messages. Each is drawn as soon as it is written or heard, below those that the history has shown. The history
 * confirms own ones, which the service doesn't, and puts all into its order.
 */
function createRoom(homeNum: Id, memberuuid: string) {
  const store = useStore()
  const own = chatUserId(ownId())
  const isGroup = memberuuid === group
  const saved = savedRoom(homeNum, own)
  /** The end of the history, without a gap. */
  const known = shallowRef(saved.known)
  /** What was written or heard since, and isn't in the history yet. */
  const recent = ref(saved.recent)
  const talkList = computed(() => [...known.value, ...recent.value].filter(({ said }) => said))
  const hasOlder = computed(() => known.value[0]?.id !== beginning.id)
  /** The last page asked for didn't come. */
  const failed = ref(false)
  /** Is the user looking at it? Only then is the history read: to a service that means that the user has seen it. */
  const isWatched = ref(false)

  watch(recent, () => {
    const { [homeNum]: _, ...all } = stored('unsent') ?? {}
    const mine = recent.value.filter(({ state }) => state)
    if (mine.length) all[homeNum] = { to: memberuuid, known: known.value.slice(-sure), recent: mine }
    if (Object.keys(all).length) keep('unsent', all)
    else forget('unsent')
  }, { deep: true })

  // --- what arrives --------------------------------------------------------------------------------

  /** Oldest message first; nothing when it didn't come. */
  async function getPage(page: number) {
    const reply = (await arrived(selRoomMessageHistory(homeNum, page, { UUID: own })))?.data
    if (reply?.code === 404) for (const mine of recent.value) if (mine.state) mine.state = 'failed' // no room of this user
    if (reply?.code !== 0) return undefined
    const { list, total } = reply.data?._result ?? {}
    const rows = (list ?? []).map(row => itemOf({
      id: row.chatRoomMessageSingId,
      userId: (isGroup ? row.chatRoomMessagePrototypeFrom : row.chatRoomMessageSingFrom) ?? '',
      headImg: row.chatUserImg,
    }, isGroup ? row.chatRoomMessagePrototypeContent : row.chatRoomMessageSingContent))
    return { rows: rows.reverse(), total }
  }

  /** The last page as it was read last, and when the history was asked. */
  let newest: Awaited<ReturnType<typeof getPage>>
  let asked = 0

  /** Pages as one stretch. Those between which a message has pushed rows on are read again. */
  async function getPages(first: number, last: number, tries = 4): Promise<TalkItem[] | undefined> {
    const before = newest?.rows ?? []
    const pages = await Promise.all(Array.from({ length: last + 1 - Math.max(first, 2) }, (_, n) => getPage(last - n)))
    asked = Date.now()
    newest = await getPage(1)
    if (first === 1) pages.push(newest)
    const [oldest] = pages
    if (!newest || !oldest || pages.includes(undefined)) return undefined
    const { rows, total } = newest
    const isOne = last === 1 || rows.length === before.length && rows.every((row, n) => isSame(before[n]!, row))
      // The total has risen, but between them it was the same. That of some rooms never rises.
      || first > 1 && total !== oldest.total && pages.every(page => page!.total === oldest.total)
    if (!isOne) return tries > 1 ? getPages(first, last, tries - 1) : undefined
    return [...oldest.rows.length < pageSize ? [beginning] : [], ...pages.flatMap(page => page!.rows)]
  }

  /** Will the history show it sooner or later? */
  const isOut = ({ state }: TalkItem) => state !== 'waiting' && state !== 'failed'

  /** Own messages from before may have been there, and deleted with all others: some services keep only the last ones. */
  let cutAt = 0

  /** Brings what is here into line with the history, of which it reads as many pages as that takes. */
  async function readNew() {
    const isLate = (item: TalkItem) => isOut(item) && (item.state === 'unsure'
      ? item.since < cutAt || asked >= store.wsSettledAt() + patience / 2
      : asked >= item.since + patience)
    let rows: TalkItem[] | undefined
    let place: ReturnType<typeof joint>
    for (let last = 1; last < 30; last *= 3) {
      rows = await getPages(1, last)
      if (!rows) return false
      const out = recent.value.filter(isOut)
      const least = known.value.length || out.length ? out.length + 2 * pageSize : pageSize
      const isAll = rows[0] === beginning
      // They may have met just there, where too few tell.
      const hasMet = known.value.slice(-sure).some(item => isSame(item, rows![0]!))
      const isEnough = isAll || rows.length >= least && !hasMet
      place = joint(known.value, rows, isEnough ? mostDeleted : 0, { drawn: out })
      // People say the same again: nothing is lost before that has been looked at, too.
      const isTold = place && (rows.length > out.length + 4 * pageSize || !lacking(out, rows.slice(place[1])).some(isLate))
      // After a long absence the room begins anew with what has come since, unless an own message may lie further back.
      if (isTold || isAll || isEnough && out.every(({ state, since }) => !state || since >= asked)) break
    }
    const merged = merge(known.value, recent.value.filter(({ state }) => state !== 'waiting'), rows!, place)
    if (known.value.length && !place) {
      const found = recent.value.filter(item => item.state === 'sent' && !merged.missing.includes(item))
      cutAt = Math.max(asked - pause / 10, ...found.map(({ since }) => since))
    }
    known.value = merged.known

    const isDeleted = (item: TalkItem) => item.state === 'sent' ? item.since < cutAt : !item.state && isLate(item)
    recent.value = recent.value.filter(item => item.state === 'waiting' || merged.missing.includes(item) && !isDeleted(item))
    const lost = recent.value.filter(isLate)
    for (const mine of lost) mine.state = mine.state === 'unsure' && mine.since >= cutAt ? 'waiting' : 'failed'
    if (lost.some(({ state }) => state === 'failed')) store.wxClose() // a connection can die without closing
    flush()
    return true
  }

  let isReading = false

  async function readOlder() {
    if (isReading || !hasOlder.value) return
    isReading = true
    const count = known.value.length + recent.value.filter(isOut).length
    // Some that are here show where the others belong. Several pages at a time: each addition moves everything that is drawn.
    const first = Math.floor(Math.max(count - sure, 0) / pageSize) + 1
    const rows = await getPages(first, first + 3)
    isReading = false
    failed.value = !rows
    if (!rows) return
    const here = known.value
    // A service that keeps only the last messages may have fewer than are here.
    const place = rows.length === 1 ? [here.length, 0] as const
      : joint([...here].reverse(), [...rows].reverse(), mostDeleted, { expected: count - (first - 1) * pageSize })
    if (place) known.value = [...rows.slice(0, rows.length - place[1]), ...here.slice(here.length - place[0])]
    else { // too much has come, or been deleted, meanwhile
      known.value = here.slice(-pageSize)
      void look()
    }
  }

  function receive({ message, img }: RoomMessage) {
    const { chatRoomMessageSingId: id, chatRoomMessageSingFrom: userId, chatRoomMessageSingContent: content } = message
    const heard = itemOf({ id, userId, headImg: img }, content)
    const isOwn = userId === own
    if (![...known.value, ...recent.value].some(item => item.id === id)) {
      // The history may have been quicker. Somebody may also have said the same again: then it shows that, too.
      const shown = known.value.find(item => item.id === undefined && item.since > heard.since - patience && isSame(item, heard))
      if (shown) shown.since = 0
      // Some services send own messages back.
      const isEcho = isOwn && (shown || recent.value.some(item => item.state && isSame(item, heard)))
      if (!isEcho) recent.value.push({ ...heard, said: shown ? undefined : heard.said })
    }
    if (!isWatched.value) return
    if (!isOwn) store.DEL_MSG_NO_READ(1)
    if (isGroup) void arrived(callback(2, id, own))
    if (!isGroup) void look()
    lookLater()
  }

  // --- when the history is read --------------------------------------------------------------------

  let running: Promise<boolean> | undefined
  let again = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let waiting = Infinity
  /** A history that lags may not have yet what came before the room was opened, or while there was no socket. */
  let lagUntil = 0

  /** Whoever asks while it is being read has it read once more. */
  function look() {
    again = running !== undefined
    return running ??= (async () => {
      do {
        again = false
        failed.value = !await readNew()
      } while (again && !failed.value && isWatched.value)
      running = undefined
      lookLater()
      return !failed.value
    })()
  }

  /** Looks again as long as the history lacks something, and soon when it lacks much: some services keep only the last messages. */
  function lookLater() {
    const missing = recent.value.filter(isOut).length
    const wait = failed.value || missing < 2 * pageSize ? pause : pause / 10
    if (!missing && !failed.value && Date.now() > lagUntil || wait >= waiting) return
    clearTimeout(timer)
    waiting = wait
    timer = setTimeout(() => {
      waiting = Infinity
      if (isWatched.value && isOnline()) void look()
    }, wait)
  }

  /** Brings the room up to date, and the badge with it: what the user sees now is read. */
  async function catchUp() {
    lagUntil = Date.now() + patience / 2
    if (await look() && isWatched.value) void store.readUnread()
  }

  // --- what is sent --------------------------------------------------------------------------------

  /** The socket may be that of the next user. */
  const isOnline = () => store.wsOpen && store.userTalkId === own

  /** The socket has gone, and may have taken some along. */
  function doubt() {
    for (const mine of recent.value) if (mine.state === 'sent') mine.state = 'unsure'
  }

  const scope = getCurrentScope()!
  watch(() => store.userTalkId, id => {
    if (id) return
    rooms.clear() // signed out
    scope.stop()
    recent.value = []
  }, { flush: 'sync' })
  watch(() => store.wsOpen, isOpen => {
    if (!isOpen) return doubt()
    flush()
    if (isWatched.value) void catchUp()
  }, { flush: 'sync' })

  function flush() {
    if (!isOnline()) return
    for (const mine of recent.value) {
      if (mine.state !== 'waiting') continue
      store.ws!.send(JSON.stringify({
        chatRoomMessageSingFrom: own, chatRoomMessageSingTo: memberuuid, chatRoomId: homeNum, chatRoomMessageSingContent: mine.text,
      } satisfies OutgoingMessage))
      Object.assign(mine, { state: 'sent', since: Date.now() })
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
    Object.assign(mine, { state: 'unsure', since: Date.now() })
    void look()
  }

  doubt()
  flush()
  return { own, talkList, hasOlder, failed, isWatched, catchUp, readOlder, receive, sendMsg, sendAgain }
}
