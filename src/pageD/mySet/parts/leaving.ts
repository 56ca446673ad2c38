import { toast } from '../../../platform/dialogs'
import { relaunch, topPage } from '../../../platform/pages'
import { stored } from '../../../platform/storage'
import { signOut } from '../../../shared/people/signIn'

const signInPage = 'pages/login/APPlogin'

/** Signs out, says so, and goes on to the sign-in page once that has been read. */
export function leave(farewell: string, { keepDrafts, icon }: { keepDrafts?: boolean; icon?: 'success' } = {}) {
  signOut({ keepDrafts })
  toast(farewell, { icon })
  setTimeout(() => {
    // A late answer may have opened it over the pages of whoever has left, which have to go.
    const isThere = topPage.value?.path === signInPage && topPage.value.isFirst
    if (!isThere && !stored('userId')) void relaunch(signInPage)
  }, 1500)
}
