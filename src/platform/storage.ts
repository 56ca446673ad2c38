import type { ChatRoom } from '../api/chat'
import type { Id } from '../api/endpoint'
import type { UnreadByCategory } from '../api/message'
import type { Announcement, UserProfile } from '../api/user'
import type { MessageContent } from '../shared/chat/chatFrames'
import type { PaidHere } from '../shared/orders/paidHere'

/** A chat message, as its room shows it. */
export interface TalkItem {
  key: string
  /** The service's number. Every frame has it, but not every history. */
  id?: number
  /** Its sender. */
  userId: string
  headImg: string
  /** Its content, as it travels and as it is read. */
  text: string
  said?: MessageContent
  /** When it was handed to the socket, or came. */
  since: number
  /** Of an own message that the service hasn't shown yet. "unsure": its socket has gone, and may have taken it along. */
  state?: 'waiting' | 'sent' | 'unsure' | 'failed'
}

/** An own message that its room's history hasn't shown yet. */
interface Unsent extends TalkItem {
  homeNum: Id
  /** The other's chat user id, "-1" for a group. */
  memberuuid: string
  /** The history may show it after this place. */
  end: number
}

/** What the message tab showed last. */
interface Inbox {
  userId: string
  unread?: UnreadByCategory
  rooms: ChatRoom[]
}

/** What the mine tab showed last. */
export interface Own {
  userId?: string
  profile?: UserProfile
  notices?: Announcement[]
  /** Mall orders by what they wait for. */
  goods?: Record<'noPay' | 'sendGoods' | 'shipped' | 'salesReturn', number>
}

/** Where the home tab looked for motorcycles last. */
export interface VisitedPlace {
  currentProvince: string
  currentCity: string
  longitude: number
  latitude: number
}

/** What the phone keeps for the app between two runs. An emptied or unreadable value counts as absent. */
interface Stored {
  /** Signed in when present. */
  userId: string
  /** The signed-in user's record as JSON text. */
  userInfo: string
  /** The partner account that is signed in to, by its record. */
  partnerId: string
  /** Who has recommended the app: the download page keeps it until somebody has registered. */
  referrer: string
  cid: string
  /** Newest first. */
  search_histories: string[]
  /** Draft of the rental vehicle form. */
  setUploadCar: Record<string, unknown>
  /** Draft of the casual ride form. */
  setUploadRide: Record<string, unknown>
  /** Draft of the used vehicle form. */
  setUploadCars: Record<string, unknown>
  /** Draft of the touring group form. */
  setUploadCarInfo: Record<string, unknown>
  /** Of all chat rooms. */
  unsent: Unsent[]
  inbox: Inbox
  own: Own
  place: VisitedPlace
  /** What a reload of the app would empty: by page and name, the fields of forms. */
  typed: { userId?: string; fields: Record<string, unknown> }
  /** What the pages have handed to each other. */
  handOffs: { userId?: string; values: object }
  paidHere: PaidHere[]
}

type Key = keyof Stored

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)
const isText = (value: unknown) => typeof value === 'string'

const fits: Record<Key, (value: unknown) => boolean> = {
  userId: isText,
  userInfo: isText,
  partnerId: isText,
  referrer: isText,
  cid: isText,
  search_histories: value => Array.isArray(value) && value.every(isText),
  setUploadCar: isRecord,
  setUploadRide: isRecord,
  setUploadCars: isRecord,
  setUploadCarInfo: isRecord,
  unsent: Array.isArray,
  inbox: isRecord,
  own: isRecord,
  place: isRecord,
  typed: isRecord,
  handOffs: isRecord,
  paidHere: Array.isArray,
}

/** Values that the phone would not take, being full or forbidding it: they last until the app ends. */
const refused = new Map<Key, string>()

export function stored<K extends Key>(key: K): Stored[K] | undefined {
  try {
    const value: unknown = JSON.parse(refused.get(key) ?? localStorage.getItem(key) ?? 'null')
    return fits[key](value) ? value as Stored[K] : undefined
  } catch {
    return undefined
  }
}

/** The signed-in user's id, empty for a guest. */
export const ownId = () => stored('userId') ?? ''

/** What this user has left there. Another user's is nobody else's business. */
export function ownStored<K extends 'typed' | 'handOffs' | 'inbox' | 'own' | `setUpload${string}` & Key>(key: K) {
  const value = stored(key)
  return value?.userId === stored('userId') ? value : undefined
}

/** Other tabs hear of it only when the value is another one. */
export function store<K extends Key>(key: K, value: Stored[K]) {
  const text = JSON.stringify(value)
  try {
    localStorage.setItem(key, text)
    refused.delete(key)
  } catch {
    forget(key)
    refused.set(key, text)
  }
}

export function forget(...keys: Key[]) {
  for (const key of keys) {
    refused.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // A phone that forbids storage holds nothing to forget.
    }
  }
}

/** All but what waits for the next one who registers, and what is named. */
export function forgetAll(...but: Key[]) {
  forget(...(Object.keys(fits) as Key[]).filter(key => !['referrer', ...but].includes(key)))
}
