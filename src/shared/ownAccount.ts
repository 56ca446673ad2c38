import { ifUserLogout } from '../api/user'
import { readClipboard } from '../platform/clipboard'
import { relaunch } from '../platform/pages'
import { stored } from '../platform/storage'
import { accepted } from './reply'

/** What the pages that the app opens with ask at every show. */

const signInPage = 'pages/login/APPlogin'

/** True when somebody is signed in. Otherwise the sign-in page takes the place of everything, a moment later as a rule. */
export async function mustBeSignedIn() {
  const mayRead = await readClipboard() !== undefined
  if (stored('userId')) return true
  if (!mayRead) await new Promise(resolve => setTimeout(resolve, 1000))
  if (!stored('userId')) await relaunch(signInPage)
  return false
}

/** Somebody who deleted the account on another phone has to leave here, too. */
export async function mustStillExist() {
  const userId = stored('userId')
  const reply = userId && await accepted(ifUserLogout({ userId }), { quiet: true })
  if (reply && reply.result.ifUserLogout === 2) await relaunch(signInPage)
}
