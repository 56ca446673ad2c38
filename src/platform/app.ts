import { version } from '../../package.json'
import { facility } from './facility'
import { ownId } from './storage'

export const appVersion = version

// --- launch arguments: what another app hands over when it opens this one again ----------------------

let launched = { link: '', userId: '' }

/** Only while nobody else has signed in, or out. */
export const launchArguments = () => launched.userId === ownId() ? launched.link : ''

export function clearLaunchArguments() {
  launched = { link: '', userId: '' }
}

/** The app has been opened again, and the page in front shows again. */
export function comeBack(link: string) {
  launched = { link, userId: ownId() }
  if (!document.hidden) document.dispatchEvent(new Event('visibilitychange'))
}

/** False when the phone has no such app. */
export const openOtherApp = facility(async (url: string) => {
  if (/^alipays?:/.test(url)) return (await import('./signIn')).authoriseWithAlipay(url)
  location.href = url
  return true
})

// --- files and updates --------------------------------------------------------------------------------

/** The file at an address; undefined when it doesn't arrive. */
export async function download(url: string) {
  try {
    const response = await fetch(url, { signal: AbortSignal.timeout(60_000) })
    return response.status === 200 ? await response.blob() : undefined
  } catch (error) {
    console.warn('download failed', error)
    return undefined
  }
}

/** False: a browser installs no packages. A "yes" would make the app restart again and again. */
export const install = facility((_address: string, _version: string) => Promise.resolve(false))

/** Starts again at the home tab. */
export const restart = facility(() => {
  history.replaceState(null, '', location.pathname)
  location.reload()
})

// --- launcher and screen -----------------------------------------------------------------------------

/** Most browsers allow this only to an installed app; nobody waits for it. */
function lock(to: string) {
  const orientation = screen.orientation as { lock?: (to: string) => Promise<void> } | undefined
  orientation?.lock?.(to).catch(() => {})
}
export const lockPortrait = () => lock('portrait-primary')
export const lockLandscape = () => lock('landscape-primary')

export function setLauncherBadge(count: number) {
  navigator.setAppBadge?.(count).catch(() => {})
}
