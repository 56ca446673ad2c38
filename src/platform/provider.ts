import type { Reply } from '../api/endpoint'
import { config } from '../config'
import { toast } from './dialogs'

/** Asks the back end's stand-in for WeChat and Alipay, or tells it what the user chose. Undefined when it refuses. */
export async function askProvider<Result>(path: string, fields?: Record<string, string>, tell: (refusal: string) => unknown = toast) {
  try {
    const response = await fetch(`${config.svcUrl}/provider/${path}`, fields && { method: 'POST', body: new URLSearchParams(fields) })
    const reply = await response.json() as Reply<Result>
    if (reply.code === 200) return reply
    await tell(reply.message)
  } catch (error) {
    console.warn('no answer from the local provider', error)
    toast('网络连接失败')
  }
  return undefined
}
