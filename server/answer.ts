import { Hono, type Context } from 'hono'
import { config } from '../src/config'
import type { ChatReply, Endpoint, HttpReply, PathEndpoint, Reply } from '../src/api/endpoint'
import { Asker } from './session'

/** What a request brings: texts, and any of them may be missing. */
export type Received<Params> = { [Key in keyof Params]?: string }

/** What an endpoint promises, without the envelope around it. */
type Promised<Answer> =
  Answer extends HttpReply<infer Body> ? Promised<Body> :
  Answer extends Reply<infer Result> ? Result :
  Answer extends ChatReply<infer Data> ? Data :
  Answer

class Refusal extends Error {
  constructor(message: string, readonly code: number) {
    super(message)
  }
}

/** Ends the request: the user reads `message`. Most pages know only 500; other codes mean something to theirs. */
export function refuse(message: string, code = 500): never {
  throw new Refusal(message, code)
}

/** An accepted request whose page shows the reply's own message. */
export class Accepted<Result> {
  constructor(readonly message: string, readonly result: Result) {}
}

export const endpoints = new Hono()

const base = `/${config.contextPath}/App`
const isChat = (path: string) => path.startsWith('/KvtChatServer/')

/** The reply of an endpoint: an ordinary one, or the chat service's. */
export function envelope(path: string, code: number, message: string, result: unknown = null) {
  return isChat(path) ? { code: code === 200 ? 0 : code, data: result } : { code, message, result }
}

async function received(context: Context): Promise<Record<string, string>> {
  const { req } = context
  if (req.method === 'GET') return { ...req.query(), ...req.param() }
  const json = req.header('content-type')?.startsWith('application/json')
  const body: Record<string, unknown> = json ? await req.json() : await req.parseBody()
  const texts = Object.entries(body).filter(([, value]) => typeof value === 'string' || typeof value === 'number')
  return { ...Object.fromEntries(texts.map(([key, value]) => [key, String(value)])), ...req.param() }
}

type Handler<Params, Answer> = (params: Received<Params>, asker: Asker) =>
  Promised<Answer> | Accepted<Promised<Answer>> | Promise<Promised<Answer> | Accepted<Promised<Answer>>>

/**
 * Answers an endpoint of the catalogue. The handler gives the result or refuses; it gets texts only, and whoever asks
 * is known from the session, never from a parameter.
 */
export function answer<Params, Answer>(
  endpoint: Endpoint<Params, Answer> | PathEndpoint<(string | number)[], Params, Answer>,
  handler: Handler<Params, Answer>,
) {
  const path = endpoint.client === 'main' ? base + endpoint.path : endpoint.path
  endpoints.on(endpoint.method, path, async context => {
    let code = 200
    let reply
    try {
      const result = await handler(await received(context) as Received<Params>, new Asker(context))
      reply = result instanceof Accepted
        ? envelope(path, code, result.message, result.result)
        : envelope(path, code, '操作成功', result)
    } catch (refusal) {
      if (!(refusal instanceof Refusal)) throw refusal
      code = refusal.code
      reply = envelope(path, code, refusal.message)
    }
    context.set('code', code)
    return context.json(reply)
  })
}

/** Page `number` (counted from `first`) of `size` rows, safe against anything that a request may bring. */
export function paging(number: string | undefined, size: string | undefined, first = 1) {
  const limit = Math.min(Math.max(Math.trunc(Number(size)) || 10, 1), 100)
  const index = Math.max((Math.trunc(Number(number)) || 0) - first, 0)
  return { limit, offset: index * limit }
}
