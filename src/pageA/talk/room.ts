import { computed, effectScope, getCurrentScope, ref, watch } from 'vue'
import { callback, getChatRoomListNew, selRoomMessageHistory } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { forget, ownId, store as keep, stored, type TalkItem } from '../../platform/storage'
import { RequestFailed } from '../../request/http'
import { chatUserId, group, writeContent, type MessageContent, type OutgoingMessage, type RoomMessage } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'
import { useStore } from '../../store'
import { isSame, itemOf, roomHistory } from './history'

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
  for (const { homeNum, memberuuid } of stored('unsent') ?? []) talkRoom(homeNum, memberuuid)
}

// Another tab may have sent what waits here, too.
addEventListener('storage', ({ key }) => { if (key === 'unsent') for (const room of rooms.values()) room.doubt('waiting') })

/**
 * A room shows its history, and below it what was written or heard since: each until the history has a new row that says the same.
 * So long an own message has a state. One whose connection dies is looked for in the history, and goes out again if it isn't there.
 *
 * waiting  yet to be sent                       → sent, as soon as there is a connection, and the history has been read over it
 * sent     handed to the socket                 → unsure, when that closes; failed, when the history lacks it for too long
 * unsure   a closed socket may have brought it  → waiting, when the history lacks it, and it can't arrive any more
 * failed   shown as such                        → unsure, by a tap
 */
function createRoom(homeNum: Id, memberuuid: string) {
  const store = useStore()
  const own = chatUserId(ownId())
  const isGroup = memberuuid === group
  let saved = (stored('unsent') ?? []).filter(item => item.homeNum === homeNum).sort((one, other) => one.end - other.end)
  const recent = ref<TalkItem[]>(saved)
  const history = roomHistory(getPage, saved[0]?.end)
  const talkList = computed(() => [...history.shown.value, ...recent.value].filter(({ said }) => said))
  /** The history didn't come. */
  const failed = ref(false)
  /** Is the user looking at it? */
  const isWatched = ref(false)

  watch(recent, () => {
    const others = (stored('unsent') ?? []).filter(({ key }) => !saved.some(item => item.key === key)) // of other rooms and tabs
    saved = recent.value.filter(({ state }) => state).map(mine => ({ ...mine, homeNum, memberuuid, end: history.end() }))
    if (others.length + saved.length) keep('unsent', [...others, ...saved])
    else forget('unsent')
  }, { deep: true })

  // --- an own message's way ------------------------------------------------------------------------

  function sendMsg(content: MessageContent) {
    recent.value.push(itemOf({ userId: own, headImg: '', state: 'waiting' }, writeContent(content)))
    goOn()
  }

  /** The socket may be that of the next user. */
  const isOnline = () => store.wsOpen && store.userTalkId === own

  /** Does the room know how its history ends? Only then can a message be told from one that said the same before. */
  let isEndKnown = saved.length > 0

  function sendWaiting() {
    for (const mine of isOnline() && isEndKnown ? recent.value : []) {
      if (mine.state !== 'waiting') continue
      store.ws!.send(JSON.stringify({
        chatRoomMessageSingFrom: own, chatRoomMessageSingTo: memberuuid, chatRoomId: homeNum, chatRoomMessageSingContent: mine.text,
      } satisfies OutgoingMessage))
      Object.assign(mine, { state: 'sent', since: Date.now() })
    }
  }

  function doubt(state: TalkItem['state']) {
    for (const mine of recent.value) if (mine.state === state) mine.state = 'unsure'
  }

  /** Will the history show it sooner or later? */
  const isOut = ({ state }: TalkItem) => state !== 'waiting' && state !== 'failed'

  /** What the history still lacks that was asked so late won't come any more. */
  function giveUp(asked: number) {
    const isLate = (item: TalkItem) => isOut(item) && asked >= (item.state === 'unsure' ? store.wsSettledAt() : item.since) + patience
    recent.value = recent.value.filter(item => item.state || !isLate(item)) // deleted
    const lost = recent.value.filter(isLate)
    for (const mine of lost) mine.state = mine.state === 'unsure' ? 'waiting' : 'failed'
    if (lost.some(({ state }) => state === 'failed')) store.wxClose() // a connection can die without closing
  }

  /** It may have arrived late: the history decides. */
  function sendAgain(key: string) {
    for (const mine of recent.value) if (mine.key === key && mine.state === 'failed') mine.state = 'unsure'
    void look()
  }

  // --- the history ---------------------------------------------------------------------------------

  async function getPage(page: number) {
    const { data } = await selRoomMessageHistory(homeNum, page, { UUID: own })
    if (data?.code === 404) for (const mine of recent.value) if (mine.state) mine.state = 'failed' // no room of this user
    if (data?.code !== 0) throw new RequestFailed('no history')
    const { list, total } = data.data?._result ?? {}
    return { total, rows: (list ?? []).map(row => itemOf({
      id: row.chatRoomMessageSingId,
      userId: (isGroup ? row.chatRoomMessagePrototypeFrom : row.chatRoomMessageSingFrom) ?? '',
      headImg: row.chatUserImg,
    }, isGroup ? row.chatRoomMessagePrototypeContent : row.chatRoomMessageSingContent)) }
  }

  /** A new row takes the place of the message that was drawn for it. */
  function settle(row: TalkItem) {
    const same = recent.value.filter(item => item.state !== 'waiting' && isSame(item, row))
    const drawn = same.find(isOut) ?? same[0]
    if (!drawn) return
    Object.assign(row, { key: drawn.key, id: row.id ?? drawn.id })
    recent.value = recent.value.filter(item => item !== drawn)
  }

  /** Whoever reads the history has seen it. Behind the user's back that is done for messages in doubt, and if nothing is unread. */
  async function mayRead() {
    if (isWatched.value || !recent.value.some(({ state }) => state === 'unsure')) return isWatched.value
    const list = (await arrived(getChatRoomListNew(1, { UUID: own })))?.data?.data?.list
    return list?.some(({ roomId, noReadOnlyCount }) => roomId === homeNum && !noReadOnlyCount) ?? false
  }

  let running = Promise.resolve()

  /** One reading after the other. Whoever asks for one that has yet to begin shares it. */
  function inTurn(read: () => Promise<void>) {
    let next: Promise<void> | undefined
    return () => next ??= running = running.then(async () => {
      next = undefined
      failed.value = !await arrived(read().then(() => true))
      isEndKnown = true
      goOn()
    })
  }

  const readOlder = inTurn(history.readOlder)
  const look = inTurn(async () => {
    if (!await mayRead()) return
    const asked = Date.now()
    if (await history.readNew(recent.value.some(({ state }) => state), settle)) giveUp(asked)
  })

  // --- what happens --------------------------------------------------------------------------------

  let timer: ReturnType<typeof setTimeout> | undefined
  /** The history may lag: it may still lack what nobody has heard. */
  let lagUntil = 0

  /** Sends what waits, and looks again as long as the history lacks something. */
  function goOn() {
    sendWaiting()
    if (!recent.value.some(isOut) && !failed.value && Date.now() > lagUntil) return
    timer ??= setTimeout(() => {
      timer = undefined
      if (isOnline()) void look()
    }, isWatched.value ? pause : patience)
  }

  /** Brings the room up to date, and the badge with it: what the user sees now is read. */
  async function catchUp() {
    lagUntil = Date.now() + patience
    clearTimeout(timer) // its pause may be that of a room that nobody looks at
    timer = undefined
    await look()
    if (!failed.value && isWatched.value) void store.readUnread()
  }

  function receive({ message, img }: RoomMessage) {
    const { chatRoomMessageSingId: id, chatRoomMessageSingFrom: userId, chatRoomMessageSingContent: content } = message
    const heard = itemOf({ id, userId, headImg: img }, content)
    // It may be here: some services send own messages back, or a frame twice, and the history may have been quicker.
    const here = talkList.value.find(item => isSame(item, heard)
      && (item.id !== undefined || item.state !== 'waiting' && item.since > heard.since - patience))
    if (here) {
      here.id = id
      lagUntil = Date.now() + patience // or somebody says the same again
    } else recent.value.push(heard)
    if (!isWatched.value) return
    if (userId !== own) store.DEL_MSG_NO_READ(1)
    if (isGroup) void arrived(callback(2, id, own))
    else void look()
    goOn()
  }

  watch(() => store.wsOpen, isOpen => {
    isEndKnown = false
    if (isOpen) void catchUp()
    else doubt('sent')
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
  return { own, talkList, hasOlder: history.hasOlder, failed, isWatched, catchUp, readOlder, receive, sendMsg, sendAgain, doubt }
}
