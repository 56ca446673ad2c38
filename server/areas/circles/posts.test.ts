import { and, eq } from 'drizzle-orm'
import { beforeAll, describe, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  delDynamicGiveLike, deleteArticleInfo, insertArticleReport, insertCircleArticle, insertCircleTopic, insertCircleVideo, insertDynamicGiveLike,
  selectBoutiqueArticle, selectCircleMgrList, selectContentTypeList, selectHotCircleTopic, selectPlacedtopArticle, updateArticleBoutique,
  updateArticlePlacedtop,
} from '../../../src/api/circle'

import { addDynamic, selectSensitiveWords } from '../../../src/api/publish'
import { circleBy } from '../../circles'
import { removePost, writePost } from '../../circles/posting'
import { db } from '../../database'
import { clubs, people, seed, type Person } from '../../seed'
import { articleBlocks, likes, posts, reports, systemMessages } from '../../tables'

type Phone = Awaited<ReturnType<typeof phone>>
let rider: Phone

beforeAll(async () => {
  seed()
  rider = await phone(people.rider)
})

const circleid = clubs.full
const page = { page: 0, size: 50 }
const list = async (by = rider, sortstate = 1) => (await by(selectContentTypeList, { circleid, ...page, sortstate })).result.list
const find = (which: Partial<typeof posts.$inferSelect>) =>
  db.select().from(posts).where(and(eq(posts.circleid, circleid), ...Object.entries(which).map(([key, value]) => eq(posts[key as 'id'], value as string)))).all()

describe('who may do what to a post', () => {
  /** The circle is the owner's, the post by the mechanic, who has joined, or by the guide. */
  const may: [Person, pin: boolean, mark: boolean, remove: boolean][] = [
    ['owner', true, true, true],
    ['guide', false, false, true],
    ['rider', false, false, false],
    ['nurse', false, false, false],
    ['staff', false, false, true],
  ]
  test.each(may)('%s', async (who, ...allowed) => {
    const by = await phone(people[who])
    const { id } = find({ kind: 'article', userid: people.guide })[0]!
    const did = [
      (await by(updateArticlePlacedtop, { id, circleid, placedtop: 1 })).code,
      (await by(updateArticleBoutique, { id, boutique: 2 })).code,
      (await by(deleteArticleInfo, { id, contenttype: 1 })).code,
    ]
    expect(did.map(code => code === 200)).toEqual(allowed)
    expect(find({ id })).toHaveLength(allowed[2] ? 0 : 1)
  })

  test('visitors only read', async () => {
    const visitor = await phone()
    const [first] = await list(visitor)
    expect(first?.givelikeNum).toBe(0)
    expect((await visitor(deleteArticleInfo, { id: first!.id, contenttype: first!.contenttype })).code).toBe(500)
  })
})

test('pinned and boutique articles come and go with their marks', async () => {
  const owner = await phone(people.owner)
  const { id } = find({ kind: 'article', userid: people.staff })[0]!
  const shown = async () => [
    (await rider(selectPlacedtopArticle, { circleid })).result.some(article => article.id === id),
    (await rider(selectBoutiqueArticle, { circleid, ...page })).result.list.some(article => article.id === id && article.title !== ''),
  ]
  expect(await shown()).toEqual([false, false])
  await owner(updateArticlePlacedtop, { id, circleid, placedtop: 1 })
  await owner(updateArticleBoutique, { id, boutique: 1 })
  expect(await shown()).toEqual([true, true])
  await owner(updateArticlePlacedtop, { id, circleid, placedtop: 2 })
  expect(await shown()).toEqual([false, true])
})

test('a post that somebody else deletes goes with all about it, and its author hears of it', async () => {
  const { id } = find({ kind: 'article', userid: people.guide })[0]!
  await rider(insertArticleReport, { articleid: id, userid: people.rider, reportid: '1' })
  const about = () => [
    db.select().from(likes).where(eq(likes.recordId, id)).all(), db.select().from(reports).where(eq(reports.recordId, id)).all(),
    db.select().from(articleBlocks).where(eq(articleBlocks.articleid, id)).all(),
  ].map(rows => rows.length > 0)
  expect(about()).toEqual([true, true, true])
  await (await phone(people.owner))(deleteArticleInfo, { id, contenttype: 1 })
  expect(about()).toEqual([false, false, false])
  expect(db.select().from(systemMessages).where(eq(systemMessages.userId, people.guide)).all().map(({ lbMessageMsg }) => lbMessageMsg))
    .toContain('您在“周末山路”圈子发布的文章“从平原到高原：化油器车怎么调”已被圈主删除。')
})

test('the most liked stand first under “热门”', async () => {
  const coldest = (await list(rider, 2)).findLast(post => post.contenttype === 2)!
  for (const who of [people.rider, people.nurse, people.student, people.guide, people.teacher, people.courier, people.mechanic, people.staff, people.chief]) {
    await (await phone(who))(insertDynamicGiveLike, { dynamicid: coldest.id, userid: who })
  }
  const [first] = await list(rider, 2)
  expect(first).toMatchObject({ id: coldest.id, likenum: 9, givelikeNum: 1 })
  await rider(delDynamicGiveLike, { dynamicid: coldest.id, userid: people.rider })
  expect((await list()).find(({ id }) => id === coldest.id)).toMatchObject({ likenum: 8, givelikeNum: 0 })
})

test('what the staff post for the platform says so, in the name of an identity', async () => {
  const row = (await list()).find(post => post.robotstate === 2)
  expect(row).toMatchObject({ lb_wechat_nickname: '客服小摩女', lb_nickname: '客服小摩女' })
  expect((await list()).filter(post => post.robotstate === 1).length).toBeGreaterThan(5)
})

test('the console lists the posts of all circles of a kind, for the staff alone', async () => {
  const asked = { ...page, circletype: 1 }
  expect((await rider(selectCircleMgrList, asked)).code).toBe(500)
  const { list } = (await (await phone(people.staff))(selectCircleMgrList, asked)).result
  expect(new Set(list.map(post => circleBy(post.circleid).circletype))).toEqual(new Set([1]))
  expect(list.map(post => post.create_time)).toEqual(list.map(post => post.create_time).sort().reverse())
})

test('of a post in several circles the feed shows one, and the next when that is deleted', () => {
  const text = '三个圈子'
  const copies = () => db.select().from(posts).where(eq(posts.content, text)).orderBy(posts.id).all()
  writePost({ kind: 'dynamic', userid: people.staff, robotid: '2', content: text, pictures: [], location: '浙江省杭州市西湖区' },
    ...[clubs.full, clubs.region, clubs.model].map(circleBy))
  expect(copies().map(({ id, batchid }) => id === batchid)).toEqual([true, false, false])
  expect(copies()[0]).toMatchObject({ circletype: 1, city: '杭州', othertext: null })
  removePost(copies()[0]!)
  expect(copies().map(({ id, batchid }) => id === batchid)).toEqual([true, false])
})

describe('a new post', () => {
  const own = { circleid, userid: people.rider, location: '北京市' }
  const dynamic = { ...own, dynamiccontent: '山顶见', picture: '/uploads/a.jpeg,/uploads/b.jpeg', ifactivity: 2 }
  const article = { ...own, title: '标题', content: '第一段，,/uploads/a.jpeg,小标题', paragraph: '0,1,2', imagesarr: '/uploads/a.jpeg', boutique: 1, placedtop: 1 }
  const video = { ...own, content: '看', videolink: '/uploads/a.mp4', surfaceplot: '/uploads/a.jpeg' }
  const topic = { circleid, userid: people.rider, topicname: '去哪里？' }
  const send = {
    dynamic: (by: Phone, more = {}) => by(addDynamic, { ...dynamic, ...more }),
    article: (by: Phone, more = {}) => by(insertCircleArticle, { ...article, ...more } as never),
    video: (by: Phone, more = {}) => by(insertCircleVideo, { ...video, ...more }),
    topic: (by: Phone, more = {}) => by(insertCircleTopic, { ...topic, ...more }),
  }

  test('of each kind stands in its circle as it was sent, and is no more than that', async () => {
    for (const kind of ['dynamic', 'article', 'video'] as const) expect(await send[kind](rider), kind).toMatchObject({ code: 200 })
    const [third, second, first] = await list()
    expect(first).toMatchObject({ contenttype: 2, content: '山顶见', othertext: dynamic.picture, userid: people.rider, location: '北京市', countNum: 0 })
    expect(second).toMatchObject({ contenttype: 1, content: '标题', othertext: '/uploads/a.jpeg', boutique: 2, placedtop: 2 })
    expect(third).toMatchObject({ contenttype: 3, othertext: '/uploads/a.jpeg' })
    expect(db.select().from(articleBlocks).where(eq(articleBlocks.articleid, second!.id)).all().map(({ content }) => content))
      .toEqual(['第一段，', '/uploads/a.jpeg', '小标题'])
    await send.topic(rider)
    expect((await rider(selectHotCircleTopic, { circleid })).result[0]).toMatchObject({ topicname: '去哪里？', lb_wechat_nickname: '远方有风' })
  })

  test('may be a very long article, of a thousand pictures', async () => {
    const imagesarr = Array.from({ length: 1000 }, (_, n) => `/uploads/${String(n).padStart(36, '0')}.jpeg`)
    const content = [...imagesarr.slice(1), '终于到了']
    expect((await rider(selectSensitiveWords, { text: content, imgUrl: imagesarr })).code).toBe(200)
    expect(await send.article(rider, { content, paragraph: [...content.keys()], imagesarr })).toMatchObject({ code: 200 })
  })

  const refused: [keyof typeof send, string, object, Person?][] = [
    ['dynamic', '该用户不存在', { userid: people.owner }],
    ['dynamic', '请选择要发布的圈子', { circleid: '' }],
    ['dynamic', '请先加入该圈子，再来发布吧', { circleid: clubs.interest }],
    ['dynamic', '请写点什么，或者添加图片', { dynamiccontent: ' \n', picture: '' }],
    ['dynamic', '最多只能上传9张图片', { picture: Array(10).fill('/uploads/a.jpeg').join() }],
    ['dynamic', '请重新上传图片或视频', { picture: 'https://elsewhere.example/a.jpeg' }],
    ['dynamic', '内容不能超过20000字', { dynamiccontent: '长'.repeat(20_001) }],
    ['article', '文章标题不可为空', { title: ' ' }],
    ['article', '文章标题不能超过30字', { title: '长'.repeat(31) }],
    ['article', '点击"文字图标"编辑文章内容', { content: '', paragraph: '' }],
    ['article', '文章内容有误，请修改后再发布', { content: '一,二,三,四' }],
    ['article', '文章内容有误，请修改后再发布', { content: '一,,三' }],
    ['article', '文章内容有误，请修改后再发布', { imagesarr: Array(4).fill('/uploads/a.jpeg').join() }],
    ['article', '文章不能超过1000段', { content: Array(1001).fill('一').join() }],
    ['article', '内容包含敏感词“赌博”，请修改后再发布', { title: '赌博' }],
    ['video', '请完善信息', { surfaceplot: '' }],
    ['video', '请完善信息', { content: '' }],
    ['video', '请重新上传图片或视频', { videolink: '/uploads/a.jpeg' }],
    ['video', '请重新上传图片或视频', { surfaceplot: '/uploads/a.webm' }],
    ['topic', '请输入您的话题标题', { topicname: '' }],
    ['topic', '话题标题不能超过30字', { topicname: '长'.repeat(31) }],
  ]
  test.each(refused)('%s is refused with “%s”', async (kind, message, more) => {
    const before = db.select().from(posts).all().length
    expect(await send[kind](rider, more)).toMatchObject({ code: 500, message })
    expect(db.select().from(posts).all()).toHaveLength(before)
  })

  test('nobody posts while banned, but everybody may ask any circle something', async () => {
    const [banned, nurse] = [await phone(people.banned), await phone(people.nurse)]
    expect((await send.topic(banned, { userid: people.banned })).message).toMatch('您已被禁言到')
    expect((await send.topic(nurse, { userid: people.nurse })).code).toBe(200)
  })
})
