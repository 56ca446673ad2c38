import type { HttpReply, Method } from '../../api/endpoint'
import { baseUrl, exchange } from '../../request/http'

/** For the few endpoints that take JSON. Says nothing to the user; 0 when no reply came. */
export const http = (path: string, params: object, method: Method): Promise<HttpReply<unknown> | 0> =>
  exchange(baseUrl + path, { method, body: JSON.stringify(params), headers: { 'content-type': 'application/json' } }).catch(() => 0 as const)
