import { userInfo } from '../../api/start'
import type { Account } from '../../api/user'
import { ownId, stored } from '../../platform/storage'
import { accepted } from '../reply'

/** The signed-in user's record, which the phone keeps since the sign-in. */
export async function ownAccount(): Promise<Account | undefined> {
  const text = stored('userInfo')
  return text ? JSON.parse(text) as Account : (await accepted(userInfo({ userId: ownId() }), { quiet: true }))?.result
}
