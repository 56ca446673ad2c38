import { watch } from 'vue'
import { selectAppUpdateInfo } from '../api/home'
import { config } from '../config'
import { appVersion, install, restart } from '../platform/app'
import { showLoading, toast } from '../platform/dialogs'
import { topPage } from '../platform/pages'
import { platform } from '../platform/system'
import { accepted } from './reply'

/** Compares part by part; names with another number of parts are not compared, so 2.7 is no update for 2.6.6. */
export function isNewer(offered: string, installed: string) {
  const parts = offered.split('.').map(Number)
  const own = installed.split('.').map(Number)
  const differing = parts.findIndex((part, i) => part !== own[i])
  return parts.length === own.length && differing >= 0 && parts[differing]! > own[differing]!
}

/** A package that somebody on the way could exchange is not installed. Only the local back end has no HTTPS. */
const isSafe = ({ protocol, origin }: URL) => protocol === 'https:' || origin === location.origin

let updating = false
/** The version that could not be installed: only a user who asks for it has it tried again in this run. */
let failed = ''

/** Installs a newer release; says nothing when there is none. Answers whether the app is up to date, if that is known. */
export async function updateApp({ asked = false } = {}): Promise<boolean | undefined> {
  const release = (await accepted(selectAppUpdateInfo({ type: platform === 'ios' ? 2 : 1 }), { quiet: true }))?.result
  if (!release) return undefined
  if (!isNewer(release.versionnumber, appVersion)) return true
  if (updating || release.versionnumber === failed && !asked) return false
  const address = new URL(release.updateaddress, config.svcUrl)
  updating = true
  const hideLoading = showLoading('正在更新中...')
  const installed = isSafe(address) && await install(address.href, release.versionnumber)
  hideLoading()
  if (installed) {
    toast('更新完成', { icon: 'success', duration: 1000 })
    setTimeout(restartAtTab, 1500)
  } else {
    updating = false
    failed = release.versionnumber
    console.warn('install fail...')
    toast('更新失败')
  }
  return false
}

/** Not while a form is being filled in. */
function restartAtTab() {
  if (!topPage.value?.isTab) return void watch(topPage, restartAtTab, { once: true })
  updating = false
  restart()
}
