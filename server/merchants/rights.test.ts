import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../tests/support/phone'
import * as api from '../../src/api/merchant'
import { db } from '../database'
import { branchId, people, seed } from '../seed'
import { merchantEmployees, merchants } from '../tables'

const [head, elsewhere, otherBranch] = ['501', '502', '512']
const rowOf = (userId: string) => db.select().from(merchantEmployees).where(eq(merchantEmployees.userId, userId)).get()!.id

beforeAll(() => {
  seed()
  db.insert(merchants).values({ id: otherBranch, merchantId: head, userId: people.courier, merchantName: '北川机车俱乐部-房山店', merchantType: 2 }).run()
  db.insert(merchantEmployees).values({ merchantId: otherBranch, userId: people.courier, employeeType: 1 }).run()
})

/** The owner comes last: what is removed or moved is still there for the others. */
const asking = {
  stranger: people.rider, clerk: people.clerk, 'principal of another branch': people.courier, 'owner of another merchant': people.merchantB,
  principal: people.principal, owner: people.merchantA,
}
type Who = keyof typeof asking
type Ask = Awaited<ReturnType<typeof phone>>

const paging = { pageNo: 0, pageSize: 10 }
const branch = { merchantId: head, merchantName: '北川机车俱乐部-门头沟店', ownerName: '夏禾', userId: people.clerk }

test.each<[what: string, ask: (ask: Ask) => Promise<{ code: number; message: string }>, may: Who[]]>([
  ['the merchant’s data', ask => ask(api.selectById, { id: head }), ['owner']],
  ['its branches', ask => ask(api.selectBranch, { merchantId: head, ...paging }), ['owner']],
  ['the names of its stores', ask => ask(api.selectBranchNoPage, { merchantId: head }), ['owner']],
  ['all its staff', ask => ask(api.selectByAllMerchantId, { merchantId: head, ...paging }), ['owner']],
  ['the staff of the head store', ask => ask(api.selectByMerchantId, { merchantId: head, ...paging }), ['owner']],
  ['the staff of a branch', ask => ask(api.selectByMerchantId, { merchantId: branchId, ...paging }), ['owner', 'principal']],
  ['people by name and phone', ask => ask(api.selectUserNameAndMobile, { name: '方明', mobile: '13800000008' }), ['owner', 'owner of another merchant']],
  ['several stores in place of one', ask => ask(api.updateMerchantType, { id: head }), ['owner']],
  ['a new branch', ask => ask(api.addBranch, branch), ['owner']],
  ['a changed branch', ask => ask(api.updateBranch, { ...branch, id: branchId }), ['owner']],
  ['a colleague in another store', ask => ask(api.addEmployee, { userId: people.clerk, merchantId: head }), ['owner']],
  ['a colleague removed', ask => ask(api.deleteEmployee, { id: rowOf(people.clerk) }), ['owner']],
])('%s: only for whom it is', async (_, ask, may) => {
  expect((await ask(await phone())).code).not.toBe(200)
  for (const who of Object.keys(asking) as Who[]) {
    const { code, message } = await ask(await phone(asking[who]))
    expect([who, code === 200, message === '该用户不存在']).toEqual([who, may.includes(who), false])
  }
})

test('whoever has been removed sees nothing of the store any more', async () => {
  const [owner, principal] = [await phone(people.merchantA), await phone(people.principal)]
  expect(await owner(api.deleteEmployee, { id: rowOf(people.principal) })).toMatchObject({ code: 200 })
  expect(await principal(api.selectByMerchantId, { merchantId: branchId, ...paging })).toMatchObject({ code: 500 })
})

test('ID numbers are for the owner, and nobody is brought in by an id alone', async () => {
  const [owner, principal] = [await phone(people.merchantA), await phone(people.principal)]
  expect((await owner(api.selectByAllMerchantId, { merchantId: head, ...paging })).result.list[0]).toMatchObject({ user_card: expect.stringMatching(/^\d{17}/) as string })
  expect((await principal(api.selectByMerchantId, { merchantId: branchId, ...paging })).result.employeeList.list[0]).toMatchObject({ user_card: '' })
  const unknown = { code: 500, message: '请先查找该用户' }
  expect(await owner(api.addEmployee, { userId: people.guide, merchantId: head })).toMatchObject(unknown)
  expect(await owner(api.addBranch, { ...branch, userId: people.guide })).toMatchObject(unknown)
  const rider = await phone(people.rider)
  expect(await rider(api.addEmployee, { userId: people.rider, merchantId: elsewhere })).toMatchObject({ code: 500, message: '请先输入商户号查找商户' })
})
