import { and, eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  deleteArticleInfo, insertCircleMutually, insertDynamicGiveLike, insertTopicComment, selectCircleMutually, selectUserCircleArticle, selectUserCircleDynamic,
  selectUserCircleTopic, selectUserCircleVideo,
} from '../../../src/api/circle'
import { deleteTopicInfo, userInfo } from '../../../src/api/user'
import { db } from '../../database'
import { clubs, people, seed } from '../../seed'
import { answers, comments, posts, topics } from '../../tables'

beforeAll(seed)

const first = { page: 0, size: 10 }

test('everybody reads what a rider has posted, each kind with its circle and the reader’s own hearts', async () => {
  const [reader, visitor] = [await phone(people.nurse), await phone()]
  const userid = people.rider
  const dynamics = (await visitor(selectUserCircleDynamic, { userid, ...first })).result.list
  const mine = dynamics.find(({ circleid }) => circleid === clubs.full)!
  expect(mine).toMatchObject({ userid, contenttype: 2, circletype: 1, circlename: '周末山路', givelikeNum: 0, dynamicCommentCount: mine.countNum })
  await reader(insertDynamicGiveLike, { dynamicid: mine.id, userid: people.nurse })
  const hearts = async (by: typeof reader) => (await by(selectUserCircleDynamic, { userid, ...first })).result.list.find(({ id }) => id === mine.id)!.givelikeNum
  expect([await hearts(reader), await hearts(visitor)]).toEqual([1, 0])

  const topic = (await visitor(selectUserCircleTopic, { userid, ...first })).result.list.find(({ circleid }) => circleid === clubs.full)
  expect(topic).toMatchObject({ topicname: '你最喜欢北京周边哪条山路？', circlename: '周末山路', topicCommentCount: topic!.countNum })
  expect(topic).not.toHaveProperty('contenttype')
  expect((await visitor(selectUserCircleVideo, { userid: people.photographer, ...first })).result.list[0]).toMatchObject({ createTime: expect.any(String) as string })
})

test('what the staff post for the platform is among their own posts only, and the profile counts as the lists do', async () => {
  const [staff, reader] = [await phone(people.staff), await phone(people.rider)]
  const userid = people.staff
  const titles = async (by: typeof staff) => (await by(selectUserCircleArticle, { userid, ...first })).result.list.map(({ title }) => title)
  expect([await titles(staff), await titles(reader)]).toEqual([expect.arrayContaining(['骑行安全提醒：雨后的山路']), []])

  for (const [who, id] of [[staff, userid], [await phone(people.photographer), people.photographer]] as const) {
    const { articleCount, videoCount } = (await who(userInfo, { userId: id })).result
    expect([articleCount, videoCount]).toEqual([
      (await who(selectUserCircleArticle, { userid: id, ...first })).result.total, (await who(selectUserCircleVideo, { userid: id, ...first })).result.total])
  }
})

test('only whoever asked a topic deletes it, with its answers and what was said about them', async () => {
  const [author, stranger, visitor] = [await phone(people.rider), await phone(people.nurse), await phone()]
  const { id } = db.select().from(topics).where(eq(topics.userid, people.rider)).get()!
  const { id: answerid } = db.insert(answers).values({ topicid: id, userid: people.nurse, content: '妙峰山' }).returning().get()
  await stranger(insertTopicComment, { answerid, userid: people.nurse, comdetails: '早上去' })
  for (const by of [stranger, visitor]) expect((await by(deleteTopicInfo, { id })).code).toBe(500)
  const left = () => [
    db.select().from(topics).where(eq(topics.id, id)).all(), db.select().from(answers).where(eq(answers.topicid, id)).all(),
    db.select().from(comments).where(and(eq(comments.kind, 'answer'), eq(comments.recordId, answerid))).all(),
  ].map(rows => rows.length > 0)
  expect(left()).toEqual([true, true, true])
  expect((await author(deleteTopicInfo, { id })).code).toBe(200)
  expect(left()).toEqual([false, false, false])
  expect((await author(selectUserCircleTopic, { userid: people.rider, ...first })).result.list.map(topic => topic.id)).not.toContain(id)
})

test('a deleted post is gone from its author’s list and number', async () => {
  const author = await phone(people.owner)
  const { id } = db.select().from(posts).where(and(eq(posts.userid, people.owner), eq(posts.kind, 'article'))).get()!
  const count = async () => (await author(userInfo, { userId: people.owner })).result.articleCount
  const before = await count()
  await author(deleteArticleInfo, { id, contenttype: 1 })
  expect([await count(), (await author(selectUserCircleArticle, { userid: people.owner, ...first })).result.total]).toEqual([before - 1, before - 1])
})

test('who follows whom is told for the one who asks; visitors follow nobody', async () => {
  const [reader, visitor] = [await phone(people.paperless), await phone()]
  const asked = { userid: people.paperless, focusid: people.teacher }
  expect((await reader(selectCircleMutually, asked)).result).toBe(0)
  await reader(insertCircleMutually, asked)
  expect([(await reader(selectCircleMutually, asked)).result, (await visitor(selectCircleMutually, asked)).result]).toEqual([1, 0])
})
