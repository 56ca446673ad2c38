import type { Id } from '../../api/endpoint'
import { config } from '../../config'
import { even } from '../../request/even'
import { readJson } from '../../request/http'

/** What travels over the chat socket and lies in the rooms' histories: JSON in JSON, written and read here by both sides. */

// --- what a message says --------------------------------------------------------------------------

interface VehicleCard {
  id: Id
  img: string
  name: string
  price: string | number | null
  /** 1 = the price is that of a purchase, 0 = that of a day. Older cards don't tell. */
  sell?: 0 | 1
}

export interface ShopCard {
  id: Id
  img: string
  name: string
  /** 1 = new. */
  ifNewProduct: number | null
  lbBrand: string | null
  lbTwoclassifyId: Id | null
  /** 1 = free shipping. */
  lbIfPostage: number | null
  /** The whole text: "￥100~200". */
  price: string
}

interface Contents {
  text: string
  /** A picture's address, or that of the map around a place. */
  img: string
  emjoy: string
  card: VehicleCard
  shop: ShopCard
}

export type MessageType = keyof Contents
export type MessageContent = { [Type in MessageType]: { type: Type; content: Contents[Type] } }[MessageType]

const read = (text: unknown) => {
  const value = typeof text === 'string' ? readJson(text) : undefined
  return typeof value === 'object' && value !== null ? value as Record<string, unknown> : undefined
}

/** Of a text, in signs. */
export const longestText = 2000

export const writeContent = ({ type, content }: MessageContent) =>
  JSON.stringify({ type, content: typeof content === 'string' ? content : JSON.stringify(content) })

/** Undefined for what is no message; a type that this app doesn't know is handed over as it is. */
export function readContent(text: unknown): MessageContent | undefined {
  const { type, content } = read(text) ?? {}
  if (typeof type !== 'string' || typeof content !== 'string') return undefined
  const inner = type === 'card' || type === 'shop' ? read(content) : content
  return inner === undefined ? undefined : { type, content: inner } as MessageContent
}

/** The host that draws a map; null for what is none. */
function mapHost(picture: string) {
  const found = /^(?:(?:https?:)?\/\/([\w.:-]+)(?:\/[\w.-]+)*)?\/v3\/staticmap\?/.exec(picture)
  return found && (found[1] ?? globalThis.location?.host)
}

/** A place is sent as the picture of the map around it: the point, or undefined for any other picture. */
export function placeIn(picture: string) {
  // Other clients may ask the same host in another way.
  if (mapHost(picture) !== mapHost(`${config.mapUrl}/v3/staticmap?`)) return undefined
  const [longitude = NaN, latitude = NaN] = /location=(.*?)&zoom/.exec(picture)?.[1]?.split(',').map(Number) ?? []
  return Number.isFinite(longitude + latitude) ? { longitude, latitude } : undefined
}

// --- frames ---------------------------------------------------------------------------------------

export interface ChatMessage {
  chatRoomMessageSingId: number
  chatRoomId: Id
  /** A chat user's id. */
  chatRoomMessageSingFrom: string
  /** The message's content, as text. */
  chatRoomMessageSingContent: string
  chatRoomMessageSingTime: string
}

/** A message with the sender's picture and the room's name. */
export interface RoomMessage {
  message: ChatMessage
  img: string
  name: string
}

/** A new row of the message centre. */
export interface Notice {
  lbMessageMsgtype: number
  /** Not every service sends it. */
  lbMessageTit?: string
  lbMessageMsg: string
  createTime: string
}

export type Frame = { chatType: 1 | 2; data: RoomMessage } | { chatType: 3; data: string }

export const writeNotice = (notice: Notice): Frame => ({ chatType: 3, data: JSON.stringify({ msgTxt: JSON.stringify(notice) }) })

/** Undefined for what is no JSON. */
export const readFrame = (text: string) => even(read(text)) as Frame | undefined

/** What a frame brings: a message of a room, or a notice of the message centre. */
export function inFrame(frame: Frame): { message?: RoomMessage; notice?: Notice } {
  if (frame.chatType === 3) return { notice: even(read(read(frame.data)?.msgTxt)) as Notice | undefined }
  return frame.data?.message ? { message: frame.data } : {}
}

/** What the app sends; the service gives id and time. */
export interface OutgoingMessage {
  chatRoomMessageSingFrom: string
  /** "-1" in a group. */
  chatRoomMessageSingTo: string
  chatRoomId: Id
  chatRoomMessageSingContent: string
}

// --- people ---------------------------------------------------------------------------------------

/** In the place of the other one's chat user id. */
export const group = '-1'
export const chatUserId = (userId: Id) => `mt${userId}`
export const userIdOf = (chatUser: string) => chatUser.replace(/^mt/, '')
