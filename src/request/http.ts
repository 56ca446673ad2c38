import type { Method } from '../api/endpoint'

/** How requests travel: form-encoded, JSON back, given up after a minute. */

const timeout = 60_000

/** The request brought nothing that its caller can use; the user has been told already. */
export class RequestFailed extends Error {}

/** A list goes as its items joined by ","; what is not there is not sent. */
export function encode(params: object) {
  const texts = new URLSearchParams()
  for (const [key, value] of Object.entries(params) as [string, unknown][]) {
    if (value !== undefined && value !== null) texts.set(key, String(value))
  }
  return texts
}

/** Reads JSON and keeps the digits of ids that a number can't hold: they become texts. */
export function readJson(text: string): unknown {
  return JSON.parse(/\d{16}/.test(text)
    ? text.replace(/"(?:[^"\\]|\\.)*"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?/g, token => /^-?\d{16,}$/.test(token) ? `"${token}"` : token)
    : text)
}

export async function send(method: Method, url: string, params: object) {
  const texts = encode(params)
  const query = method === 'GET' && texts.size ? `?${texts}` : ''
  const response = await fetch(url + query, { method, body: method === 'GET' ? undefined : texts, signal: AbortSignal.timeout(timeout) })
  const body = await response.text()
  return { response, body }
}

export async function sendFile(url: string, file: File) {
  const body = new FormData()
  body.set('file', file)
  const response = await fetch(url, { method: 'POST', body, signal: AbortSignal.timeout(timeout) })
  return { status: response.status, body: await response.text() }
}
