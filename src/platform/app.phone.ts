import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { SplashScreen } from '@capacitor/splash-screen'
import { LiveUpdate } from '@capawesome/capacitor-live-update'
import { appVersion, comeBack, download } from './app.ts'
import type * as browser from './app.ts'
import { facility } from './facility'
import { goBack, topPage } from './pages'
import { backIsTaken } from './stack/pageStack'

export * from './app.ts'

// --- what Alipay hands over when it opens this app again ---------------------------------------------

/** Until when an answer is expected. Stored, as the phone may end the app meanwhile. */
const expected = 'alipayExpected'

export const openOtherApp: typeof browser.openOtherApp = facility(async url => {
  localStorage.setItem(expected, String(Date.now() + 15 * 60_000))
  const { completed } = await AppLauncher.openUrl({ url }).catch(() => ({ completed: false }))
  if (!completed) localStorage.removeItem(expected)
  return completed
})

/**
 * Anybody can make a link that opens the app: one that nobody waits for could sign the user in to a foreign account. So could
 * the one that the app was started with: the phone gives it again after each reload, and when it has ended the app meanwhile.
 */
function openedBy(link = '') {
  // The link itself may open an account: it isn't kept.
  const mark = String([...link].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) | 0, 0))
  if (!link || mark === localStorage.getItem('lastLink')) return
  localStorage.setItem('lastLink', mark)
  if (Number(localStorage.getItem(expected)) < Date.now()) return
  localStorage.removeItem(expected)
  comeBack(link)
}

// --- updates -----------------------------------------------------------------------------------------

/** The package is a zip of this build; its signature lies beside it. The plugin refuses any other. */
export const install: typeof browser.install = facility(async (address, version) => {
  try {
    // It has been tried, and did not start.
    if ((await LiveUpdate.getBlockedBundles()).bundleIds.includes(version)) return false
    if (!(await LiveUpdate.getDownloadedBundles()).bundleIds.includes(version)) {
      const beside = new URL(address)
      beside.pathname += '.sig'
      const signature = await (await download(beside.href))?.text()
      await LiveUpdate.downloadBundle({ url: address, bundleId: version, signature: signature?.trim() })
    }
    await LiveUpdate.setNextBundle({ bundleId: version })
    return true
  } catch (error) {
    console.warn('update refused', error)
    return false
  }
})

export const restart: typeof browser.restart = facility(() => { void LiveUpdate.reload() })

/** Whatever is not confirmed is taken back: an old package, too, that was signed once and is offered as a new one. */
async function confirmUpdate() {
  const { bundleId } = await LiveUpdate.getCurrentBundle()
  if (bundleId === null || bundleId === appVersion) await LiveUpdate.ready()
}

// --- launcher and screen -----------------------------------------------------------------------------

const lock = (orientation: 'portrait-primary' | 'landscape-primary') => void ScreenOrientation.lock({ orientation })
export const lockPortrait = () => lock('portrait-primary')
export const lockLandscape = () => lock('landscape-primary')

/** The back key puts the app away only where nothing lies below. */
function backKey() {
  if (document.fullscreenElement) return document.exitFullscreen()
  if (backIsTaken()) return
  const page = topPage.value
  return page?.isTab || page?.isFirst ? App.minimizeApp() : goBack()
}

/** Once the first page has been drawn. */
export function isStarted() {
  void SplashScreen.hide()
  void confirmUpdate()
  void App.addListener('backButton', () => void backKey())
  void App.addListener('appUrlOpen', ({ url }) => openedBy(url))
  void App.getLaunchUrl().then(launch => openedBy(launch?.url))
}
