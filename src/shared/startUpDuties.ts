import { ifUserLogout } from '../api/start'
import { config } from '../config'
import { relaunch, topPage } from '../platform/pages'
import { store, stored } from '../platform/storage'
import { foundUserChat } from './chat/chatStart'
import { accepted } from './reply'

/**
 * What the home tab and the community page see to each time they show: account, updates and chat. What a new page has to
 * load first may go before the chat.
 */
export async function startUpDuties(first?: Promise<void>) {
  if (config.testUserId) store('userId', config.testUserId)
  requireUser()
  await first
  void foundUserChat('counts')
  void checkAccount()
}

const signInPage = 'pages/login/APPlogin'

/** Several answers may say at once that nobody is signed in: the page of the first one stays. */
export async function toSignIn() {
  if (topPage.value?.path !== signInPage) await relaunch(signInPage)
}

/** Somebody who has deleted the account on another phone has to leave here, too. */
export async function checkAccount() {
  const userId = stored('userId')
  const reply = userId ? await accepted(ifUserLogout({ userId }), { quiet: true }) : undefined
  if (reply?.result?.ifUserLogout === 2) await toSignIn()
}

function requireUser() {
  if (stored('userId')) setTimeout(lookForUpdate, 1500)
  else void toSignIn()
}

/** Its code is no part of the first screen. */
async function lookForUpdate() {
  const found = await import('./appUpdate').catch((error: unknown) => console.warn('no update check', error))
  await found?.updateApp()
}
