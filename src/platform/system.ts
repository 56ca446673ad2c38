/** What is known of the phone. */

/** Any other browser stands in for an Android phone. */
export const platform: 'ios' | 'android' = /iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'android'

/** The app's own size: on a wide screen it stands in a frame. */
export function windowSize() {
  const { clientWidth: width, clientHeight: height } = document.getElementById('app')!
  return { width, height }
}
