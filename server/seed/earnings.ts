/*
 * Has the owner and the partner each withdraw money on day -20, by calling withdraw rather than
 * inserting rows, and updates both withdrawals to day -19.
 */
import { inArray } from 'drizzle-orm'
import { newDate } from '../../src/shared/newDate'
import { db } from '../database'
import { withdrawals } from '../tables'
import { happenAt } from '../time'
import { withdraw } from '../withdrawals'
import { people } from './people'
import { day } from './tools'

/** The owner and the partner have had some of the money paid out. */
export function seedEarnings() {
  happenAt(newDate(day(-20, '20:10')), () => {
    withdraw({ wallet: people.owner, earning: 'owner', paidBy: 'wxpay' }, '8000', 'wxpay')
    withdraw({ wallet: people.partner, earning: 'partner40', paidBy: 'wxpay' }, '30', 'wxpay')
  })
  // Found by the kind of earning, not by wallet: it takes in each withdrawal of these two kinds
  // made so far.
  db.update(withdrawals).set({ auditstate: 2, updateTime: day(-19, '10:30') }).where(inArray(withdrawals.earning, ['owner', 'partner40'])).run()
}
