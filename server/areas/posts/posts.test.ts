import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { deleteCircleTopicAnswer } from '../../../src/api/activity'
import {
  insertArticleComment, insertArticleReply, insertCircleTopicAnswer, insertDynamicComment, insertDynamicReply, insertTopicComment,
  insertTopicReply, insertVideoComment, insertVideoReply, selectArticleCommentList, selectByIdDynamic, selectByIdTopic,
  selectByIdTopicAnswer, selectDynamicCommentList, selectTopicCommentList, selectVideoCommentList, type CommentNode,
} from '../../../src/api/circle'
import type { Id } from '../../../src/api/endpoint'
import { selectUserCommentList } from '../../../src/api/message'
import {
  insertAreaArticleComment, insertAreaArticleReply, insertAreaDynamicComment, insertAreaDynamicReply, insertAreaVideoComment, insertAreaVideoReply,
  selectAreaArticleCommentList, selectAreaDynamicCommentList, selectAreaVideoCommentList, selectByIdAreaArticle,
} from '../../../src/api/partner'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { answers, areaPosts, comments, posts, systemMessages, topics, type AreaPostKind, type PostKind } from '../../tables'

seed()
type Phone = Awaited<ReturnType<typeof phone>>
let [author, reader, stranger, visitor] = [] as unknown as [Phone, Phone, Phone, Phone]
beforeAll(async () => {
  [author, reader, stranger, visitor] = [await phone(people.owner), await phone(people.nurse), await phone(people.student), await phone()]
})

const written = { username: 'x', headportrait: 'x' }
const own = (kind: PostKind) => db.insert(posts).values({
  kind, userid: people.owner, circleid: '5001', circletype: 1, content: `${kind}的正文`, othertext: '/pictures/scene-1.webp', location: '',
}).returning().get().id

const ofArea = (kind: AreaPostKind) => db.insert(areaPosts).values({ kind, userid: people.owner, content: `${kind}的正文`, location: '' }).returning().get().id

/** Each kind of content: its record by the owner, and how its thread is read and written. */
const threads: [string, news: number | undefined, () => Id, read: (by: Phone, id: Id) => Promise<CommentNode<string>[]>,
  comment: (by: Phone, id: Id, comdetails: string) => Promise<{ code: number }>, reply: typeof insertArticleReply][] = [
  ['dynamic', 27, () => own('dynamic'), async (by, dynamicid) => (await by(selectDynamicCommentList, { dynamicid, page: 0, size: 30 })).result,
    (by, dynamicid, comdetails) => by(insertDynamicComment, { dynamicid, comdetails, ...written }), insertDynamicReply],
  ['video', 28, () => own('video'), async (by, videoid) => (await by(selectVideoCommentList, { videoid, page: 0, size: 30 })).result,
    (by, videoid, comdetails) => by(insertVideoComment, { videoid, comdetails, ...written }), insertVideoReply],
  ['article', 26, () => own('article'), async (by, articleid) => (await by(selectArticleCommentList, { articleid, page: 1, size: 10 })).result,
    (by, articleid, comdetails) => by(insertArticleComment, { articleid, comdetails, ...written }), insertArticleReply],
  ['answer', 29, () => db.insert(answers).values({ topicid: db.select().from(topics).get()!.id, userid: people.owner, content: 'answer的正文' }).returning().get().id,
    async (by, answerid) => (await by(selectTopicCommentList, { answerid, page: 1, size: 10 })).result,
    (by, answerid, comdetails) => by(insertTopicComment, { answerid, comdetails, ...written }), insertTopicReply],
  ['areaArticle', undefined, () => ofArea('areaArticle'), async (by, articleid) => (await by(selectAreaArticleCommentList, { articleid, page: 0, size: 30 })).result.list,
    (by, articleid, comdetails) => by(insertAreaArticleComment, { articleid, comdetails, ...written }), insertAreaArticleReply],
  ['areaDynamic', undefined, () => ofArea('areaDynamic'), async (by, dynamicid) => (await by(selectAreaDynamicCommentList, { dynamicid, page: 0, size: 30 })).result.list,
    (by, dynamicid, comdetails) => by(insertAreaDynamicComment, { dynamicid, comdetails, ...written }), insertAreaDynamicReply],
  ['areaVideo', undefined, () => ofArea('areaVideo'), async (by, videoid) => (await by(selectAreaVideoCommentList, { videoid, page: 0, size: 30 })).result.list,
    (by, videoid, comdetails) => by(insertAreaVideoComment, { videoid, comdetails, ...written }), insertAreaVideoReply],
]

test.each(threads)('%s: comments and replies stand below each other, tell the author once and can be answered from the message tab', async (kind, news, make, read, comment, reply) => {
  const id = make()
  const entry = (text: string) => db.select().from(comments).where(eq(comments.comdetails, text)).get()!.id
  const before = db.select().from(systemMessages).all().length
  const [first, second, third] = ['一', '二', '三'].map(n => `${kind}${n}`) as [string, string, string]
  expect(await comment(reader, id, first)).toMatchObject({ code: 200 })
  for (const text of ['', ' \n']) expect(await comment(reader, id, text)).toMatchObject({ code: 500, message: '请输入您想说的' })
  expect(await comment(visitor, id, '匿名')).toMatchObject({ code: 500 })

  const [received] = (await author(selectUserCommentList, { userid: people.owner, page: 0, size: 10 })).result.list
  expect(received).toMatchObject({ comdetails: first, contenttext: `${kind}的正文` })
  await author(insertArticleReply, { commentbackid: received!.id, commentbackstatus: 0, comdetails: second, becommentname: '某人', ...written })
  await stranger(reply, { commentbackid: entry(second), commentbackstatus: 1, comdetails: third, becommentname: '不在这里的人', ...written })

  const [node] = await read(visitor, id)
  const plain = (nodes: CommentNode<string>['replyNodes']): unknown => nodes.map(({ replyNodes, ...rest }) => {
    const [reply] = Object.values(rest)
    return [reply!.comdetails, reply!.becommentname, plain(replyNodes)]
  })
  expect(plain(node!.replyNodes)).toEqual([[second, null, [[third, '老陈的车库', []]]]])
  const told = db.select().from(systemMessages).all().slice(before)
  expect(told.map(({ userId, lbMessageMsgtype }) => [userId, lbMessageMsgtype])).toEqual(news ? [[people.owner, news]] : [])
})

test('a reader’s looks of one day count once, those of others by themselves', async () => {
  const id = own('dynamic')
  const seen = []
  for (const by of [reader, reader, stranger, visitor, visitor]) seen.push((await by(selectByIdDynamic, { id })).result.viewsnum)
  expect(seen).toEqual([1, 1, 2, 3, 3])
})

test('an answer is deleted by its author and by the topic’s creator, with what was said about it', async () => {
  const topicid = db.insert(topics).values({ circleid: '5001', userid: people.owner, topicname: '谁能删？' }).returning().get().id
  const listed = async () => (await visitor(selectByIdTopic, { id: topicid })).result.topicAnswerList
  for (const content of [' ', '长'.repeat(501), '赌博']) expect((await reader(insertCircleTopicAnswer, { topicid, content })).code).toBe(500)
  const longest = '🛵'.repeat(500)
  for (const content of ['一', longest]) await reader(insertCircleTopicAnswer, { topicid, userid: people.nurse, content })
  const [second, first] = await listed()
  expect([first!.content, second!.content]).toEqual(['一', longest])
  await stranger(insertTopicComment, { answerid: first!.id, comdetails: '留下', ...written })

  for (const by of [stranger, visitor]) expect((await by(deleteCircleTopicAnswer, { id: first!.id })).code).toBe(500)
  expect((await author(deleteCircleTopicAnswer, { id: first!.id })).code).toBe(200)
  expect((await reader(deleteCircleTopicAnswer, { id: second!.id })).code).toBe(200)
  expect(await listed()).toEqual([])
  expect(db.select().from(comments).where(eq(comments.recordId, first!.id)).all()).toEqual([])
  expect((await visitor(selectByIdTopicAnswer, { id: first!.id })).message).toBe('该回答已被删除')
})

test('an area article has its blocks in reading order and tells which are pictures', async () => {
  const { areaArticle, detailsList } = (await visitor(selectByIdAreaArticle, { id: '7901' })).result
  expect(detailsList.map(({ content }) => content).filter(content => content.startsWith('/')).join()).toBe(areaArticle.imagesarr)
})
