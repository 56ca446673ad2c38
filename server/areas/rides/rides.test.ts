import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { eventdetails, findMyreleasenumber, selectActivities, selectevaluationreply, selectMySignupActivities } from '../../../src/api/activity'
import { selChatUUIdList } from '../../../src/api/message'
import { people, seed, trips } from '../../seed'

beforeAll(seed)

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
})

test('an anonymous review names its author nowhere', async () => {
  const visitor = await phone()
  const reviews = (await visitor(selectevaluationreply, { evaluationId: trips.over })).result
  const anonymous = reviews.find(review => review.lb_evaluate_type === 2)!
  expect(anonymous.pnglunjihe.map(reply => [reply.user_id, reply.bei_user_id])).toEqual([[people.owner, '0'], ['0', people.owner]])
  expect(JSON.stringify(anonymous)).not.toMatch(new RegExp(`苏晴|晴天骑士|avatar-11|"${people.nurse}"`))
  expect(reviews.find(({ id }) => id === '6101')).toMatchObject({ lb_user_id: people.rider, likecount: 4, count1: 0, pnglunjihe: [{}, {}, {}] })
})
