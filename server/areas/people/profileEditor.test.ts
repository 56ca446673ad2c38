/*
 * Checks saving a profile by calling updateUser as a seeded person and comparing whole database
 * rows before and after. Comparing whole rows catches a change to a column the test doesn't name.
 * The seed runs once for the file, so what one test saves is still there in the next.
 */
import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { selectOneCarEvaluate } from '../../../src/api/evaluate'
import { updateUser, userInfo, type Account } from '../../../src/api/user'
import { selectVehicleStory } from '../../../src/api/vehicle'
import { db } from '../../database'
import { bikes, people, seed } from '../../seed'
import { users } from '../../tables'

beforeAll(seed)

const stored = (id: string) => db.select().from(users).where(eq(users.id, id)).get()!
const save = async (id: string, changes: Partial<Account>) => (await phone(id))(updateUser, { id, ...changes })

test('a save changes what was sent and what the editor offers, nothing else', async () => {
  const before = stored(people.rider)
  // None of these fields may be changed by the profile editor, among them the role, the real name
  // and the password hash.
  const beyond = {
    lbMobile: '13900000000', lbSex: 3, lbAuthStatus: 0, lbName: '李四', lbIdCard: '1', lbIfMerchant: 3, lbMerchantGrade: 1, lbNowDrivingModel: 'D',
    lbLssueDate: '2000-01-01', lbSesameCredit: 950, evaluationManage: 1, invoiceState: 2, passwordHash: 'x', lbUnionid: 'union-1002',
  }
  expect((await save(people.rider, { ...beyond, lbAutograph: ' 慢慢骑 ', lbEmergencyContactName: '' })).code).toBe(200)
  // Text is stored trimmed, and an empty string is stored as null.
  expect(stored(people.rider)).toEqual({ ...before, lbAutograph: '慢慢骑', lbEmergencyContactName: null })
  // With only such fields every value comes out undefined. The handler then has to return before
  // the update, since drizzle throws when it has nothing to set.
  expect((await save(people.rider, beyond)).code).toBe(200)
})

test.each<[string, Partial<Account>]>([
  ['请填写昵称', { lbNickname: '  ' }],
  ['昵称不能超过32字', { lbWechatNickname: '长'.repeat(33) }],
  ['内容包含敏感词“赌博”，请修改后再发布', { lbAutograph: '来赌博' }],
  ['请填写正确的排量', { lbMaxDisplacement: -1 }],
  ['授权已失效，请重试', { lbAppOpenid: 'wx-1001' }],
])('refuses with "%s" and keeps the profile whole', async (message, changes) => {
  const before = stored(people.owner)
  // The city is valid in each case. It is sent along to show that one refused field keeps the good
  // ones from being saved as well.
  expect(await save(people.owner, { lbCity: '成都市', ...changes })).toMatchObject({ code: 500, message })
  expect(stored(people.owner)).toEqual(before)
})

test('nobody changes somebody else, and no picture of another host becomes an avatar', async () => {
  expect((await (await phone(people.nurse))(updateUser, { id: people.owner, lbNickname: '假的' })).message).toBe('该用户不存在')
  const before = stored(people.nurse)
  // The reply isn't checked: only the unchanged row shows that neither address was stored.
  await save(people.nurse, { lbHeadUrl: 'https://elsewhere.example/pixel.gif', lbBackgroundImage: 'javascript:alert(1)' })
  expect(stored(people.nurse)).toEqual(before)
})

test('others read the new name where somebody has written something', async () => {
  await save(people.rider, { lbNickname: '新名字', lbWechatNickname: '新名字', lbAlipayNickname: '新名字', lbWechatUrl: '/pictures/avatar-9.webp' })
  const reader = await phone(people.owner)
  const { result } = await reader(selectOneCarEvaluate, { lbVehicleId: bikes.full, page: 0, size: 100 })
  // The new name must appear and the old one be gone, so a review has to show its writer's current
  // name, not one copied when it was written.
  const names = result.pageInfo.list.map(row => row.lb_user_name)
  expect([names.includes('新名字'), names.includes('远方有风')]).toEqual([true, false])
  const story = await reader(selectVehicleStory, { vehicleid: bikes.full })
  expect(story.result!.vehicleStoryUserList.map(({ username }) => username)).toContain('新名字')
  expect((await reader(userInfo, { userId: people.rider })).result).toMatchObject({ lbWechatNickname: '新名字' })
})
