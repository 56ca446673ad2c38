import type { HttpReply, Method } from '../../api/endpoint'
import { fetchText } from '../../platform/fetchText'
import { baseUrl, readJson, timeout } from '../../request/http'

/**
 * For the few endpoints that take JSON, where an id must go back as it came: a number that has become a text may be refused.
 * Says nothing to the user; 0 when no reply came.
 */
export async function http(path: string, params: object, method: Method): Promise<HttpReply<unknown> | 0> {
  const init = { method, body: JSON.stringify(params), headers: { 'content-type': 'application/json' } }
  const reply = await fetchText(baseUrl + path, init, timeout).catch(() => 0 as const)
  return reply && { ...reply, data: readJson(reply.text) }
}
