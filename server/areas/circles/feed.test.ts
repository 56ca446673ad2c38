import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  insertBatchArticle, insertBatchVideo, insertCircleMutuallyArr, selectCircleArticle, selectCircleDynamic, selectCircleVideo, selectFocusCircleDynamic,
  selectMutuallyList, selectUserMutually,
} from '../../../src/api/circle'
import { insertBatchDynamic, selectNoCircle } from '../../../src/api/publish'
import { writePost } from '../../circles/posting'
import { circleBy } from '../../circles'
import { people, seed } from '../../seed'
import { clubs } from '../../seed/circles'

beforeAll(seed)

type Phone = Awaited<ReturnType<typeof phone>>
const feed = { page: 0, size: 10, location: '' }
const post = (userid: string, content: string, location: string, ...circles: string[]) =>
  writePost({ kind: 'dynamic', userid, content, pictures: [], location }, ...circles.map(circleBy))

test('each kind has its list, the newest first, to be read by everybody and page by page', async () => {
  const visitor = await phone()
  const [articles, dynamics, videos] = await Promise.all([selectCircleArticle, selectCircleDynamic, selectCircleVideo].map(list => visitor(list as typeof selectCircleVideo, feed)))
  expect(articles!.result.list[0]).toMatchObject({ title: expect.stringMatching(/./) as string, imagesarr: expect.stringMatching(/^\/pictures/) as string })
  expect(videos!.result.list[0]).toMatchObject({ videolink: expect.stringMatching(/webm$/) as string, surfaceplot: expect.stringMatching(/^\/pictures/) as string })
  const times = dynamics!.result.list.map(({ create_time }) => create_time)
  expect(times).toEqual([...times].sort().reverse())
  const next = (await visitor(selectCircleDynamic, { ...feed, page: 1 })).result.list
  expect(next[0]!.create_time <= times.at(-1)!).toBe(true)
  expect((await visitor(selectCircleDynamic, { ...feed, page: 99 })).result.list).toEqual([])
})

test('a city has its own posts and those that name no city', async () => {
  const reader = await phone(people.rider)
  post(people.nurse, '西湖边', '浙江省杭州市西湖区', clubs.full)
  post(people.nurse, '某个垭口', '你在哪里？', clubs.full)
  post(people.nurse, '二环', '北京市', clubs.full)
  post(people.nurse, '采石矶', '安徽省马鞍山市雨山区', clubs.full)
  const shown = async (location: string) => (await reader(selectCircleDynamic, { ...feed, location })).result.list.slice(0, 3).map(row => row.dynamiccontent)
  expect(await shown('')).toEqual(['采石矶', '二环', '某个垭口'])
  expect((await shown('杭州')).slice(0, 2)).toEqual(['某个垭口', '西湖边'])
  expect((await shown('北京')).slice(0, 2)).toEqual(['二环', '某个垭口'])
  expect([(await shown('马鞍山'))[0], (await shown('鞍山'))[0]]).toEqual(['采石矶', '某个垭口'])
})

test('riders are recommended until they are followed; then their dynamics come, without what they post for the platform', async () => {
  const newcomer = await phone(people.paperless)
  const userid = people.paperless
  const recommended = async (page = 0) => (await newcomer(selectMutuallyList, { userid, page, size: 4 })).result.map(({ id }) => id)
  const first = await recommended()
  expect([...first, ...await recommended(1)]).toHaveLength(8)
  expect((await newcomer(insertCircleMutuallyArr, { userid, focusid: [...first, people.staff] })).code).toBe(200)
  expect((await newcomer(selectUserMutually, { userid, page: 0, size: 10 })).result.total).toBe(5)
  expect((await recommended()).filter(id => first.includes(id))).toEqual([])

  post(first[0]!, '跟着我', '', clubs.full)
  writePost({ kind: 'dynamic', userid: people.staff, robotid: '2', content: '平台通知', pictures: [], location: '' }, circleBy(clubs.full))
  const { list } = (await newcomer(selectFocusCircleDynamic, { userid, page: 0, size: 10 })).result
  expect(list[0]!.dynamiccontent).toBe('跟着我')
  expect(list.filter(row => !first.includes(row.userid))).toEqual([])
  // One who is gone: nobody is followed by halves.
  expect((await newcomer(insertCircleMutuallyArr, { userid, focusid: [people.owner, '404'] })).message).toBe('该用户已注销')
  expect((await newcomer(selectUserMutually, { userid, page: 0, size: 10 })).result.total).toBe(5)
})

const batch = { userid: people.staff, batchIdArr: [clubs.full, clubs.region, clubs.model], location: '北京市', robotstate: 2, randomstate: 1, robotid: 1 }
const send = {
  dynamic: (by: Phone, more = {}) => by(insertBatchDynamic, { ...batch, dynamiccontent: '齐发', picture: '', ifactivity: 2, ...more }),
  article: (by: Phone, more = {}) => by(insertBatchArticle, { ...batch, title: '齐发', content: ['一', '二'], paragraph: [0, 1], imagesarr: [], boutique: 2, placedtop: 2, ...more }),
  video: (by: Phone, more = {}) => by(insertBatchVideo, { ...batch, content: '齐发', videolink: '/uploads/a.mp4', surfaceplot: '/uploads/a.jpeg', ...more }),
}

test('the staff post into several circles at once, and readers see in whose name', async () => {
  const [staff, reader] = [await phone(people.staff), await phone(people.rider)]
  const identities = (await staff(selectNoCircle)).result
  expect(identities.map(({ id }) => id)).not.toContain('1')
  const chosen = identities[1]!
  for (const kind of ['dynamic', 'article', 'video'] as const) expect((await send[kind](staff, { randomstate: '', robotid: chosen.id })).code).toBe(200)
  for (const list of [selectCircleDynamic, selectCircleArticle, selectCircleVideo]) {
    const [first, second] = (await reader(list as typeof selectCircleVideo, feed)).result.list
    expect(first).toMatchObject({ content: '齐发', robotstate: 2, lb_nickname: chosen.robot_name, lb_wechat_nickname: chosen.robot_name })
    expect(second!.content).not.toBe('齐发')
  }
})

test('the staff may name what is forbidden, but not without end', async () => {
  const staff = await phone(people.staff)
  expect((await send.article(staff, { content: ['请勿参与赌博', '二'] })).code).toBe(200)
  expect((await send.article(staff, { content: ['长'.repeat(20_000), '二'] })).message).toBe('内容不能超过20000字')
})

test.each([
  ['无权查看或操作', people.rider, { userid: people.rider }],
  ['请选择圈子', people.staff, { batchIdArr: '' }],
  ['请选择身份', people.staff, { randomstate: '', robotid: 99 }],
  ['该圈子不存在', people.staff, { batchIdArr: [clubs.full, '404'] }],
])('a batch is refused with “%s”', async (message, who, more) => {
  const by = await phone(who)
  for (const kind of ['dynamic', 'article', 'video'] as const) expect((await send[kind](by, more)).message).toBe(message)
  if (who !== people.staff) expect((await by(selectNoCircle)).code).toBe(500)
})
