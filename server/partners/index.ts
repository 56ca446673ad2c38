import { and, eq } from 'drizzle-orm'
import { wholeFen } from '../../src/shared/money'
import { db } from '../database'
import { balance } from '../ledger'
import { onClosing } from '../people/closing'
import { refuse } from '../refusal'
import type { Asker } from '../session'
import { partners, partnerSearches, type Partner } from '../tables'

/**
 * An area partner is a user with a partner account, which has a sign-in of its own. Its data and money are for sessions that
 * have signed in to it, whoever the app's user is.
 */

const isApproved = eq(partners.audit, 2)

/** The partner that a user is, or nothing. Whoever waits for the approval is none yet. */
export const partnerOf = (userId: string | null): Partner | undefined =>
  db.select().from(partners).where(and(isApproved, eq(partners.lbUserId, userId ?? ''))).get()

/**
 * The partner whose account the session has signed in to. Requests name it by the record's `id` or by its user's, `lbUserId`;
 * after a reload the app may have forgotten the latter. The refusal's code leads the app to the partners' sign-in page.
 */
export function partnerAsking({ partnerId }: Asker, named: Partial<Pick<Partner, 'id' | 'lbUserId'>> = {}): Partner {
  const partner = db.select().from(partners).where(and(isApproved, eq(partners.id, partnerId ?? ''))).get()
    ?? refuse('请先登录合伙人账号', 401)
  const isOther = named.id && named.id !== partner.id || named.lbUserId && named.lbUserId !== partner.lbUserId
  return isOther ? refuse('无权查看或操作') : partner
}

/** What a partner could have paid out, of each of the three rates and of all. */
export function figuresOf({ lbUserId: wallet }: Partner) {
  const fiveEarnings = balance({ wallet, earning: 'partner5' })
  const tenEarnings = balance({ wallet, earning: 'partner10' })
  const fourTenEarnings = balance({ wallet, earning: 'partner40' })
  return { fiveEarnings, tenEarnings, fourTenEarnings, totalEarnings: wholeFen(fiveEarnings + tenEarnings + fourTenEarnings) }
}

onClosing({
  removes({ id }) {
    const own = db.delete(partners).where(eq(partners.lbUserId, id)).returning().get()
    if (own) db.delete(partnerSearches).where(eq(partnerSearches.partnerId, own.id)).run()
  },
})
