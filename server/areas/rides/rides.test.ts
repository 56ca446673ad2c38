import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  evaluation, eventdetails, fabulousevaluation, findMyreleasenumber, lbEvaluationReplyReplyevaluationreply, report, selectActivities, selectcount,
  selectevaluation, selectevaluationreply, selectMySignupActivities,
} from '../../../src/api/activity'
import { delActivityEvaluation, getActivityEvaluation } from '../../../src/api/comment'
import { selChatUUIdList } from '../../../src/api/message'
import { CommentLike, deleteFabulous } from '../../../src/api/user'
import { db } from '../../database'
import { mobileFor } from '../../people/accounts'
import { people, seed, trips } from '../../seed'
import { comments, users, vehicles } from '../../tables'

beforeAll(seed)

type Ask = Awaited<ReturnType<typeof phone>>

test('what a rider can still join comes first, what is over comes last', async () => {
  const visitor = await phone()
  const { result } = await visitor(selectActivities, { city: '', type: '', pageNo: 0, pageSize: 50 })
  const states = result.list.map(({ staty }) => staty)
  const departures = result.list.filter(({ staty }) => staty === '进行中').map(({ setout_time }) => setout_time)
  expect([...new Set(states)]).toEqual(['进行中', '报名截止', '已结束'])
  expect(states).toEqual(states.toSorted((one, other) => ['进行中', '报名截止', '已结束'].indexOf(one) - ['进行中', '报名截止', '已结束'].indexOf(other)))
  expect(departures).toEqual(departures.toSorted())
  expect(result.list.map(({ id }) => id)).not.toContain(trips.calledOff)

  const found = async (city: string, type: string) => (await visitor(selectActivities, { city, type, pageNo: 0, pageSize: 50 })).result.list.map(({ id }) => id)
  expect([await found('成都市', ''), await found('北京市', ' 坝上 '), await found('', '担礼隧道'), await found('北京市', '川西')])
    .toEqual([['6010'], [trips.open], [trips.full], []])
})

test('a full ride is closed for others, not for its riders', async () => {
  const rider = await phone(people.photographer)
  expect((await rider(eventdetails, { id: trips.taken })).result.staty).toBe('报名截止')
  const own = (await rider(selectMySignupActivities, { userid: people.photographer })).result
  expect(own.find(({ id }) => id === trips.taken)?.staty).toBe('进行中')
})

test('phone numbers of riders are for the organiser, and for each other in their room', async () => {
  const [organiser, rider, stranger] = await Promise.all([people.merchantA, people.rider, people.nurse].map(phone))
  const numbers = async (ask: Awaited<ReturnType<typeof phone>>) =>
    (await ask(findMyreleasenumber, { activityid: trips.full })).result.flatMap(row => [row.lb_mobile, row.lb_emergency_contact, row.lb_emergency_contact_mobile])
  expect((await numbers(organiser!)).every(Boolean)).toBe(true)
  expect((await numbers(rider!)).some(Boolean)).toBe(false)

  const room = { roomId: '603', userIds: [people.courier, people.nurse, people.merchantA].join() }
  expect((await rider!(selChatUUIdList, room)).result.map(({ userState, user }) => [userState, user.lbMobile]))
    .toEqual([[0, '13800000014'], [1, '13800000003']])
  expect((await stranger!(selChatUUIdList, room)).code).toBe(500)
  db.update(vehicles).set({ lbIsShelf: 2 }).run() // whoever offers one can be called by everybody
  const mate = db.select().from(users).where(eq(users.id, people.rider)).get()!
  expect([people.courier, people.phoneless].map(reader => mobileFor(reader, mate))).toEqual(['13800000001', null])
})

test('an anonymous review names its author nowhere', async () => {
  const visitor = await phone()
  const reviews = (await visitor(selectevaluationreply, { evaluationId: trips.over })).result
  const anonymous = reviews.find(review => review.lb_evaluate_type === 2)!
  expect(anonymous.pnglunjihe.map(reply => [reply.user_id, reply.bei_user_id])).toEqual([[people.owner, '0'], ['0', people.owner]])
  expect(JSON.stringify(anonymous)).not.toMatch(new RegExp(`苏晴|晴天骑士|avatar-11|"${people.nurse}"`))
  expect(reviews.find(({ id }) => id === '6101')).toMatchObject({ lb_user_id: people.rider, likecount: 4, count1: 0, pnglunjihe: [{}, {}, {}] })
})

test('reviews are written, liked, answered and reported by anybody, and go with all that is below them', async () => {
  const [rider, nurse] = await Promise.all([people.rider, people.nurse].map(phone)) as [Ask, Ask]
  const about = { lbCyclingActivitiesId: trips.full, lbEvaluationContentType: 1, lbEvaluationContentImag: ['/pictures/scene-1.webp', 'https://elsewhere/a.webp'], lbActivityExperience: '', lbInteraction: '', lbFraction: '' }
  const write = async (ask: Ask, lbUserId: string, more: object) => (await ask(evaluation, { ...about, lbUserId, lbEvaluationContent: '好玩', lbEvaluateType: 2, ...more })).message
  expect([await write(nurse, people.nurse, { lbEvaluationContent: ' ' }), await write(nurse, people.nurse, { lbEvaluationContent: '赌博' }), await write(nurse, people.rider, {})])
    .toEqual(['请填写评价内容', '内容包含敏感词“赌博”，请修改后再发布', '该用户不存在'])
  await write(nurse, people.nurse, {})
  await write(rider, people.rider, { lbActivityExperience: 2, lbInteraction: 3, lbEvaluateType: 1 })
  const list = async (type?: number) => (await rider(selectevaluationreply, { evaluationId: trips.full, userid: people.rider, type })).result
  expect([(await list()).length, (await list(1)).map(row => row.lb_evaluation_content_imag), (await list(2)).map(row => row.lb_user_id)])
    .toEqual([2, ['/pictures/scene-1.webp'], [people.rider]])
  expect([(await rider(selectcount, { evaluationId: trips.full })).result, (await rider(selectevaluation, { cyclingactivities: trips.full })).result]).toEqual([
    { whole: 2, praise: 1, negative: 1 }, { lb_activity_experience: 2, lb_interaction: 3, lb_fraction: null },
  ])
  expect((await rider(selectevaluation, { cyclingactivities: trips.open })).result).toBeNull()

  const { id } = (await list(1))[0]!
  const answer = async (ask: Ask, userId: string, commentbackid: string, commentbackstatus: number) =>
    (await ask(lbEvaluationReplyReplyevaluationreply, { commentbackid, commentbackstatus, comdetails: '是吗', userId })).code
  const replies = async () => (await list(1))[0]!.pnglunjihe
  for (const [ask, userId] of [[rider, people.rider], [nurse, people.nurse], [rider, people.rider], [nurse, people.nurse]] as const) {
    const last = (await replies()).at(-1)
    expect(await answer(ask, userId, last?.id ?? id, last ? 1 : 0)).toBe(200)
  }
  expect((await replies()).map(reply => [reply.user_id, reply.bei_user_id])).toEqual([[people.rider, '0'], ['0', people.rider], [people.rider, '0'], ['0', people.rider]])

  const likeIt = async () => [(await rider(fabulousevaluation, { userid: people.rider, evaluationid: id })).result, (await list(1))[0]!.likecount]
  expect([await likeIt(), await likeIt(), await likeIt()]).toEqual([['点赞成功', 1], ['已取消点赞', 0], ['点赞成功', 1]])
  const received = (await nurse(CommentLike, { userid: people.nurse, pageNo: 0, pageSize: 10 })).result
  expect(received).toMatchObject([{ lb_wechat_nickname: '远方有风', lb_evaluation_content: '好玩' }])
  expect([(await rider(deleteFabulous, received[0])).code, (await nurse(deleteFabulous, received[0])).code, (await list(1))[0]!.likecount]).toEqual([500, 200, 0])
  const tell = async (evaluationType: number, evaluationId: string, reportContent: string) =>
    (await rider(report, { evaluationType, evaluationId, reportContent, userId: people.rider })).code
  expect([await tell(0, id, '抄袭'), await tell(1, (await replies())[0]!.id, '抄袭'), await tell(0, id, '不喜欢')]).toEqual([200, 200, 500])

  expect((await nurse(getActivityEvaluation, { userid: people.nurse, pageNo: 0, pageSize: 10 })).result[0]).toMatchObject({ id, lb_evaluation_content: '好玩' })
  expect([(await rider(delActivityEvaluation, { id })).code, (await nurse(delActivityEvaluation, { id })).code, (await list()).length]).toEqual([500, 200, 1])
  expect(db.select().from(comments).where(eq(comments.recordId, id)).all()).toEqual([])
})
