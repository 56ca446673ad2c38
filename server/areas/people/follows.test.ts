import { and, eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { deleteCircleMutually, insertCircleMutually, selectFocusMutually, selectUserMutually } from '../../../src/api/circle'
import { userInfo } from '../../../src/api/user'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { systemMessages } from '../../tables'

beforeAll(seed)

test('a follow stands in both lists and counts, is told once, and ends', async () => {
  const [nurse, guide] = [await phone(people.nurse), await phone(people.guide)]
  const counts = async () => {
    const of = async (ask: typeof nurse, userId: string) => (await ask(userInfo, { userId })).result
    return [(await of(nurse, people.nurse)).followCount, (await of(guide, people.guide)).focusCount]
  }
  const told = () => db.select().from(systemMessages).where(and(eq(systemMessages.userId, people.guide), eq(systemMessages.lbMessageMsgtype, 30))).all()
  const pair = { userid: people.nurse, focusid: people.guide }
  const before = await counts()

  for (let i = 0; i < 2; i++) expect((await nurse(insertCircleMutually, pair)).code).toBe(200)
  expect(await counts()).toEqual(before.map(count => count + 1))
  expect(told().map(({ lbMessageMsg }) => lbMessageMsg)).toEqual(['晴天骑士 关注了你'])
  expect((await nurse(selectUserMutually, { userid: people.nurse, pageNo: 0, pageSize: 10 })).result.list[0])
    .toMatchObject({ ...pair, mutuallyNum: 0, lb_wechat_nickname: '川西向导格桑' })

  await guide(insertCircleMutually, { userid: people.guide, focusid: people.nurse })
  expect((await guide(selectFocusMutually, { focusid: people.guide, pageNo: 0, pageSize: 10 })).result.list[0])
    .toMatchObject({ ...pair, mutuallyNum: 1, lb_alipay_nickname: '晴天骑士' })

  expect((await guide(deleteCircleMutually, pair)).message).toBe('该用户不存在')
  await nurse(deleteCircleMutually, pair)
  expect((await counts())[1]).toBe(before[1])
})

test('nobody follows themselves or somebody who is not there', async () => {
  const rider = await phone(people.rider)
  const follow = async (focusid: string) => (await rider(insertCircleMutually, { userid: people.rider, focusid })).message
  expect([await follow(people.rider), await follow('1'), await follow('')]).toEqual(['不能关注自己', '该用户已注销', '该用户已注销'])
})
