import { eq } from 'drizzle-orm'
import decodeQR from 'qr/decode.js'
import sharp from 'sharp'
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import { partnersPhone, phone } from '../../../tests/support/phone'
import { receivedCode } from '../../../tests/support/sms'
import { ifArePartner } from '../../../src/api/earnings'
import { selectUserAppLogin } from '../../../src/api/login'
import { userInfo } from '../../../src/api/user'
import {
  delPartCar, getPartnerMessageCode, insertAreaPartner, insertPartCar, insertPartUser, selectCarNumList, selectInviteUserCarList, selectInviteUserList,
  selectPartCarList, selectPartnerAppLogin, selectPartnerById, selectPartUserList, selectUserNumList, updatePartnerPassword,
} from '../../../src/api/partner'
import { app } from '../../app'
import { doChores } from '../../chores'
import { db } from '../../database'
import { partnerOf } from '../../partners'
import { partnerId, password, people, seed } from '../../seed'
import { settings } from '../../settings'
import { systemMessages, users, vehicles } from '../../tables'
import { happenAt, minute, stamp } from '../../time'

type Phone = Awaited<ReturnType<typeof phone>>
let merchant: Phone
beforeAll(seed)
beforeEach(async () => { merchant = await phone(people.merchantB) })
afterEach(() => { settings.partnerReview = undefined })

const number = '13900000104'
async function codeFor(phone: string) {
  expect((await merchant(getPartnerMessageCode, { phone })).code).toBe(200)
  return receivedCode(phone)
}

const application = { lbUserId: people.merchantB, lbAccountNumber: number, lbPassworld: 'abc123', lbProvince: '上海市', lbCity: '直辖市', lbBusiness: '2,1', lbOther: '' }
const later = () => happenAt(new Date(Date.now() + minute), doChores)
const signInAs = (ask: Phone, lbPassworld: string, lbAccountNumber = number) => ask(selectPartnerAppLogin, { lbAccountNumber, lbPassworld })

test.each([
  ['somebody without a verified name', {}, { lbAuthStatus: 0 }, '请先完成实名认证'],
  ['a private owner', {}, { lbIfMerchant: 1 }, '您须成为商家后，才能够申请区域合伙人'],
  ['a password of five signs', { lbPassworld: 'abc12' }, {}, '请输入最少六位数的密码'],
  ['a city elsewhere', { lbProvince: '浙江省', lbCity: '成都市' }, {}, '请选择城市'],
  ['an unknown business', { lbBusiness: '99' }, {}, '请选择业务'],
  ['a wrong code', { code: 'x' }, {}, '验证码错误'],
  ['another partner’s number', { lbAccountNumber: '13900000006' }, {}, '该手机号已注册合伙人账号'],
  ['somebody else’s name', { lbUserId: people.rider }, {}, '该用户不存在'],
])('an application with or by %s is refused', async (_, change, user, message) => {
  db.update(users).set({ lbIfMerchant: 2, ...user }).where(eq(users.id, people.merchantB)).run()
  const code = await codeFor({ ...application, ...change }.lbAccountNumber)
  expect(await merchant(insertAreaPartner, { ...application, code, ...change })).toMatchObject({ code: 500, message })
})

test('a merchant becomes a partner when the staff agree, and signs in from then on', async () => {
  const apply = async () => merchant(insertAreaPartner, { ...application, code: await codeFor(number) })
  settings.partnerReview = 'refused'
  expect(await apply()).toMatchObject({ code: 200 })
  later()
  settings.partnerReview = undefined
  expect(await apply()).toMatchObject({ code: 200 })
  expect(await apply()).toMatchObject({ code: 500, message: '您的报名正在审核中，请耐心等待' })
  expect(await signInAs(merchant, 'abc123')).toMatchObject({ code: 500, message: '您的报名正在审核中，请耐心等待' })
  expect(partnerOf(people.merchantB)).toBeUndefined()

  later()
  expect(await apply()).toMatchObject({ code: 500, message: '您已是区域合伙人' })
  expect(db.select().from(systemMessages).where(eq(systemMessages.userId, people.merchantB)).all().map(({ lbMessageTit }) => lbMessageTit))
    .toEqual(expect.arrayContaining(['合伙人报名未通过', '合伙人报名通过']))
  const { result: { id } } = await signInAs(merchant, 'abc123')
  expect(await merchant(selectPartnerById, { id })).toMatchObject({ code: 200, result: { lbAreaPartner: { lbAccountNumber: number }, userNum: 0, totalEarnings: 0 } })
  expect((await merchant(userInfo, { userId: people.merchantB })).result.lbIfMerchant).toBe(3)
})

test('a new password ends every partner sign-in, and a sign-in to the app ends its own', async () => {
  const [partner, thief] = [await phone(people.partner), await phone(people.rider)]
  const mobile = '13900000006'
  expect(await signInAs(thief, 'guess-88', mobile)).toMatchObject({ code: 500, message: '手机号或密码错误' })
  expect(await signInAs(thief, password, mobile)).toMatchObject({ code: 200, result: { id: partnerId } })
  const reset = async (lbPassworld: string) => partner(updatePartnerPassword, { lbAccountNumber: mobile, code: await codeFor(mobile), lbPassworld, userId: people.partner })
  expect(await reset('short77')).toMatchObject({ code: 500, message: '密码最设置少八位数' })
  expect(await reset('secret-88')).toMatchObject({ code: 200 })
  expect(await thief(selectPartnerById, { id: partnerId })).toMatchObject({ code: 401 })

  expect(await signInAs(partner, 'secret-88', mobile)).toMatchObject({ code: 200 })
  await partner(selectUserAppLogin, { mobile: '13800000006', password })
  expect(await partner(selectPartnerById, { id: partnerId })).toMatchObject({ code: 401 })
})

const all = { page: 0, size: 10, stateTime: '', endTime: '', cityName: '' }

test('invited users and their motorcycles are listed and found, within a period and a city', async () => {
  const partner = await partnersPhone(people.partner, partnerId)
  const invited = async (filter: object) => (await partner(selectInviteUserList, { id: people.partner, ...all, ...filter })).result
  const everybody = await invited({})
  expect([everybody.userNum, everybody.userAuthNum, everybody.pageInfo.list.length]).toEqual([6, 5, 6])
  expect(JSON.stringify(everybody)).not.toMatch(/\d{17}[\dX]/)
  const teacher = db.select().from(users).where(eq(users.id, people.teacher)).get()!
  const day = teacher.createTime.slice(0, 10)
  expect((await invited({ stateTime: day.replace(/-0/g, '-'), endTime: day })).pageInfo.list).toMatchObject([{ lbName: '方明', status: '已认证' }])
  expect((await invited({ cityName: '广州市' })).pageInfo.list).toMatchObject([{ lbName: '何嘉豪' }])

  const cars = async (filter: object) => (await partner(selectInviteUserCarList, { id: '', ...all, ...filter })).result.list
  const inHangzhou = await cars({ cityName: '杭州市' })
  expect(inHangzhou.map(({ lb_name }) => lb_name)).toEqual(['方明', '方明', '方明'])

  const found = async (infoName: string) => (await partner(selectUserNumList, { id: people.partner, page: 1, size: 10, infoName })).result.list.map(({ lbName }) => lbName)
  expect(await Promise.all(['方', '13800000008', teacher.lbIdCard!, teacher.lbIdCard!.slice(0, 14), '林远', '%'].map(found)))
    .toEqual([['方明'], ['方明'], ['方明'], [], [], []])
  expect((await partner(selectCarNumList, { id: people.partner, page: 1, size: 10, infoName: '何嘉豪 m125' })).result.list).toHaveLength(1)

  db.update(vehicles).set({ deletedTime: stamp() }).where(eq(vehicles.lbVehiclePlate, inHangzhou[0]!.lb_vehicle_plate)).run()
  expect(await cars({ cityName: '杭州市' })).toEqual(inHangzhou.slice(1))
  db.update(users).set({ ifUserLogout: 2 }).where(eq(users.id, people.teacher)).run()
  expect([await found('方'), await cars({ cityName: '杭州市' })]).toEqual([[], []])
})

test('the latest searches of each list are kept, each once', async () => {
  const partner = await partnersPhone(people.partner, partnerId)
  const partnerid = partnerId
  for (const historyname of ['方明', ' ', '唐宁', '方明']) await partner(insertPartUser, { partnerid, historyname })
  await partner(insertPartCar, { partnerid, historycar: 'M125' })
  expect((await partner(selectPartUserList, { partnerid })).result).toEqual([{ historyname: '方明' }, { historyname: '唐宁' }])
  await partner(delPartCar, { partnerid })
  expect([(await partner(selectPartCarList, { partnerid })).result, (await partner(selectPartUserList, { partnerid })).result.length]).toEqual([[], 2])
})

test('a partner’s code leads to the download under the host of the request, and nobody else has one', async () => {
  const rider = await phone(people.rider)
  const { result } = await rider(ifArePartner, { userId: people.partner })
  const response = await app.request(`http://192.168.1.5:8080${result!.lbAppCode}`)
  const { data, info } = await sharp(await response.arrayBuffer()).ensureAlpha().raw().toBuffer({ resolveWithObject: true })
  expect(decodeQR({ ...info, data })).toBe(`http://192.168.1.5:8080/html/download_page.html?partner=${people.partner}`)
  expect((await app.request(result!.lbAppCode!.replace(people.partner, people.rider))).status).toBe(404)
  expect((await rider(ifArePartner, { userId: people.rider })).code).toBe(500)
})
