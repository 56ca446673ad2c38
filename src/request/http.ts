import type { HttpReply, Method, Reply } from '../api/endpoint'
import { config } from '../config'
import { fetchText } from '../platform/fetchText'
import { even, fillLists, loadReplyKeys } from './even'

/** How requests travel: form-encoded, JSON back, given up after a minute; a file after one in which nothing has moved. */

/** Base of the main API. */
export const baseUrl = `${config.svcUrl}/${config.contextPath}/App`

export const timeout = 60_000

/** The request brought nothing that its caller can use; the user has been told already. */
export class RequestFailed extends Error {}

/** A list goes as its items joined by ","; what is not there is not sent. */
function encode(params: object) {
  const texts = new URLSearchParams()
  for (const [key, value] of Object.entries(params) as [string, unknown][]) {
    if (value !== undefined && value !== null) texts.set(key, String(value))
  }
  return texts
}

const textOrNumber = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?/g

/** Reads JSON and keeps the digits of ids that a number can't hold: they become texts. What is no JSON stays a text. */
export function readJson(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text)
    // Only now: in what is no JSON the search could take for ever. Most long numbers, such as those of ID cards, are texts already.
    return /(^|[:,[\s-])\d{16}/.test(text) ? JSON.parse(text.replace(textOrNumber, token => /^-?\d{16,}$/.test(token) ? `"${token}"` : token)) : value
  } catch {
    return text
  }
}

/** What is said where the back end gives no reason. */
export const noReason = '操作失败'

/** The envelope of the main API, if the body is one. The user reads why something was refused, even if the back end doesn't say. */
export function envelope(body: unknown) {
  const reply = body as Reply<unknown> | null
  if (typeof reply?.code !== 'number') return undefined
  reply.result ??= null // which is an answer, too
  return reply.code === 200 || reply.message ? reply : { ...reply, message: noReason }
}

/** A reply's body, as the catalogue promises it. */
export async function read(url: string, text: string) {
  await loadReplyKeys()
  const path = url.replace(/(\/\d+)*(\?.*)?$/s, '') // without what it carries
  return fillLists(even(readJson(text), /\w+$/.exec(path)?.[0]), path)
}

export async function exchange(url: string, init: RequestInit): Promise<HttpReply<unknown>> {
  const [{ text, ...reply }] = await Promise.all([fetchText(url, init, timeout), loadReplyKeys()])
  return { ...reply, data: await read(url, text) }
}

export function send(method: Method, url: string, params: object) {
  const texts = encode(params)
  if (method !== 'GET' && method !== 'HEAD') return exchange(url, { method, body: texts })
  const query = texts.toString()
  return exchange(query ? `${url}?${query}` : url, { method })
}
