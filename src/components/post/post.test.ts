import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { people } from '../../../server/seed'
import { clubs } from '../../../server/seed/circles'
import { calm, fails, inPage, refusal, sentTo } from '../../../tests/support/app'
import { delVideoGiveLike, insertVideoGiveLike, selectContentTypeList, type MixedPost } from '../../api/circle'
import { openPage } from '../../platform/pages'
import { article, dynamic, video, type ListedPost } from '../../shared/posts/postKinds'
import LikeButton from './LikeButton.vue'
import PostRow from './PostRow.vue'

function draw<Props extends object>(component: Parameters<typeof h>[0], props: Props) {
  const place = document.createElement('div')
  createApp({ render: () => h(component, props) }).mount(place)
  return place
}

const post: ListedPost = {
  id: '1', userid: '2', circleid: '3', create_time: '2027-01-01 08:00:00', likenum: 0, givelikeNum: 0, countNum: 4, viewsnum: 5,
  lb_wechat_nickname: null, lb_alipay_nickname: 'null', lb_nickname: '老陈', lb_wechat_url: null, lb_alipay_url: null, lb_head_url: null,
}
const many = (count: number) => Array.from({ length: count }, (_, n) => `/${n}.webp`).join()

test.each<[string, Partial<ListedPost>, object, unknown]>([
  ['a dynamic of a mixed list', { contenttype: 2, content: '云海', othertext: many(5) }, {}, ['云海', ['one-of-3', 'one-of-3', 'one-of-3', 'one-of-2', 'one-of-2'], null]],
  ['an article of a list of articles', { title: '路书', imagesarr: many(12) }, { kind: article }, ['路书', Array(9).fill('one-of-3'), null]],
  ['a dynamic without pictures', { dynamiccontent: '早', picture: 'null' }, { kind: dynamic }, ['早', [], null]],
  ['a video, whose cover is no grid', { contenttype: 4, content: '弯道', othertext: '/a,b.webp' }, {}, ['弯道', [], expect.stringContaining('/a,b.webp')]],
])('%s shows its text and pictures', (_, keys, props, shown) => {
  const row = draw(PostRow, { post: { ...post, ...keys }, ...props })
  const tiles = [...row.querySelectorAll('.post-pictures button')].map(tile => tile.className)
  expect([row.querySelector('p')!.textContent, tiles, row.querySelector('.post-cover img')?.getAttribute('src') ?? null]).toEqual(shown)
  expect(row.querySelector('header')!.textContent.trim()).toBe('老陈2027-01-01 08:00:00')
})

test('a text of more than 38 signs is folded, and leads on or unfolds as its list wants', async () => {
  const long = { ...post, contenttype: 2, content: '弯'.repeat(39) }
  expect(draw(PostRow, { post: { ...post, content: '弯'.repeat(38) } }).textContent).not.toContain('显示全部')
  expect(draw(PostRow, { post: long, text: 'whole' }).querySelector('.cut')).toBeNull()

  await inPage(() => {})
  draw(PostRow, { post: long }).querySelector<HTMLElement>('.post-fold')!.click()
  expect(openPage.asked).toEqual([['pageB/DynamicDetail/DynamicDetail', { id: '1' }]])

  const row = draw(PostRow, { post: long, text: 'unfolds' })
  row.querySelector<HTMLElement>('.post-fold')!.click()
  await nextTick()
  expect([row.querySelector('.cut'), row.querySelector('.post-fold')!.textContent, openPage.asked.length]).toEqual([null, '收起', 1])
})

test.each([['你在哪里？', undefined], ['你在哪里', undefined], ['北京市', '北京市']])('a post from "%s" tells this place: %s', (location, shown) => {
  expect(draw(PostRow, { post: { ...post, location }, place: true }).querySelector('.post-place')?.textContent.trim()).toBe(shown)
})

test('what the platform posts says so, and its author has no home page', async () => {
  await inPage(() => {})
  const row = draw(PostRow, { post: { ...post, robotstate: 2 } })
  expect(row.querySelector('header')!.textContent).toContain('平台')
  row.querySelector<HTMLElement>('.post-author')!.click()
  draw(PostRow, { post }).querySelector<HTMLElement>('.post-author')!.click()
  expect(openPage.asked).toEqual([['pageD/personalHome/personalHome', { id: '2' }]])
})

const readVideo = async () => (await selectContentTypeList({ circleid: clubs.full, userid: '', page: 0, size: 9, sortstate: 1 })).result.list.find(({ contenttype }) => contenttype === 3)!

test('a heart changes wherever the post is shown, not within three seconds after another, and back when it is refused', async () => {
  await inPage(() => {}, { as: people.rider })
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const heart = (record: MixedPost) => draw(LikeButton, { kind: video, record }).querySelector('button')!
  const record = await readVideo()
  const [one, other] = [heart(record), heart({ ...record })]
  const shown = (button = other) => [button.getAttribute('aria-pressed'), Number(button.textContent)]
  const tap = async () => { one.click(); await calm() }

  await tap()
  await tap()
  expect([shown(), sentTo(insertVideoGiveLike).length]).toEqual([['true', record.likenum + 1], 1])
  expect(await readVideo()).toMatchObject({ givelikeNum: 1, likenum: record.likenum + 1 })
  // An older record that is drawn again tells nothing new; one that has just been read does.
  expect(shown(heart(record))).toEqual(['true', record.likenum + 1])
  heart({ ...record, givelikeNum: 1, likenum: 99 })
  await nextTick()
  expect(shown()).toEqual(['true', 99])

  vi.advanceTimersByTime(3000)
  fails(delVideoGiveLike, refusal('系统繁忙'))
  await tap()
  expect([shown(), sentTo(delVideoGiveLike).length]).toEqual([['true', 99], 1])
  vi.advanceTimersByTime(3000)
  fails(delVideoGiveLike)
  await tap()
  expect(shown()).toEqual(['false', 98])
})

test('a heart that has been tapped rests until its record has been read again', async () => {
  await inPage(() => {}, { as: people.rider })
  let hasRead = () => {}
  const reread = () => new Promise<void>(resolve => { hasRead = resolve })
  const button = draw(LikeButton, { kind: video, record: await readVideo(), reread, free: true }).querySelector('button')!
  const tap = async () => { button.click(); await calm() }
  const sent = () => [insertVideoGiveLike, delVideoGiveLike].map(endpoint => sentTo(endpoint).length)
  await tap()
  await tap()
  expect(sent()).toEqual([1, 0])
  hasRead()
  await calm()
  await tap()
  expect(sent()).toEqual([1, 1])
  hasRead()
})

test('a visitor\'s heart leads to the sign-in page and stays as it is', async () => {
  await inPage(() => {})
  const button = draw(LikeButton, { kind: video, record: post }).querySelector('button')!
  button.click()
  await calm()
  expect([button.getAttribute('aria-pressed'), openPage.asked]).toEqual(['false', [['pages/login/APPlogin']]])
})
