import type { HttpReply, Method } from '../api/endpoint'
import { config } from '../config'
import { toast } from '../platform/dialogs'
import { readJson, RequestFailed, send } from './http'

/** For paths outside the main API: the caller gets the whole HTTP reply, whatever its status, and reads the body itself. */
export async function talkRequest(method: Method, path: string, params: object): Promise<HttpReply<unknown>> {
  try {
    const { response, body } = await send(method, config.svcUrl + path, params)
    return { statusCode: response.status, header: Object.fromEntries(response.headers), data: read(body) }
  } catch (error) {
    console.warn('Talk Resp fail', path, error)
    toast('网络连接失败')
    throw new RequestFailed('网络连接失败')
  }
}

function read(body: string): unknown {
  try {
    return readJson(body)
  } catch {
    return body // an error page: no `code` for the caller to find
  }
}
