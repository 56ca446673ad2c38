import type { Method, Reply } from '../api/endpoint'
import { config } from '../config'
import { toast } from '../platform/dialogs'
import { openPage, topPage } from '../platform/pages'
import { ownId } from '../platform/storage'
import { licenceReview } from '../shared/refusals'
import { checkAccount } from '../shared/startUpDuties'
import { useStore } from '../store'
import { baseUrl, envelope, RequestFailed, send } from './http'

/** The two clients behind the catalogue: they send, and tell the user what went wrong. */

const unknownUser = '该用户不存在'

/** Codes that the page answers itself. Any other has been toasted when the page gets the reply. */
const silentCodes = new Set([200, 500, 3, 110, 428, 1000, 789, 222, 1234, 1478, 506])

export const isToasted = (reply: Reply<unknown>) => reply.message === unknownUser || !silentCodes.has(reply.code)

const httpErrors: Record<number, string> = {
  500: '500: 内部服务器错误',
  400: '400: 参数错误',
  405: '405: 传参方式错误',
  404: '404 Not Found',
  415: '415: 服务器无法处理请求附带的媒体格式',
}

/** Tells the user and ends the request. */
function fail(path: string, reason: unknown, text = '网络连接失败'): never {
  toast(text)
  console.warn('Resp fail', path, reason)
  throw new RequestFailed(text)
}

/**
 * Does the back end no longer know the user? Then their chat ends, too: its socket would knock for ever. Somebody else, whom a
 * request asks about, may be unknown as well.
 */
function isFromStranger(reply?: Reply<unknown>, { userid, userId = userid }: { userid?: unknown; userId?: unknown } = {}) {
  const isStranger = reply?.message === unknownUser && (!userId || !ownId() || userId === ownId())
  if (isStranger) useStore().signedOut()
  return isStranger
}

/** The main API: the caller gets the envelope of every reply. */
export async function request(method: Method, path: string, params: object): Promise<Reply<unknown>> {
  const { statusCode, data } = await send(method, baseUrl + path, params).catch((error: unknown) => fail(path, error))
  const reply = method === 'HEAD' ? { code: statusCode, message: '', result: null } : envelope(data)
  if (isFromStranger(reply, params)) {
    toast('未登录')
    if (topPage.value?.path !== 'pages/login/APPlogin') void openPage('pages/login/APPlogin')
  } else if (reply?.message === unknownUser) {
    toast(unknownUser)
    void checkAccount() // the local back end says so, too, when the user's own session has ended
  }
  if (reply?.message === licenceReview) return reply
  if (statusCode !== 200 || !reply) return fail(path, statusCode, httpErrors[statusCode])
  if (!silentCodes.has(reply.code)) toast(reply.message)
  return reply
}

/** For paths outside the main API: the caller gets the whole HTTP reply, whatever its status, and reads the body itself. */
export async function talkRequest(method: Method, path: string, params: object) {
  const reply = await send(method, config.svcUrl + path, params).catch((error: unknown) => fail(path, error))
  isFromStranger(envelope(reply.data))
  return reply
}
