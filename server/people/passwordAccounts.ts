import { isLongEnough, isMobile, tooShort } from '../../src/shared/people/accountRules'
import { together } from '../database'
import { inTurn, limit } from '../limit'
import { refuse } from '../refusal'
import type { Asker, Protected } from '../session'
import { hashPassword, passwordMatches } from './passwords'

/** What the accounts of users and of partners have in common: a phone number signs in to them with a password. */

/**
 * Hashes a new password, but only for whoever may set it: `check` refuses or gives what stores the hash. It is asked again
 * after the wait, when others may have been faster. One code sent a thousand times is hashed for once.
 */
export async function setPassword<T>(password: string, check: () => (passwordHash: string) => T, { least = 8, otherwise = tooShort } = {}): Promise<T> {
  if (!isLongEnough(password, least)) refuse(otherwise)
  return inTurn('new passwords', async () => {
    check()
    const passwordHash = await hashPassword(password)
    return together(() => check()(passwordHash))
  })
}

/**
 * Strangers share their tries: only a browser that has been signed in before has its own, which they can't use up. `otherwise`
 * helps whoever has none left.
 */
export function passwordSignIn<Account extends Protected>(accountOf: (mobile: string) => Account | undefined, otherwise: string) {
  const countTry = limit(10, `密码错误次数过多，请稍后再试，或${otherwise}`)
  /** One password tried for many accounts comes to an end, but all riders of a rally may mistype theirs. */
  const countNetworkTry = limit(300, `当前网络登录失败次数过多，请稍后再试，或${otherwise}`)

  return async (mobile: string, password: string, asker: Asker) => {
    if (!isMobile(mobile)) refuse('手机号或密码错误')
    const account = accountOf(mobile)
    const mark = asker.markOf(account)
    // Nor does a known browser wait behind strangers.
    const queue = mark ? `known ${asker.network}` : asker.network
    return inTurn(queue, async () => {
      // Only what is really tried counts: a stranger whose network has no tries left can't use up those of an account.
      if (!mark) countNetworkTry(asker.network)()
      // With the hash: a new password forgives what was tried before.
      const forgive = countTry(`${mobile} ${mark ?? account?.passwordHash}`)
      const forgiveNetwork = mark ? undefined : countNetworkTry(asker.network)
      const matches = await passwordMatches(password, account?.passwordHash)
      // Meanwhile the password may have changed, or the account been closed.
      if (!account || !matches || accountOf(mobile)?.passwordHash !== account.passwordHash) refuse('手机号或密码错误')
      forgive()
      forgiveNetwork?.()
      return account
    })
  }
}
