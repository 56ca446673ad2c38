import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import {
  deleteAreaArticleInfo, insertAreaArticle, insertAreaArticleComment, insertAreaArticleGiveLike, insertAreaDynamic, insertAreaVideo,
  selectByIdAreaArticle, selectDetailsInfoList, selectUserAreaArticle,
} from '../../../src/api/partner'
import { partnersPhone, phone } from '../../../tests/support/phone'
import { db } from '../../database'
import { partnerId, people, seed } from '../../seed'
import { areaPosts, articleBlocks, comments, likes, partners } from '../../tables'

seed()

const location = '杭州市'
const dynamic = { dynamiccontent: '茶园的早晨', picture: ['/pictures/scene-1.webp', '/pictures/scene-2.webp'], location, detailslibrary: 2 }
const article = { title: '雨天怎么骑', content: ['先降速', '/pictures/scene-3.webp'], paragraph: [0, 1], imagesarr: ['/pictures/scene-3.webp'], location, detailslibrary: 1 }
const video = { content: '下山', videolink: '/pictures/clip-1.webm', surfaceplot: '/pictures/clip-1.webp', location, detailslibrary: 2 }
const paging = { page: 0, size: 10 }

test('what a partner publishes stands in the own list and, where wanted, in the library of all partners', async () => {
  const other = db.select().from(partners).all().find(({ id }) => id !== partnerId)!
  const [author, reader] = [await partnersPhone(people.partner, partnerId), await partnersPhone(other.lbUserId, other.id)]
  const before = (await reader(selectDetailsInfoList, paging)).result.total
  for (const publish of [author(insertAreaDynamic, dynamic), author(insertAreaArticle, article), author(insertAreaVideo, video)]) expect(await publish).toMatchObject({ code: 200 })

  const own = (await author(selectUserAreaArticle, paging)).result.list.slice(0, 3)
  expect(own).toMatchObject([
    { contenttype: 3, content: '下山', othertext: '/pictures/clip-1.webp', standby: '/pictures/clip-1.webm', detailsList: null },
    { contenttype: 1, content: '雨天怎么骑', othertext: '/pictures/scene-3.webp', detailsList: [{ content: '先降速', paragraph: 0 }, { content: '/pictures/scene-3.webp', paragraph: 1 }] },
    { contenttype: 2, content: '茶园的早晨', othertext: '/pictures/scene-1.webp,/pictures/scene-2.webp', standby: null, location, likenum: 0, countNum: 0, viewsnum: 0 },
  ])
  const shared = (await reader(selectDetailsInfoList, paging)).result
  expect([shared.total - before, shared.list.slice(0, 2).map(({ id }) => id)]).toEqual([2, [own[0]!.id, own[2]!.id]])
  expect(shared.list[0]).toMatchObject({ lb_wechat_nickname: '西湖边的沈师傅' })
  const mine = (await reader(selectUserAreaArticle, paging)).result.list
  expect(new Set(mine.map(({ userid }) => userid))).toEqual(new Set([other.lbUserId]))
})

test('only a session of a partner account publishes, deletes and reads the lists; it publishes for the app’s user', async () => {
  const count = () => db.select().from(areaPosts).all().length
  const before = count()
  for (const by of [await phone(people.partner), await phone(people.rider), await phone()]) {
    const replies = [
      by(insertAreaDynamic, dynamic), by(insertAreaArticle, article), by(insertAreaVideo, video), by(selectDetailsInfoList, paging),
      by(selectUserAreaArticle, paging), by(deleteAreaArticleInfo, { id: '7901', contenttype: 1 }),
    ]
    for (const { code, result } of await Promise.all(replies)) expect([code === 200, result]).toEqual([false, null])
  }
  expect(count()).toBe(before)

  const helper = await partnersPhone(people.clerk, partnerId)
  expect((await helper(insertAreaDynamic, { ...dynamic, userid: people.partner })).message).toBe('该用户不存在')
  await helper(insertAreaDynamic, { ...dynamic, userid: people.clerk })
  expect((await helper(selectUserAreaArticle, paging)).result.list).toMatchObject([{ userid: people.clerk, content: '茶园的早晨' }])
  expect(await helper(deleteAreaArticleInfo, { id: '7901', contenttype: 1 })).toMatchObject({ code: 500, message: '无权查看或操作' })
})

test('what is incomplete or forbidden is not published', async () => {
  const author = await partnersPhone(people.partner, partnerId)
  const replies = [
    author(insertAreaDynamic, { ...dynamic, dynamiccontent: ' ', picture: [] }),
    author(insertAreaArticle, { ...article, content: ['赌博', '二'] }),
    author(insertAreaVideo, { ...video, surfaceplot: '' }),
  ]
  expect((await Promise.all(replies)).map(({ message }) => message)).toEqual(['请写点什么，或者添加图片', '内容包含敏感词“赌博”，请修改后再发布', '请完善信息'])
})

test('a deleted article takes its blocks, comments and hearts along', async () => {
  const [author, reader] = [await partnersPhone(people.partner, partnerId), await phone(people.nurse)]
  const id = '7902'
  await reader(insertAreaArticleComment, { articleid: id, comdetails: '学到了' })
  await reader(insertAreaArticleGiveLike, { articleid: id })
  expect((await reader(selectByIdAreaArticle, { id })).result.areaArticle).toMatchObject({ givelikeNum: 1 })
  const left = () => [
    db.select().from(articleBlocks).where(eq(articleBlocks.articleid, id)).all(), db.select().from(comments).where(eq(comments.recordId, id)).all(),
    db.select().from(likes).where(eq(likes.recordId, id)).all(),
  ].map(rows => rows.length > 0)
  expect(left()).toEqual([true, true, true])
  expect((await author(deleteAreaArticleInfo, { id, contenttype: 2 })).message).toBe('该内容已被删除')
  expect(await author(deleteAreaArticleInfo, { id, contenttype: 1 })).toMatchObject({ code: 200 })
  expect([left(), (await reader(selectByIdAreaArticle, { id })).message]).toEqual([[false, false, false], '该内容已被删除'])
})
