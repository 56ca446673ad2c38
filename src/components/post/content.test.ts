import { expect, test, vi } from 'vitest'
import { db } from '../../../server/database'
import { clubs, people } from '../../../server/seed'
import { answers, comments, posts } from '../../../server/tables'
import { calm, fails, front, inPage, open, refusal, screen, sentTo, tap, type } from '../../../tests/support/app'
import {
  insertAnswerCommentGiveLike, insertArticleComment, insertArticleCommentGiveLike, insertArticleEvaReport, insertArticleReply, insertCircleArticle,
  insertCircleMutually, insertCircleTopic, insertCircleVideo, insertDynamicComment, insertDynamicCommentGiveLike, insertDynamicEvaReport,
  insertDynamicReply, insertTopicComment, insertTopicReply, insertVideoComment, insertVideoCommentGiveLike, insertVideoEvaReport, insertVideoReply,
  selectArticleCommentList, selectByIdDynamic, selectDynamicCommentList, selectTopicCommentList, selectUserApplyList, selectVideoCommentList,
} from '../../api/circle'
import type { Endpoint } from '../../api/endpoint'
import {
  insertAreaArticleComment, insertAreaArticleReply, insertAreaDynamicComment, insertAreaDynamicReply, insertAreaVideoComment, insertAreaVideoReply,
  selectAreaArticleCommentList, selectAreaDynamicCommentList, selectAreaVideoCommentList,
} from '../../api/partner'
import { addDynamic, updateArticleForwardNum, updateDynamicForwardNum, updateTopicForwardNum, updateVideoForwardNum } from '../../api/publish'
import type { PagePath } from '../../pageTable'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { share } from '../../platform/share'
import { store } from '../../platform/storage'
import { isPicture } from '../../shared/posts/articleBlocks'
import { areaArticleContent } from '../../shared/posts/areaKinds'
import { answerContent, articleContent, dynamicContent, topicSharing, videoContent } from '../../shared/posts/contentKinds'
import { topicPicture } from '../../shared/posts/shareSettings'
import { menuShare } from '../../shared/posts/sharing'

type Asked = Pick<Endpoint<never, unknown>, 'path'>

interface Kind {
  page: PagePath
  id: () => string
  listed: [Asked, object]
  comment: [Asked, key: string]
  reply: Asked
  like?: [Asked, key: string]
  report?: Asked
  forward: [Asked, object, ...toast: unknown[]]
  count?: Asked
  /** The pages of the mini-program that a card opens, at once and when it could not be sent */
  cards: [string, string]
  /** After it has been posted */
  text?: ''
}

const reader = people.unsigned
/** Nobody may post as often as all these tests do. */
const sharer = people.nurse
const by = (kind: string) => () => db.select().from(posts).all().find(post => post.kind === kind && post.userid !== reader && !post.robotid)!.id
const success = { icon: 'success' }
const kinds: Record<string, Kind> = {
  dynamic: {
    page: 'pageB/DynamicDetail/DynamicDetail', id: by('dynamic'), listed: [selectDynamicCommentList, { page: '0', size: '30' }],
    comment: [insertDynamicComment, 'dynamicid'], reply: insertDynamicReply, like: [insertDynamicCommentGiveLike, 'dynamiccomid'], report: insertDynamicEvaReport,
    forward: [addDynamic, { ifactivity: '2' }, '发表成功', success], count: updateDynamicForwardNum,
    cards: ['pageB/DynamicDetail/DynamicDetail?id=ID&userId=ME', 'pageB/DynamicDetail/DynamicDetail?id=ID&userId=ME'],
  },
  video: {
    page: 'pageB/videoDetail/videoDetail', id: by('video'), listed: [selectVideoCommentList, { page: '0', size: '30' }],
    comment: [insertVideoComment, 'videoid'], reply: insertVideoReply, like: [insertVideoCommentGiveLike, 'videocomid'], report: insertVideoEvaReport,
    forward: [insertCircleVideo, {}, '转发成功'], count: updateVideoForwardNum,
    cards: ['pageB/videoDetail/videoDetail?id=ID&userId=ME', 'pageD/videoDetail/videoDetail?id=ID&userId=ME'],
  },
  article: {
    page: 'pageD/articleDetail/articleDetail', id: by('article'), listed: [selectArticleCommentList, { page: '1', size: '10' }],
    comment: [insertArticleComment, 'articleid'], reply: insertArticleReply, like: [insertArticleCommentGiveLike, 'articlecomid'], report: insertArticleEvaReport,
    forward: [insertCircleArticle, { boutique: '2', placedtop: '2' }, '转发成功'], count: updateArticleForwardNum, text: '',
    cards: ['pageB/articleDetail/articleDetail?id=ID&userId=ME', 'pageD/articleDetail/articleDetail?id=ID&userId=ME'],
  },
  answer: {
    page: 'pageB/answerDetail/answerDetail', id: () => db.select().from(answers).all().find(({ userid }) => userid !== reader)!.id,
    listed: [selectTopicCommentList, { page: '1', size: '10' }],
    comment: [insertTopicComment, 'answerid'], reply: insertTopicReply, like: [insertAnswerCommentGiveLike, 'answercomid'],
    forward: [insertCircleTopic, { topicname: '原来的问题' }, '转发成功', success],
    cards: ['pageB/answerDetail/answerDetail?id=ID', 'pageB/answerDetail/answerDetail?id=ID'],
  },
  areaArticle: {
    page: 'pageA/platformArticleDetail/platformArticleDetail', id: () => '7901', listed: [selectAreaArticleCommentList, { page: '0', size: '30' }],
    comment: [insertAreaArticleComment, 'articleid'], reply: insertAreaArticleReply,
    forward: [addDynamic, { dynamiccontent: '杭州摩托车通行指南：哪些路能走', picture: '/pictures/scene-5.webp,/pictures/moto-retro-white-1.webp' }, '发表成功', success],
    cards: ['pageB/articleDetail/articleDetail?id=ID', 'pageD/articleDetail/articleDetail?id=ID'],
  },
  areaDynamic: {
    page: 'pageD/partnerIndex/dynamicDetail', id: () => '7904', listed: [selectAreaDynamicCommentList, { page: '0', size: '30' }],
    comment: [insertAreaDynamicComment, 'dynamicid'], reply: insertAreaDynamicReply,
    forward: [addDynamic, { dynamiccontent: '下雨天的龙井路不适合压弯，适合喝茶。', picture: '/pictures/scene-3.webp', ifactivity: '2' }, '发表成功', success],
    cards: ['pageB/DynamicDetail/DynamicDetail?id=ID', 'pageB/DynamicDetail/DynamicDetail?id=ID'],
  },
  areaVideo: {
    page: 'pageD/partnerIndex/videoDetail', id: () => '7905', listed: [selectAreaVideoCommentList, { page: '0', size: '30' }],
    comment: [insertAreaVideoComment, 'videoid'], reply: insertAreaVideoReply,
    forward: [insertCircleVideo, { videolink: '/pictures/clip-3.webm', surfaceplot: '/pictures/clip-3.webp' }, '转发成功'],
    cards: ['pageB/videoDetail/videoDetail?id=ID', 'pageD/videoDetail/videoDetail?id=ID'],
  },
}

const look = ({ page, id }: Pick<Kind, 'page' | 'id'>, as: string | undefined = reader) => open(page, { id: id(), name: '原来的问题' }, { as })
const within = (text: string) => screen().getByText(text).parentElement!
const button = (place: HTMLElement, text: string) => [...place.querySelectorAll('button')].find(({ textContent }) => textContent === text)!
const field = () => screen().getByPlaceholderText<HTMLTextAreaElement>('聊点什么吧')

test.each(Object.entries(kinds))('%s: what is written, answered, liked and reported goes where it belongs', async (name, kind) => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const { comment: [comment, key], reply, like, report } = kind
  const about = { kind: name, recordId: kind.id() }
  db.insert(comments).values([
    { ...about, id: 'c', userid: people.rider, beuserid: people.owner, comdetails: '最新的', createTime: '2099-01-01 00:00:00' },
    { ...about, id: 'r1', commentbackid: 'c', userid: people.owner, beuserid: people.rider, comdetails: '第一层', createTime: '2099-01-02 00:00:00' },
    { ...about, id: 'r2', commentbackid: 'r1', userid: people.rider, beuserid: people.owner, comdetails: '第二层', createTime: '2099-01-03 00:00:00' },
  ]).run()
  await look(kind)
  expect(sentTo(kind.listed[0])).toMatchObject([kind.listed[1]])
  expect(front().querySelector('.replies')!.textContent).toMatch(/^老陈的车库:第一层.*远方有风回复了老陈的车库:第二层/)

  store('userInfo', JSON.stringify({ lbWechatNickname: '从前的名字' }))
  const written = { userid: reader, username: '峰回路转', headportrait: expect.any(String) as string, comdetails: '早' }
  await tap('聊点啥吧...')
  await type('聊点什么吧', '早')
  fails(comment, refusal('系统繁忙'))
  await tap('确定')
  expect([toast.asked.at(-1), field().value]).toEqual([['系统繁忙'], '早'])
  fails(comment)
  for (const open of [undefined, ...['最新的', '第一层', '第二层'].map(text => button(within(text), '回复'))]) {
    if (open) { // at once after a refusal
      vi.advanceTimersByTime(3000)
      await tap(open)
      expect(field().value).toBe(kind.text ?? '早')
      await type('聊点什么吧', '早')
    }
    await tap('确定')
    await tap('确定')
  }
  expect(sentTo(comment).slice(1)).toEqual([{ [key]: about.recordId, ...written }])
  expect(sentTo(reply)).toEqual([
    { commentbackid: 'c', commentbackstatus: '0', ...written },
    { commentbackid: 'r1', commentbackstatus: '1', becommentname: '老陈的车库', ...written },
    { commentbackid: 'r1', commentbackstatus: '1', becommentname: '远方有风', ...written },
  ])

  const heart = within('最新的').querySelector<HTMLElement>('.like-button')
  expect(Boolean(heart)).toBe(Boolean(like))
  if (like) {
    await tap(heart!)
    const own = front().querySelector<HTMLElement>('.content-bar .like-button')!
    const before = own.getAttribute('aria-pressed')
    await tap(own)
    expect(own.getAttribute('aria-pressed')).not.toBe(before) // the post's own heart needn't wait
    vi.advanceTimersByTime(3000) // for the next test, too
    expect(sentTo(like[0])).toEqual([{ [like[1]]: 'c', userid: reader }])
  }
  const reporting = button(within('最新的'), '举报')
  expect(Boolean(reporting)).toBe(Boolean(report))
  if (report) {
    pickColumns.answers([1])
    await tap(reporting)
    expect(sentTo(report)).toEqual([{ userid: reader, evaluationid: 'c', evaluationtype: '1', beenuserid: people.rider, reportid: '2', comdetails: '最新的' }])
  }
})

test.each(Object.entries(kinds))('%s: it goes on into a circle and to WeChat, and only what has arrived counts', async (name, kind) => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const [forward, keys, ...told] = kind.forward
  await look(kind, sharer)
  const counted = () => kind.count ? sentTo(kind.count).length : 0
  await tap('转发')
  pickColumns.answers([0], [0])
  fails(forward, refusal('系统繁忙'))
  await tap('摩友圈')
  expect([toast.asked.at(-1), counted()]).toEqual([['系统繁忙'], 0])
  fails(forward)
  await tap('摩友圈')
  expect(sentTo(forward).at(-1)).toMatchObject({ ...keys, userid: sharer, circleid: expect.stringMatching(/^5/) as string })
  expect([toast.asked.at(-1), counted()]).toEqual([told, kind.count ? 1 : 0])

  const id = kind.id()
  await look(kind, sharer)
  await tap('转发')
  share.answers('failed', 'sent', 'sent')
  await tap('微信好友')
  expect(share.asked.map(([card]) => 'path' in card && card.path)).toEqual(kind.cards.map(path => path.replace('ID', id).replace('ME', sharer)))
  expect(counted()).toBe(kind.count && name !== 'video' ? 1 : 0)
  await tap('朋友圈')
  expect(share.asked.at(-1)).toMatchObject([{ to: 'moments', href: expect.stringContaining('/html/download_page.html') as string }])
})

test('a page begins with what its row shows; without the network that stays, and nothing incomplete goes on', async () => {
  await open('pageD/circle/circle', { id: clubs.full }, { as: reader })
  for (const read of [selectByIdDynamic, selectDynamicCommentList]) fails(read, 'offline')
  await tap('今天的云海，值得五点起床。')
  expect(front().textContent).toMatch(/动态详情远方有风.*今天的云海，值得五点起床。.*加载失败，点击重试/s)
  await tap('转发')
  expect(document.querySelector('.share-sheet')).toBeNull()
  for (const read of [selectByIdDynamic, selectDynamicCommentList]) fails(read)
  await tap('聊点啥吧...')
  expect([screen().queryByText('加载失败，点击重试'), screen().getByPlaceholderText('聊点什么吧')]).toEqual([null, expect.anything()])
  await tap('取消')
  await tap('转发')
  pickColumns.answers([0])
  await tap('摩友圈')
  expect(sentTo(addDynamic)).toMatchObject([{ dynamiccontent: '今天的云海，值得五点起床。', picture: expect.stringContaining('/pictures/scene-1.webp,') as string }])
})

test('what is begun while a comment travels stays', async () => {
  await look(kinds.article!)
  await tap('聊点啥吧...')
  await type('聊点什么吧', '早')
  await Promise.all([tap('确定'), type('聊点什么吧', '路上小心')])
  expect([sentTo(insertArticleComment), field().value]).toMatchObject([[{ comdetails: '早' }], '路上小心'])
})

test('who has joined no circle is told so', async () => {
  await look(kinds.dynamic!)
  fails(selectUserApplyList, { body: { code: 200, result: { list: [] } } })
  await tap('转发')
  await tap('摩友圈')
  expect([toast.asked.at(-1), sentTo(addDynamic)]).toEqual([['请加入一个摩友圈再来发布吧'], []])
})

test('a follow holds when the back end has accepted it; authors don’t follow themselves, and nobody follows the platform', async () => {
  const of = (which: (post: typeof posts.$inferSelect) => boolean) => ({ ...kinds.dynamic!, id: () => db.select().from(posts).all().find(post => post.kind === 'dynamic' && which(post))!.id })
  for (const which of [({ userid }: { userid: string }) => userid === reader, ({ robotid }: { robotid: string | null }) => Boolean(robotid)]) {
    await look(of(which))
    expect(screen().queryByText('关注')).toBeNull()
  }
  await look(of(({ userid }) => userid === people.guide))
  fails(insertCircleMutually, refusal('系统繁忙'))
  await tap('关注')
  expect(screen().queryByText('已关注')).toBeNull()
  fails(insertCircleMutually)
  await tap('关注')
  expect([toast.asked.at(-1), Boolean(screen().queryByText('已关注'))]).toEqual([['关注成功'], true])
})

test('visitors read everything; whatever others would see leads them to the sign-in page', async () => {
  await look(kinds.dynamic!, '')
  expect([sentTo(selectByIdDynamic).length, sentTo(selectUserApplyList), openPage.asked]).toEqual([1, [], []])
  openPage.answers(undefined, undefined)
  for (const text of ['聊点啥吧...', '关注']) await tap(text)
  expect(openPage.asked).toEqual([['pages/login/APPlogin'], ['pages/login/APPlogin']])
})

test.each([
  ['/uploads/a.webp', '/uploads/a.webp', true],
  ['https://example.com/a.webp', '/uploads/a.webp', false],
  ['https://example.com/a.webp', undefined, true],
  ['看这里 https://example.com/a', undefined, false],
  ['https://example.com/a 和 b', undefined, false],
  ['/uploads/a.webp', null, false],
])('the block “%s” of an article with the pictures %s: %s', (content, imagesarr, expected) => {
  expect(isPicture({ content, paragraph: 0 }, { imagesarr })).toBe(expected)
})

test('the mini-program’s own menu shares each kind under its page', async () => {
  await inPage(() => {}, { as: reader })
  const picture = '/uploads/a.webp'
  const shared = { id: '7', picture, content: '答', topicname: '去哪里？' }
  expect([dynamicContent, videoContent, articleContent, answerContent, areaArticleContent].map(({ sharing }) => menuShare('chat', sharing, shared))).toEqual([
    { title: '我分享了一篇动态', path: `/pageB/DynamicDetail/DynamicDetail?id=7&userId=${reader}`, imageUrl: picture },
    { title: '我分享了一个视频', path: `/pageB/videoDetail/videoDetail?id=7&userId=${reader}`, imageUrl: '' },
    { title: '我分享了一篇文章', path: `/pageD/articleDetail/articleDetail?id=7&userId=${reader}`, imageUrl: '' },
    { title: '我分享了一篇话题', path: '/pageB/answerDetail/answerDetail?id=7', imageUrl: '' },
    { title: '我分享了一篇文章', path: '/pageB/DynamicDetail/DynamicDetail?id=7', imageUrl: '' },
  ])
  expect(menuShare('moments', topicSharing, shared)).toEqual(
    { title: '去哪里？', query: `/pageB/topicDetail/topicDetail?id=7&userId=${reader}`, imageUrl: topicPicture })
  await calm()
  expect([updateDynamicForwardNum, updateVideoForwardNum, updateArticleForwardNum, updateTopicForwardNum].map(endpoint => sentTo(endpoint).length)).toEqual([1, 1, 1, 1])
})

test.each(['areaArticle', 'areaDynamic', 'areaVideo'])('%s: where nobody has commented the page invites to what else there is', async kind => {
  db.delete(comments).run()
  await look(kinds[kind]!)
  expect(front().textContent).toContain('了解更多精彩内容')
  expect(front().textContent).not.toContain('点评专区')
})

test('a post that nobody has commented on says so, even if its list is missing', async () => {
  fails(selectDynamicCommentList, { body: { code: 200, result: null } })
  await look(kinds.dynamic!)
  expect(front().textContent).toContain('暂时没有评论哦')
})
