import { useClients } from '../api/endpoint'
import { baseUrl, envelope, RequestFailed, send } from './http'
import { request, talkRequest } from './request'

type Given = Parameters<typeof request>

async function quietRequest(...[method, path, params]: Given) {
  const reply = envelope((await send(method, baseUrl + path, params).catch(() => undefined))?.data)
  if (reply?.code !== 200) throw new RequestFailed()
  return reply
}

/**
 * For what a page asks again and again by itself: that it fails or is refused is told once, whatever comes later. Meant are the
 * requests that `ask` sends at once, not those after an answer.
 */
export function toldOnce<Answer>(ask: () => Answer) {
  let isTold = false
  const main = async (...given: Given) => {
    if (isTold) return quietRequest(...given)
    isTold = true
    const reply = await request(...given)
    isTold = reply.code !== 200
    return reply
  }
  return () => {
    useClients({ main, talk: talkRequest })
    try {
      return ask()
    } finally {
      useClients({ main: request, talk: talkRequest })
    }
  }
}
