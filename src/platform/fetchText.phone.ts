import { Phone } from '@quelmar/phone'
import type * as browser from './fetchText.ts'
import { base64 } from './base64.phone'

/**
 * By the native side: the back end may refuse the pages of another origin, as the app's are to it. Capacitor does the same for
 * every other `fetch`, but reads the JSON that a POST brings, and rounds ids of 19 digits.
 */
export const fetchText: typeof browser.fetchText = async (url, init, timeout) => {
  const request = new Request(url, init)
  const body = init.body ? await base64(await request.blob()) : undefined
  const { status, text } = await Phone.request({ url, method: request.method, headers: Object.fromEntries(request.headers), body, timeout })
  return { statusCode: status, header: {}, text }
}
