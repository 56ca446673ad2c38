import { createHash } from 'node:crypto'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import type { Context } from 'hono'

const encoders = { br: promisify(brotliCompress), gzip: promisify(gzip) }
type Encoding = keyof typeof encoders

/** Serves a file that seldom changes: compressed on the first request that takes it so, and not sent again to who has it. */
export function compressed(content: string | Buffer, type: string, cacheControl = 'no-cache') {
  const plain = new Uint8Array(Buffer.from(content))
  const etag = `W/"${createHash('sha256').update(plain).digest('base64url').slice(0, 16)}"`
  const shrinks = /^(text\/|application\/(json|javascript)|image\/svg)/.test(type)
  const encoded = new Map<Encoding, Promise<Uint8Array<ArrayBuffer>>>()

  return async (context: Context) => {
    const headers = { 'Content-Type': type, 'Cache-Control': cacheControl, ETag: etag, Vary: 'Accept-Encoding' }
    if (context.req.header('if-none-match')?.includes(etag)) return context.body(null, 304, headers)
    const accepted = context.req.header('accept-encoding') ?? ''
    const encoding = shrinks && (['br', 'gzip'] as const).find(name => accepted.includes(name))
    if (!encoding) return context.body(plain, 200, headers)
    const body = encoded.get(encoding) ?? encoders[encoding](plain).then(bytes => new Uint8Array(bytes))
    encoded.set(encoding, body)
    return context.body(await body, 200, { ...headers, 'Content-Encoding': encoding })
  }
}
