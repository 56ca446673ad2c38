import { eq } from 'drizzle-orm'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  deleteCircleMember, insertCircleApply, insertFriendsCircle, insertMember, selectCircleById, selectHotCircleList, selectUserApplyList,
  selectUserCircleList, updateFriendsCircle,
} from '../../../src/api/circle'
import type { Id } from '../../../src/api/endpoint'
import { circleName } from '../../../src/shared/circles/circleName'
import { doChores } from '../../chores'
import { db } from '../../database'
import { clubs, people, seed, type Person } from '../../seed'
import { settings } from '../../settings'
import { circles, systemMessages } from '../../tables'

type Phone = Awaited<ReturnType<typeof phone>>
let rider: Phone, nurse: Phone

beforeAll(async () => {
  seed();
  [rider, nurse] = [await phone(people.rider), await phone(people.nurse)]
})
afterEach(() => {
  settings.circleReview = undefined
  vi.useRealTimers()
})

const page = { page: 0, size: 999 }
const common = { userid: people.rider, circlemain: '远方有风', releasewechat: 'far', circlecontent: '一起骑', coverpicture: '/uploads/a.jpeg' }
const forms = {
  interest: { ...common, circletype: '1', circlename: '夜骑', circleinterest: '晚上出门', robottype: '1' },
  region: { ...common, circletype: '2', circlename: '滇池边', areaid: '昆明', robottype: '1' },
  model: { ...common, circletype: '3', brandid: '1', modelsid: '1', vehiclename: 'S150' },
}

/** The staff have looked at it. */
function decided(answer?: 'refused') {
  settings.circleReview = answer
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5000 })
  doChores()
  doChores()
  vi.useRealTimers()
}
const own = async (by = rider, userId: Id = people.rider) => (await by(selectUserCircleList, { userId, ...page })).result.list
const everybodys = async () => (await nurse(selectHotCircleList, page)).result.list.map(({ id }) => id)
const told = (userId: Id) => db.select().from(systemMessages).where(eq(systemMessages.userId, userId)).all().map(({ lbMessageTit }) => lbMessageTit)

test.each([['interest', '夜骑'], ['region', '昆明'], ['model', '铁雀-S150']] as const)('a new %s circle is its creator’s alone until the staff agree', async (kind, name) => {
  expect((await rider(insertFriendsCircle, forms[kind])).code).toBe(200)
  const [circle] = await own()
  expect([circleName(circle!), circle!.countNum, circle!.memberNum]).toEqual([name, 1, 1])
  const { id } = circle!
  expect([await everybodys(), await own(nurse), (await rider(selectUserApplyList, { userId: people.rider, ...page })).result.list].flat()).not.toContainEqual(expect.objectContaining({ id }))
  expect([(await nurse(selectCircleById, { id })).code, (await nurse(insertMember, { circleid: id, userid: people.nurse })).code]).toEqual([500, 500])

  decided()
  expect(await everybodys()).toContain(id)
  expect(told(people.rider).filter(title => title === '圈子审核通过')).toHaveLength(1)
})

test('a refused circle is looked at again once its creator has saved it', async () => {
  await rider(insertFriendsCircle, forms.interest)
  const { id } = (await own())[0]!
  decided('refused')
  expect([(await everybodys()).includes(id), told(people.rider).includes('圈子审核未通过')]).toEqual([false, true])
  decided()
  expect(await everybodys()).not.toContain(id)
  await rider(updateFriendsCircle, { ...forms.interest, id, circlecontent: '慢慢骑' })
  decided()
  expect(await everybodys()).toContain(id)
})

const stored = (id: Id) => db.select().from(circles).where(eq(circles.id, id)).get()!

test('a page that shows some of a circle leaves the rest as it is, and a kind keeps to its own fields', async () => {
  const before = stored(clubs.own)
  const sent = { id: clubs.own, userid: people.rider, circletype: '1', circlecontent: '新的介绍', brandid: '2', vehiclename: 'N650', areaid: '杭州', circlename: '别的' }
  expect((await rider(updateFriendsCircle, sent)).code).toBe(200)
  expect((await rider(updateFriendsCircle, { id: sent.id })).code, 'nothing to change').toBe(200)
  expect(stored(clubs.own)).toEqual({ ...before, circlecontent: '新的介绍', brandid: '2', vehiclename: 'N650' })
})

test.each<[Person, boolean]>([['owner', true], ['rider', false], ['nurse', false], ['staff', false]])('%s may change the owner’s circle: %s', async (who, allowed) => {
  const { code } = await (await phone(people[who]))(updateFriendsCircle, { id: clubs.full, userid: people[who], circlecontent: '新的' })
  expect([code === 200, stored(clubs.full).circlecontent === '新的']).toEqual([allowed, allowed])
})

test.each<[string, object]>([
  ['请把信息完善', { ...forms.interest, circlename: ' ' }],
  ['请将信息完善', { ...forms.region, areaid: '' }],
  ['请选择地区', { ...forms.region, areaid: '昆明市' }],
  ['未查询到该品牌请重新输入', { ...forms.model, brandid: '99' }],
  ['请选择车型', { ...forms.model, modelsid: '0' }],
  ['请重新上传图片或视频', { ...forms.interest, coverpicture: 'https://elsewhere.example/a.png' }],
  ['内容包含敏感词“赌博”，请修改后再发布', { ...forms.interest, circleinterest: '赌博' }],
  ['内容过长，请精简后再提交', { ...forms.interest, circlename: '长'.repeat(101) }],
  ['请选择圈子类型', { ...forms.interest, circletype: '4' }],
  ['该用户不存在', { ...forms.interest, userid: people.nurse }],
])('no circle comes of “%s”', async (message, form) => {
  expect(await rider(insertFriendsCircle, form)).toMatchObject({ code: 500, message })
  expect(await own()).toHaveLength(1)
})

const apply = (by: Phone, userid: Id, circleid = clubs.recruiting) =>
  by(insertCircleApply, { circleid, userid, businessid: '2,77' as never, education: '请选择', mgrsuffer: 1, username: '别人', idcardnum: '1' })

test('of those who want to own a circle the first gets it, and may change it', async () => {
  expect((await apply(rider, people.rider, clubs.full)).message).toBe('该圈子已有圈主')
  expect([(await apply(nurse, people.nurse)).code, (await apply(nurse, people.nurse)).code, (await apply(rider, people.rider)).code]).toEqual([200, 500, 200])
  decided()
  expect((await nurse(selectCircleById, { id: clubs.recruiting })).result).toMatchObject({ userid: people.nurse, circlemain: '晴天骑士', recruitstate: 0, memberNum: 1 })
  expect((await own(nurse, people.nurse)).map(({ id }) => id)).toContain(clubs.recruiting)
  expect([told(people.nurse).includes('圈主申请通过'), told(people.rider).includes('圈主申请未通过')]).toEqual([true, true])
  expect((await nurse(updateFriendsCircle, { id: clubs.recruiting, userid: people.nurse, circlecontent: '新官上任' })).code).toBe(200)
})

test('a refused applicant may try again', async () => {
  await apply(nurse, people.nurse)
  decided('refused')
  expect(stored(clubs.recruiting).userid).toBeNull()
  expect((await apply(nurse, people.nurse)).code).toBe(200)
})

test('a circle that nobody else has seen goes with its creator', async () => {
  await rider(insertFriendsCircle, forms.interest)
  const { id } = (await own())[0]!
  await rider(deleteCircleMember, { circleid: id, userid: people.rider })
  expect(stored(id)).toBeUndefined()
})
