import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  deleteCircleMember, insertMember, selectCircleById, selectContentTypeList, selectJoinUserList, selectMemberList, selectUserApplyList,
  selectUserCircleList,
} from '../../../src/api/circle'
import type { Id } from '../../../src/api/endpoint'
import { userInfo, userLogout } from '../../../src/api/user'
import { circleBy } from '../../circles'
import { writePost } from '../../circles/posting'
import { db } from '../../database'
import { clubs, people, seed } from '../../seed'
import { circles, systemMessages } from '../../tables'
import { happenAt } from '../../time'

type Phone = Awaited<ReturnType<typeof phone>>
let rider: Phone, owner: Phone

beforeAll(async () => {
  seed();
  [rider, owner] = [await phone(people.rider), await phone(people.owner)]
})

const page = { page: 0, size: 100 }
const circle = async (id: Id, by = rider) => (await by(selectCircleById, { id })).result
const joined = async (userId: Id, by = rider) => (await by(selectUserApplyList, { userId, ...page })).result.list

test('whoever joins is counted at once, and whoever quits is gone', async () => {
  const before = await circle(clubs.interest)
  const count = async () => (await rider(userInfo, { userId: people.rider })).result.circleCount
  const joinedBefore = await count()
  for (let i = 0; i < 2; i++) await rider(insertMember, { circleid: clubs.interest, userid: people.rider })
  expect(await circle(clubs.interest)).toMatchObject({ memberNum: 1, countNum: before.countNum + 1 })
  expect(await count()).toBe(joinedBefore + 1)
  expect((await joined(people.rider)).map(({ id }) => id)).toContain(clubs.interest)
  // Another's list tells whether the reader is a member.
  expect((await joined(people.rider, await phone(people.collector))).find(({ id }) => id === clubs.interest)?.memberNum).toBe(0)

  expect((await owner(deleteCircleMember, { circleid: clubs.interest, userid: people.rider })).message).toBe('该用户不存在')
  await rider(deleteCircleMember, { circleid: clubs.interest, userid: people.rider })
  expect(await circle(clubs.interest)).toMatchObject({ memberNum: 0, countNum: before.countNum })
})

test('one invites whom one follows or is followed by; they hear of it', async () => {
  const invitable = async () => (await rider(selectJoinUserList, { circleid: clubs.interest, ...page })).result.list.map(({ id }) => id)
  const invite = (userid: Id) => rider(insertMember, { circleid: clubs.interest, userid })
  expect(await invitable()).toContain(people.owner)
  expect(await invitable()).not.toContain(people.banned)
  expect((await invite(people.banned)).message).toBe('只能邀请您关注的或关注您的骑友')
  for (let i = 0; i < 2; i++) expect((await invite(people.owner)).code).toBe(200)
  expect(await invitable()).not.toContain(people.owner)
  expect((await rider(selectMemberList, { circleid: clubs.interest, ...page, username: '老陈' })).result.list.map(({ id, identity }) => [id, identity]))
    .toEqual([[people.owner, 0]])
  expect(db.select().from(systemMessages).where(eq(systemMessages.userId, people.owner)).all().filter(({ lbMessageTit }) => lbMessageTit === '圈子邀请'))
    .toMatchObject([{ lbMessageMsg: '远方有风邀请您加入了“女骑士联盟”圈子。', lbMessageMsgtype: 16 }])
})

test.each([
  ['quits', () => owner(deleteCircleMember, { circleid: clubs.full, userid: people.owner })],
  ['closes the account', async () => {
    db.update(circles).set({ userid: people.unsigned }).where(eq(circles.id, clubs.full)).run()
    expect((await (await phone(people.unsigned))(userLogout, { userId: people.unsigned })).code).toBe(200)
  }],
])('a circle whose owner %s looks for another', async (_, leave) => {
  expect(await circle(clubs.full)).toMatchObject({ recruitstate: 0, circlemain: '老陈的车库', releasewechat: null })
  expect((await circle(clubs.full, owner)).releasewechat).toBe('moto_1002')
  await leave()
  expect(await circle(clubs.full)).toMatchObject({ recruitstate: 1, circlemain: null, userid: null })
  expect((await owner(selectUserCircleList, { userId: people.owner, ...page })).result.list).toEqual([])
  expect((await rider(selectMemberList, { circleid: clubs.full, ...page })).result.list.filter(({ identity }) => identity)).toEqual([])
})

test('a member is told how much others have posted since the last look', async () => {
  const news = async () => (await joined(people.rider)).find(({ id }) => id === clubs.full)!.messageNum
  await rider(selectContentTypeList, { circleid: clubs.full, page: 0, size: 4, sortstate: 1 })
  expect(await news()).toBe(0)
  happenAt(new Date(Date.now() + 1000), () => {
    for (const userid of [people.owner, people.guide, people.rider])
      writePost({ kind: 'dynamic', userid, content: '刚到', pictures: [], location: '' }, circleBy(clubs.full))
  })
  expect(await news()).toBe(2)
})
