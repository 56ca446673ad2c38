import { ifUserLogout } from '../api/user'
import { config } from '../config'
import { readClipboard } from '../platform/clipboard'
import { relaunch } from '../platform/pages'
import { store, stored } from '../platform/storage'
import { foundUserChat } from './chatStart'
import { accepted } from './reply'

/** What the home tab and the community page see to each time they show: chat, account and updates. */
export function startUpDuties() {
  if (config.testUserId) store('userId', config.testUserId)
  void foundUserChat('counts')
  void checkAccount()
  void requireUser()
}

const toSignIn = () => relaunch('pages/login/APPlogin')

/** Somebody who has deleted the account on another phone has to leave here, too. */
async function checkAccount() {
  const userId = stored('userId')
  const reply = userId && await accepted(ifUserLogout({ userId }), { quiet: true })
  if (reply && reply.result.ifUserLogout === 2) await toSignIn()
}

async function requireUser() {
  const isReadable = await readClipboard() !== undefined
  if (stored('userId')) return setTimeout(lookForUpdate, 1500)
  if (isReadable) return toSignIn()
  setTimeout(() => { if (!stored('userId')) void toSignIn() }, 1000)
}

/** Its code is no part of the first screen. */
async function lookForUpdate() {
  const found = await import('./appUpdate').catch((error: unknown) => console.warn('no update check', error))
  await found?.updateApp()
}
