/** What is known of the phone. */

const agent = globalThis.navigator?.userAgent ?? ''

/** Any other browser stands in for an Android phone. */
export const platform: 'ios' | 'android' = /iPhone|iPad/.test(agent) ? 'ios' : 'android'

/** The app's own size: on a wide screen it stands in a frame. */
export function windowSize() {
  const { clientWidth: width, clientHeight: height } = document.getElementById('app') ?? document.documentElement
  return { width, height }
}
