/** What is known of the phone. */

const agent = globalThis.navigator?.userAgent ?? ''

/** Any other browser stands in for an Android phone. */
export const platform: 'ios' | 'android' = /iPhone|iPad/.test(agent) ? 'ios' : 'android'

/** Height of the phone's status bar, which a page with its own title bar keeps free. */
export const statusBarHeight = () => parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--status-bar')) || 0

/** The app's own size: on a wide screen it stands in a frame. */
export function windowSize() {
  const { clientWidth: width, clientHeight: height } = document.getElementById('app') ?? document.documentElement
  return { width, height }
}

/** A browser tells nobody which device it runs on. */
export const deviceId = () => ''
