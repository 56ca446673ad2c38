import { eq } from 'drizzle-orm'
import { newDate } from '../../src/shared/newDate'
import { db } from '../database'
import { withdrawals } from '../tables'
import { happenAt } from '../time'
import { withdraw } from '../withdrawals'
import { people } from './people'
import { day } from './tools'

/** The owner has had some of the money paid out. */
export function seedEarnings() {
  const wallet = people.owner
  happenAt(newDate(day(-20, '20:10')), () => withdraw({ wallet, earning: 'owner', paidBy: 'wxpay' }, '8000', 'wxpay'))
  db.update(withdrawals).set({ auditstate: 2, updateTime: day(-19, '10:30') }).where(eq(withdrawals.earning, 'owner')).run()
}
