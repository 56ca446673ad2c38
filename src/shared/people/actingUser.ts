import { openPage } from '../../platform/pages'
import { ownId } from '../../platform/storage'

/** Who does something that others will see. A visitor is led to the sign-in page. */
export function actingUser() {
  const id = ownId()
  if (!id) void openPage('pages/login/APPlogin')
  return id
}
