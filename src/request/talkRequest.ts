import type { Method } from '../api/endpoint'
import { config } from '../config'
import { send } from './http'
import { fail } from './request'

/** For paths outside the main API: the caller gets the whole HTTP reply, whatever its status, and reads the body itself. */
export const talkRequest = (method: Method, path: string, params: object) =>
  send(method, config.svcUrl + path, params).catch((error: unknown) => fail(path, error))
