import { endSession } from '../../api/login'
import type { Account } from '../../api/user'
import { config } from '../../config'
import { tellUser } from '../../platform/dialogs'
import { relaunch } from '../../platform/pages'
import { forget, forgetAll, store, stored } from '../../platform/storage'
import { baseUrl } from '../../request/http'
import { useStore } from '../../store'
import { foundUserChat } from '../chat/chatStart'
import { forgetAnswers } from '../record'

/** `navigator.cookieEnabled` says so in browsers that refuse them, too. */
function keepsCookies() {
  document.cookie = 'kept=1; Max-Age=9'
  return document.cookie !== ''
}

/** The last steps of every sign-in, registration and binding. Without `chat` the home tab sees to the chat by itself. */
export async function completeSignIn(account: Account, { chat = false } = {}) {
  // The project's own back end knows the user by a cookie: without it the home tab would only lead back to the sign-in.
  if (config.svcUrl === location.origin && !keepsCookies()) {
    await relaunch('pages/login/APPlogin')
    return void tellUser('登录状态未保存', '您的浏览器禁用了Cookie。请在浏览器设置中允许本网站使用Cookie，然后重新登录。')
  }
  const userId = account.id
  if (userId !== stored('userId')) forgetLeftovers() // of somebody whose session has ended by itself
  forget('partnerId')
  useStore().forgetPartner()
  store('userId', userId)
  store('userInfo', JSON.stringify(account))
  if (chat) void foundUserChat('nothing')
  // The tabs may still show what the user before saw there.
  await relaunch('pages/index/index')
}

function forgetLeftovers() {
  forget('unsent')
  forgetAnswers()
  useStore().signedOut()
  useStore().forgetHandOffs()
}

/** The drafts and the search history go as well, but where the page keeps them. */
export function signOut({ keepDrafts = false } = {}) {
  if (keepDrafts) forget('userId', 'partnerId', 'userInfo', 'inbox', 'own', 'place', 'unsent', 'typed', 'handOffs')
  else forgetAll('paidHere')
  forgetLeftovers()
  fetch(baseUrl + endSession.path, { method: 'POST', keepalive: true })
    .catch((error: unknown) => console.warn('the session could not be ended', error))
}
