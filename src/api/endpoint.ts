/**
 * How an endpoint is declared. Pages call the declaration, the local back end answers it (`server/answer.ts`), so that
 * path and types are written once. Nothing here needs a browser: the clients put themselves in at start-up.
 */

/** A record's id: decimal text of up to 19 digits, more than a number can hold. */
export type Id = string

/** A reply of the main API. Success is `code` 200; only then does `result` hold what the endpoint promises. */
export interface Reply<R> {
  code: number
  message: string
  result: R
  /** Says more about papers that were refused; no other reply has it. */
  code1?: string
}

/** A reply of the chat service. Success is `code` 0. */
export interface ChatReply<R> {
  code: number
  data: R
}

/** What the talk client hands over: the whole HTTP reply, whatever its status. */
export interface HttpReply<Body> {
  statusCode: number
  header: Record<string, string>
  data: Body
}

/** One page of a list. Which of the counts an endpoint fills, and from where it counts its pages, is told at each. */
export interface Page<Row> {
  list: Row[]
  total: number
  pages: number
}

export type Method = 'GET' | 'POST' | 'DELETE' | 'OPTIONS' | 'PUT' | 'HEAD'

export interface Endpoint<Params, Answer> {
  (params: Params): Promise<Answer>
  readonly method: Method
  /** Below the client's base. Segments that begin with ":" are filled from the call's leading arguments. */
  readonly path: string
  readonly client: 'main' | 'talk'
}

/** An endpoint whose path carries values: `createRoom(room, page, { … })`. */
export interface PathEndpoint<PathValues extends (string | number)[], Params, Answer> {
  (...args: [...PathValues, Params]): Promise<Answer>
  readonly method: Method
  readonly path: string
  readonly client: 'talk'
}

/** Parameters of an endpoint that no page calls. */
export type AnyParams = Record<string, unknown>

interface Clients {
  main: (method: Method, path: string, params: object) => Promise<Reply<unknown>>
  talk: (method: Method, path: string, params: object) => Promise<HttpReply<unknown>>
}

let clients: Clients | undefined

export function useClients(these: Clients) {
  clients = these
}

function declare(client: keyof Clients, method: Method, path: string) {
  const values = path.match(/:\w+/g) ?? []
  const call = (...args: unknown[]) => {
    if (!clients) throw new Error(`no client yet for ${path}`)
    const full = values.reduce((filled, value, i) => filled.replace(value, String(args[i])), path)
    return clients[client](method, full, args[values.length] ?? {})
  }
  return Object.assign(call, { client, method, path })
}

/** Main API, POST. */
// @__NO_SIDE_EFFECTS__
export function post<Params = AnyParams, Result = unknown>(path: string) {
  return declare('main', 'POST', path) as unknown as Endpoint<Params, Reply<Result>>
}

/** Main API, GET. */
// @__NO_SIDE_EFFECTS__
export function get<Params = AnyParams, Result = unknown>(path: string) {
  return declare('main', 'GET', path) as unknown as Endpoint<Params, Reply<Result>>
}

/** Main API, DELETE. */
// @__NO_SIDE_EFFECTS__
export function del<Params = AnyParams, Result = unknown>(path: string) {
  return declare('main', 'DELETE', path) as unknown as Endpoint<Params, Reply<Result>>
}

/** Main API, OPTIONS. */
// @__NO_SIDE_EFFECTS__
export function options<Params = AnyParams, Result = unknown>(path: string) {
  return declare('main', 'OPTIONS', path) as unknown as Endpoint<Params, Reply<Result>>
}

/** Main API, PUT. */
// @__NO_SIDE_EFFECTS__
export function put<Params = AnyParams, Result = unknown>(path: string) {
  return declare('main', 'PUT', path) as unknown as Endpoint<Params, Reply<Result>>
}

/** Main API, HEAD: a reply without a body, whose `code` is the HTTP status. */
// @__NO_SIDE_EFFECTS__
export function head<Params = AnyParams>(path: string) {
  return declare('main', 'HEAD', path) as unknown as Endpoint<Params, Reply<null>>
}

/** Through the talk client, which hands over the whole HTTP reply: paths outside the main API. */
// @__NO_SIDE_EFFECTS__
export function talk<Params, Body>(method: Method, path: string) {
  return declare('talk', method, path) as unknown as Endpoint<Params, HttpReply<Body>>
}

/** Chat service, POST. */
// @__NO_SIDE_EFFECTS__
export function chat<Params = AnyParams, Result = unknown>(path: string) {
  return talk<Params, ChatReply<Result>>('POST', `/KvtChatServer/${path}`)
}

/** Chat service, POST, with values in the path. */
// @__NO_SIDE_EFFECTS__
export function chatAt<PathValues extends (string | number)[], Params = void, Result = unknown>(path: string) {
  return declare('talk', 'POST', `/KvtChatServer/${path}`) as unknown as PathEndpoint<PathValues, Params, HttpReply<ChatReply<Result>>>
}
