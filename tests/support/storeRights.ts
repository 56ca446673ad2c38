import { beforeAll, expect, test } from 'vitest'
import { db } from '../../server/database'
import { leave } from '../../server/merchants/staff'
import { people, seed } from '../../server/seed'
import { merchantEmployees, merchants } from '../../server/tables'
import { phone } from './phone'

/** Everybody who could want something of the branch that `principal` runs. */
const asking = {
  stranger: people.rider, 'removed staff': people.mechanic, 'principal of another branch': people.courier, 'owner of another merchant': people.merchantB,
  clerk: people.clerk, principal: people.principal, owner: people.merchantA,
}
type Who = keyof typeof asking
export type Ask = Awaited<ReturnType<typeof phone>>
export type Request = [what: string, ask: (ask: Ask) => Promise<{ code: number; message: string }>, may: Who[]]

/** Everybody meets the same records. */
export async function answerTo(userId: string, ask: Request[1]) {
  db.run('SAVEPOINT one')
  const { code, message } = await ask(await phone(userId))
  db.run('ROLLBACK TO one')
  db.run('RELEASE one')
  return { code, message }
}

/** Tests each request with everybody. A refusal never leads to the sign-in page, unless nobody is signed in. */
export function testRights(title: string, requests: Request[]) {
  beforeAll(() => {
    seed()
    db.insert(merchants).values({ id: '512', merchantId: '501', userId: people.courier, merchantName: '北川机车俱乐部-房山店', merchantType: 2 }).run()
    db.insert(merchantEmployees).values([
      { merchantId: '512', userId: people.courier, employeeType: 1 }, { merchantId: '511', userId: people.mechanic },
    ]).run()
    leave(people.mechanic)
  })
  test.each(requests)(title, async (_, ask, may) => {
    expect((await ask(await phone())).code).not.toBe(200)
    for (const who of Object.keys(asking) as Who[]) {
      const { code, message } = await answerTo(asking[who], ask)
      expect([who, code, message === '该用户不存在']).toEqual([who, may.includes(who) ? 200 : 500, false])
    }
  })
}
