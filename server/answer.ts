import { parse } from 'node:querystring'
import type { Context, HonoRequest } from 'hono'
import { HTTPException } from 'hono/http-exception'
import { config } from '../src/config'
import type { AnyParams, ChatReply, Endpoint, HttpReply, PathEndpoint, Reply } from '../src/api/endpoint'
import { Asker } from './session'

/** What a request brings: texts, and any of them may be missing. */
export type Received<Params> = { [Key in keyof Params]?: string }

/** The same by its endpoint: `Sent<typeof addBranch>`. */
export type Sent<Of extends (params: never) => unknown> = Received<Parameters<Of>[0]>

/** What a handler gives: what the endpoint promises, without the envelope. An odd body is sent as it is. */
type Promised<Answer> =
  Answer extends HttpReply<infer Body> ? Promised<Body> :
  Answer extends Reply<infer Result> ? Result | Accepted<Result> | Response :
  Answer extends ChatReply<infer Data> ? Data :
  Response

type Handler<Params, Answer> = (params: Params, asker: Asker) => Promised<Answer> | Promise<Promised<Answer>>

/** An accepted request whose page shows the reply's own message. */
export class Accepted<Result> {
  constructor(readonly message: string, readonly result: Result) {}
}

/** The reply's `code` is kept for the log. */
export interface Env {
  Variables: { code?: number }
}

/** The reply of an endpoint: the main API's envelope, or the chat service's, whose success is 0. */
export function reply(context: Context, code: number, message: string, result: unknown = null) {
  context.set('code', code)
  const body = JSON.stringify(context.req.path.startsWith('/KvtChatServer/')
    ? { code: code === 200 ? 0 : code, message, data: result }
    : { code, message, result })
  // By its length a long reply is compressed.
  return context.body(body, { headers: { 'Content-Type': 'application/json', 'Content-Length': String(Buffer.byteLength(body)) } })
}

/** The widest form has some sixty fields, and JSON only a few words. To read 200,000 empty ones would hold up everybody else. */
async function given(req: HonoRequest): Promise<unknown> {
  if (['GET', 'HEAD'].includes(req.method)) return req.query()
  const text = await req.text()
  const isJson = req.header('content-type')?.startsWith('application/json')
  if (isJson ? text.length > 2 ** 16 : text.split('&', 1001).length > 1000) throw new Error('too many fields')
  return isJson ? JSON.parse(text) : parse(text)
}

async function received({ req }: Context, inPath: Record<string, string> = {}) {
  try {
    const texts = Object.entries(await given(req) ?? {}).filter(([, value]) => value != null)
    return { ...Object.fromEntries(texts.map(([key, value]) => [key, String(value)])), ...inPath }
  } catch {
    throw new HTTPException(400)
  }
}

const answers = new Map<string, { route: RegExp; respond: (context: Context<Env>, inPath?: Record<string, string>) => Promise<Response> }>()

/**
 * Answers an endpoint of the catalogue. The handler gives the result, or an `Accepted` with a message for the page to show, or
 * calls `refuse`; it gets texts only, and whoever asks is known from the session, never from a parameter. A later answer takes
 * the place of an earlier one.
 */
export function answer<PathValues extends (string | number)[], Params, Answer>(
  endpoint: PathEndpoint<PathValues, Params, Answer>, handler: Handler<Received<Params & AnyParams>, Answer>): void
export function answer<Params, Answer>(endpoint: Endpoint<Params, Answer>, handler: Handler<Received<Params>, Answer>): void
export function answer({ client, method, path }: Endpoint<never, unknown>, handler: Handler<never, Reply<unknown>>) {
  const route = `${method} ${client === 'main' ? `/${config.contextPath}/App` : ''}${path}`
  answers.set(route, {
    route: new RegExp(`^${route.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`),
    async respond(context, inPath) {
      const result = await handler(await received(context, inPath) as never, new Asker(context))
      if (result instanceof Response) return result
      return result instanceof Accepted ? reply(context, 200, result.message, result.result) : reply(context, 200, '操作成功', result)
    },
  })
}

/** Finds and runs the answer to a request. */
export async function respond(context: Context<Env>) {
  const asked = `${context.req.method} ${context.req.path}`
  for (const { route, respond } of answers.values()) {
    const found = route.exec(asked)
    if (found) return respond(context, found.groups)
  }
  console.warn(`no answer yet: ${asked}`)
  return reply(context, 500, '该功能暂未开放')
}
