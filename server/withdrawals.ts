import { and, desc, eq, inArray, lte } from 'drizzle-orm'
import { yuanIn } from '../src/shared/forms/amount'
import { wholeFen } from '../src/shared/money'
import { moment, regularly } from './chores'
import { db, together } from './database'
import { tell } from './events'
import { balance, payIn, payOut, type Channel, type Earning } from './ledger'
import { onClosing } from './people/closing'
import { refuse } from './refusal'
import { settings } from './settings'
import { withdrawals } from './tables'
import { fromNow, stamp } from './time'

/** Users have paid out what they have earned: at once it is out of their purse, after a moment the staff pay or refuse. */

interface Purse {
  wallet: string
  earning: Earning
  /** Only what has been earned by this channel */
  paidBy?: Channel
}

const byChannel = { least: 1, channels: ['wxpay', 'alipay'] as const }
const partner = { name: '合伙人收益', ...byChannel }

/** How much is paid out at least, and by which channels it is kept apart: an organiser takes all fees together. */
const purses: Record<Earning, { name: string; least: number; channels: readonly (Channel | undefined)[] }> = {
  owner: { name: '车主收益', ...byChannel },
  partner5: partner,
  partner10: partner,
  partner40: partner,
  organiser: { name: '活动收益', least: 0.01, channels: [undefined] },
}

/** What the app calls a channel; `wechat` is its code there. */
export const channelOf = (code: string | undefined, wechat = '2'): Channel =>
  code === wechat ? 'wxpay' : code === '3' ? 'alipay' : refuse('请选择提现方式')

const reason = (recordId: string, paidBy: Channel) => ({ kind: 'withdrawal', recordId, paidBy, purpose: 'withdrawal' } as const)

export function withdraw(purse: Purse, typed: string | undefined, channel: Channel) {
  const amount = wholeFen(yuanIn(typed))
  if (!amount) refuse('提现金额不能为空或0')
  const { least } = purses[purse.earning]
  if (amount < least) refuse(`提现金额不能低于${least}元`)
  together(() => {
    if (amount > balance(purse)) refuse('提现金额不能大于可提现金额')
    const { wallet, earning } = purse
    const { id } = db.insert(withdrawals).values({ userId: wallet, earning, channel, amount }).returning().get()
    payOut({ wallet, earning }, amount, reason(id, channel))
  })
}

/** The latest first. */
export const withdrawalsOf = (userId: string, ...earnings: Earning[]) =>
  db.select().from(withdrawals).where(and(eq(withdrawals.userId, userId), inArray(withdrawals.earning, earnings)))
    .orderBy(desc(withdrawals.createTime), desc(withdrawals.id))

const accounts: Record<Channel, string> = { wxpay: '微信', alipay: '支付宝' }

regularly(
  () => db.select().from(withdrawals).where(and(eq(withdrawals.auditstate, 1), lte(withdrawals.createTime, fromNow(-moment)))).all(),
  ({ id, userId: wallet, earning, channel, amount }) => {
    if (settings.payouts !== 'refused') {
      db.update(withdrawals).set({ auditstate: 2, updateTime: stamp() }).where(eq(withdrawals.id, id)).run()
      return tell(wallet, { type: 16, title: '提现到账', text: `您申请提现的${amount}元已转入您的${accounts[channel]}账户。` })
    }
    db.delete(withdrawals).where(eq(withdrawals.id, id)).run()
    payIn({ wallet, earning }, amount, reason(id, channel))
    tell(wallet, { type: 16, title: '提现未通过', text: `您申请提现的${amount}元未通过审核，已退回您的可提现金额。` })
  })

onClosing({
  refuses({ id }) {
    const isWaiting = and(eq(withdrawals.userId, id), eq(withdrawals.auditstate, 1))
    if (db.select({ id: withdrawals.id }).from(withdrawals).where(isWaiting).get()) refuse('您还有未到账的提现，暂时不能注销')
    // A rest that nobody can withdraw keeps nobody here.
    for (const [earning, { name, least, channels }] of Object.entries(purses) as [Earning, typeof purses[Earning]][]) {
      if (channels.some(paidBy => balance({ wallet: id, earning, paidBy }) >= least)) refuse(`您还有未提现的${name}，请先提现`)
    }
  },
})
