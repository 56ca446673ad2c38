import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { phone } from '../../tests/support/phone'
import { testRights } from '../../tests/support/storeRights'
import * as api from '../../src/api/merchant'
import { db } from '../database'
import { branchId, people } from '../seed'
import { merchantEmployees } from '../tables'

const [head, elsewhere] = ['501', '502']
const rowOf = (userId: string) => db.select().from(merchantEmployees).where(eq(merchantEmployees.userId, userId)).get()!.id

const paging = { pageNo: 0, pageSize: 10 }
const always = { beginTime: '', endTime: '' }
const branch = { merchantId: head, merchantName: '北川机车俱乐部-门头沟店', ownerName: '夏禾', userId: people.clerk }
const article = { article: JSON.stringify({ merchantId: head, articleContent: '新的介绍' }), mapList: '[]' }

testRights('%s: only for whom it is', [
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
  ['services', ask => ask(api.selectByMerchantIdService, { merchantId: head }), ['owner']],
  ['new services', ask => ask(api.addService, { merchantId: head, mapList: '[]' }), ['owner']],
  ['other services', ask => ask(api.updateService, { merchantId: head, mapList: '[]' }), ['owner']],
  ['the introduction', ask => ask(api.selectMerchantArticle, { merchantId: head }), ['owner']],
  ['a new introduction', ask => ask(api.addMerchantArticle, article), ['owner']],
  ['another introduction', ask => ask(api.updateMerchantArticle, article), ['owner']],
  ['what the head store has earned', ask => ask(api.selectMerchantByLeaseProfit, { merchantId: head, ...always }), ['owner']],
  ['what a branch has earned', ask => ask(api.selectMerchantByLeaseProfit, { merchantId: branchId, ...always }), ['owner', 'principal']],
  ['what its clerk has earned', ask => ask(api.selectEmployeeByLeaseProfit, { userId: people.clerk, ...always, ...paging }), ['owner', 'principal', 'clerk']],
  ['what its principal has earned', ask => ask(api.selectEmployeeByLeaseProfit, { userId: people.principal, ...always, ...paging }), ['owner', 'principal']],
  ['what the owner has earned', ask => ask(api.selectEmployeeByLeaseProfit, { userId: people.merchantA, ...always, ...paging }), ['owner']],
])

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
