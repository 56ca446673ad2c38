import type { HttpReply, Method, Reply } from '../api/endpoint'
import { config } from '../config'
import { even, loadNumberKeys } from './even'

/** How requests travel: form-encoded, JSON back, given up after a minute; a file after one in which nothing has moved. */

/** Base of the main API. */
export const baseUrl = `${config.svcUrl}/${config.contextPath}/App`

const timeout = 60_000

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
    // Only now: in what is no JSON the search could take for ever.
    return /\d{16}/.test(text) ? JSON.parse(text.replace(textOrNumber, token => /^-?\d{16,}$/.test(token) ? `"${token}"` : token)) : value
  } catch {
    return text
  }
}

/** The envelope of the main API, if the body is one. The user reads why something was refused, even if the back end doesn't say. */
export function envelope(body: unknown) {
  const reply = body as Reply<unknown> | null
  if (typeof reply?.code !== 'number') return undefined
  return reply.code === 200 || reply.message ? reply : { ...reply, message: '操作失败' }
}

/** A reply's body, as the catalogue promises it. */
async function read(url: string, text: string) {
  await loadNumberKeys()
  const [lastWord] = /\w+(?=\?|$)/.exec(url) ?? []
  return even(readJson(text), lastWord)
}

export async function exchange(url: string, init: RequestInit): Promise<HttpReply<unknown>> {
  const [response] = await Promise.all([fetch(url, { ...init, signal: AbortSignal.timeout(timeout) }), loadNumberKeys()])
  return { statusCode: response.status, header: Object.fromEntries(response.headers), data: await read(url, await response.text()) }
}

export interface Upload {
  /** Told how much of the file has gone, from 0 to 1. */
  progress?: (share: number) => void
  signal?: AbortSignal
}

/** Sends a file. A video takes several minutes: only this kind of request tells whether it still moves. */
export async function sendFile(url: string, file: File, { progress, signal }: Upload = {}) {
  const body = new FormData()
  body.set('file', file)
  const request = new XMLHttpRequest()
  const giveUp = () => request.abort()
  let patience: ReturnType<typeof setTimeout>
  function wait() {
    clearTimeout(patience)
    patience = setTimeout(giveUp, timeout)
  }
  await new Promise<void>((resolve, reject) => {
    request.upload.onprogress = ({ loaded, total }) => {
      wait()
      progress?.(loaded / total)
    }
    request.onload = () => resolve()
    request.onerror = request.onabort = () => reject(new Error('the file did not arrive'))
    signal?.addEventListener('abort', giveUp)
    wait()
    request.open('POST', url)
    request.send(body)
  }).finally(() => {
    clearTimeout(patience)
    signal?.removeEventListener('abort', giveUp)
  })
  return { statusCode: request.status, data: await read(url, request.responseText) }
}

export function send(method: Method, url: string, params: object) {
  const texts = encode(params)
  if (method === 'POST') return exchange(url, { method, body: texts })
  const query = texts.toString()
  return exchange(query ? `${url}?${query}` : url, { method })
}
