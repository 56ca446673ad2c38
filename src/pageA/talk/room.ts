import { computed, effectScope, getCurrentScope, ref, shallowRef, watch } from 'vue'
import { callback, selRoomMessageHistory } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { forget, ownId, store as keep, stored, type TalkItem } from '../../platform/storage'
import { chatUserId, group, readContent, writeContent, type MessageContent, type OutgoingMessage, type RoomMessage } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'
import { useStore } from '../../store'
import { beginning, isSame, joint, merge, sure } from './history'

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

  /** Pages of the history as one stretch, oldest message first; nothing when one didn't come. */
  async function getPages(first: number, last: number, tries = 3): Promise<TalkItem[] | undefined> {
    const asked = Array.from({ length: last - first + 1 }, (_, n) => arrived(selRoomMessageHistory(homeNum, first + n, { UUID: own })))
    const replies = (await Promise.all(asked)).map(reply => reply?.data)
    if (replies[0]?.code === 404) for (const mine of recent.value) if (mine.state) mine.state = 'failed' // no room of this user
    if (replies.some(reply => reply?.code !== 0)) return undefined
    const pages = replies.map(reply => (reply!.data?._result?.list ?? []).map(row => itemOf({
      id: row.chatRoomMessageSingId,
      userId: (isGroup ? row.chatRoomMessagePrototypeFrom : row.chatRoomMessageSingFrom) ?? '',
      headImg: row.chatUserImg,
    }, isGroup ? row.chatRoomMessagePrototypeContent : row.chatRoomMessageSingContent)))
    const totals = replies.map(reply => reply!.data?._result?.total ?? 0)
    // A new message may have pushed rows on while they came: then a page begins with one that the page before has, too.
    const isPushed = pages.some((page, n) => totals[n] !== totals[0] || n && page[0] && pages[n - 1]!.some(row => isSame(row, page[0]!)))
    if (isPushed && tries > 1) return getPages(first, last, tries - 1)
    const hasMore = last * pageSize < totals[0]! && pages.at(-1)!.length
    return [...hasMore ? [] : [beginning], ...pages.flat().reverse()]
  }

  /** Will the history show it sooner or later? */
  const isOut = ({ state }: TalkItem) => state !== 'waiting' && state !== 'failed'

  /** Brings what is here into line with the history, of which it reads as many pages as that takes. */
  async function readNew() {
    const start = Date.now()
    /** After a long absence the room begins anew with what has come since, unless an own message may lie further back. */
    const isEnough = (rows: TalkItem[]) => {
      const out = recent.value.filter(isOut)
      const least = known.value.length || out.length ? out.length + 2 * pageSize : pageSize
      return rows[0] === beginning || rows.length >= least && out.every(({ state, since }) => !state || since >= start)
    }
    let rows = await getPages(1, 1)
    for (let last = 3; rows && !joint(known.value, rows) && !isEnough(rows); last *= 3) rows = await getPages(1, last)
    if (!rows) return false

    const merged = merge(known.value, recent.value.filter(({ state }) => state !== 'waiting'), rows)
    known.value = merged.known
    const isLate = (item: TalkItem) =>
      isOut(item) && start >= (item.state === 'unsure' ? store.wsSettledAt() + patience / 2 : item.since + patience)
    recent.value = recent.value.filter(item => item.state === 'waiting' || merged.missing.includes(item))
      .filter(item => item.state || !isLate(item)) // what others said has been deleted
    const lost = recent.value.filter(isLate)
    for (const mine of lost) mine.state = mine.state === 'unsure' ? 'waiting' : 'failed'
    if (lost.some(({ state }) => state === 'failed')) store.wxClose() // a connection can die without closing
    flush()
    return true
  }

  let isReading = false

  async function readOlder() {
    if (isReading || !hasOlder.value) return
    isReading = true
    if (recent.value.some(isOut)) await look() // pages are counted from the newest message
    // Some that are here show where the others belong. Several pages at a time: each addition moves everything that is drawn.
    const first = Math.floor(Math.max(known.value.length - sure, 0) / pageSize) + 1
    const rows = await getPages(first, first + 3)
    isReading = false
    failed.value = !rows
    if (!rows) return
    const here = known.value
    const place = joint([...here].reverse(), [...rows].reverse(), here.length - (first - 1) * pageSize)
    if (!place) { // too much has come, or been deleted, meanwhile
      known.value = []
      return void look()
    }
    const [kept, next] = place
    known.value = [...rows.slice(0, rows.length - next), ...here.slice(here.length - kept)]
  }

  function receive({ message, img }: RoomMessage) {
    const { chatRoomMessageSingId: id, chatRoomMessageSingFrom: userId, chatRoomMessageSingContent: content } = message
    const heard = itemOf({ id, userId, headImg: img }, content)
    if (![...known.value, ...recent.value].some(item => item.id === id)) {
      const isIt = (item: TalkItem) => item.id === undefined && item.state !== 'waiting' && isSame(item, heard)
      // The history may have been quicker, and some services send own messages back.
      const drawn = known.value.find(item => isIt(item) && item.since > heard.since - patience) ?? recent.value.find(isIt)
      if (drawn) Object.assign(drawn, { id, state: undefined })
      // Somebody may also have said the same again: the history decides.
      if (!recent.value.includes(drawn!)) recent.value.push({ ...heard, said: drawn ? undefined : heard.said })
    }
    if (!isWatched.value) return
    if (userId !== own) store.DEL_MSG_NO_READ(1)
    if (isGroup) void arrived(callback(2, id, own))
    if (!isGroup) void look()
    lookLater()
  }

  // --- when the history is read --------------------------------------------------------------------

  let running: Promise<boolean> | undefined
  let again = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let waiting = Infinity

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
    const wait = missing < 2 * pageSize ? pause : pause / 10
    if (!missing && !failed.value || wait >= waiting) return
    clearTimeout(timer)
    waiting = wait
    timer = setTimeout(() => {
      waiting = Infinity
      if (isWatched.value && isOnline()) void look()
    }, wait)
  }

  /** Brings the room up to date, and the badge with it: what the user sees now is read. */
  async function catchUp() {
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
    mine.state = 'unsure'
    void look()
  }

  doubt()
  flush()
  return { own, talkList, hasOlder, failed, isWatched, catchUp, readOlder, receive, sendMsg, sendAgain }
}
