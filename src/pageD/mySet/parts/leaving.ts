import { toast } from '../../../platform/dialogs'
import { useLeaveLater } from '../../../shared/leaveLater'
import { signOut } from '../../../shared/people/signIn'
import { toSignIn } from '../../../shared/startUpDuties'

/** Signs out, says so, and goes on to the sign-in page once that has been read. */
export function useLeaving() {
  const leaveLater = useLeaveLater()
  return (farewell: string, { keepDrafts, icon }: { keepDrafts?: boolean; icon?: 'success' } = {}) => {
    signOut({ keepDrafts })
    toast(farewell, { icon })
    leaveLater(1500, toSignIn)
  }
}
