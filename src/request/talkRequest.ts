import type { Method } from '../api/endpoint'
import { config } from '../config'
import { envelope, send } from './http'
import { fail, isFromStranger } from './request'

/** For paths outside the main API: the caller gets the whole HTTP reply, whatever its status, and reads the body itself. */
export async function talkRequest(method: Method, path: string, params: object) {
  const reply = await send(method, config.svcUrl + path, params).catch((error: unknown) => fail(path, error))
  isFromStranger(envelope(reply.data))
  return reply
}
