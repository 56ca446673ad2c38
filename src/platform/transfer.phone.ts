import { Phone } from '@quelmar/phone'
import { base64 } from './base64.phone'
import type * as browser from './transfer.ts'

const pieceSize = 2 ** 20

/** By the native side, which gets the form in pieces. */
export const transfer: typeof browser.transfer = async (url, form, timeout, { progress, signal } = {}) => {
  const request = new Request(url, { method: 'POST', body: form })
  const headers = Object.fromEntries(request.headers)
  const body = await request.blob()
  const file = crypto.randomUUID()
  const drop = () => void Phone.drop({ file })
  signal?.addEventListener('abort', drop)
  const watch = await Phone.addListener('sent', sent => { if (sent.file === file) progress?.(sent.bytes / body.size) })
  try {
    for (let start = 0; start < body.size; start += pieceSize) {
      await Phone.keep({ file, piece: await base64(body.slice(start, start + pieceSize)) })
      signal?.throwIfAborted()
    }
    const { status, text } = await Phone.request({ url, method: 'POST', headers, file, timeout })
    return { statusCode: status, text }
  } finally {
    signal?.removeEventListener('abort', drop)
    drop()
    void watch.remove()
  }
}
