import { and, desc, eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { payNow, phone } from '../../../tests/support/phone'
import {
  addActive, ApplicationWithdrawal, cancelForm, cancelrelease, editmyactivity, eventdetails, findactivitydate, formFirst, formPay, Publisherrevenue,
  selectActivities, selectActivityrevenue, selectMyifform, selectMySignupActivities, Signin, Withdrawalrecord, type NewActivity, type SignUpForm,
} from '../../../src/api/activity'
import type { Id } from '../../../src/api/endpoint'
import { affirmInsure, queryRidingInsuranceList, userInfo, userLogout } from '../../../src/api/user'
import { chatUserId } from '../../../src/shared/chat/chatFrames'
import { doChores } from '../../chores'
import { db } from '../../database'
import { people, seed, trips } from '../../seed'
import { settings } from '../../settings'
import { chatRoomMembers, ledger, rides, signUps, systemMessages } from '../../tables'
import { fromNow, happenAt, hour, stamp } from '../../time'

beforeAll(seed)

type Ask = Awaited<ReturnType<typeof phone>>

const tour: NewActivity = {
  suerId: people.merchantC, lbCyclingActivitiesType: 2, lbReleaseUserName: '格桑', lbReleaseMobile: '13800000009', lbReleaseWx: 'gesang', lbReleaseTheme: '稻城三日',
  setoutTime: fromNow(30 * hour), endTime: fromNow(90 * hour), collectionPlace: '四川省成都市武侯区 甘孜驿站', address: '上海市徐汇区', numberRequirement: 2, numberCount: '1',
  releaseForm: '自驾摩托骑行', vehicleRequirements: '不限', lbCarDamageInsuranceExpire: 1, insuranceDuration: '3', lbIfRidingAccident: 72, necessaryEquipment: '头盔',
  optionalEquipment: '', activityContent: '看雪山', activityRecord: '', coverPhoto: '/pictures/scene-8.webp', beautifulScenery: [], charmingPhoto: [], publicityVideo: '',
  totalFee: '300.5', registrationFee: '7.2', balanceFee: 293.3, serviceCharge: 5, feePurpose: '食宿',
}

const form = (userId: Id, acticiclyId: Id, money: number): SignUpForm => ({
  acticiclyId, userId, money, lbName: '林远', lbCard: '110105', lbMobile: '1380', lbEmergencyContact: '林芳', lbEmergencyContactMobile: '1390', lbLicensePlateNumber: '京A1',
  lbServiceCharge: 5, lbRegistrationFee: 7.2, lbIfRidingAccident: 1, lbRidingAccident: 10, lbRidingAccidentNumber: 1, lbRidingAccidentDate: 3,
  lbIfCarDamageInsurance: 2, lbIfTertiumQuid: 2, lbIfDaoQiang: 2,
})

const membersOf = (room: Id) => db.select().from(chatRoomMembers).where(eq(chatRoomMembers.chatRoomId, room)).all().map(({ chatUserUuid }) => chatUserUuid)
const newest = (userId: Id) => db.select().from(systemMessages).where(eq(systemMessages.userId, userId))
  .orderBy(desc(systemMessages.createTime), desc(systemMessages.id)).get()

test('from publishing to the payout, with one place for two riders', async () => {
  const [organiser, rider, nurse] = await Promise.all([people.merchantC, people.rider, people.nurse].map(phone)) as [Ask, Ask, Ask]
  const room = (await organiser(addActive, tour)).result.chatRoomId
  const found = (await rider(selectActivities, { city: '成都市', type: '稻城', pageNo: 0, pageSize: 10 })).result.list
  expect(found).toMatchObject([{ lb_release_theme: '稻城三日', staty: '进行中' }])
  const activityid = found[0]!.id

  // 7.2 + 5 + 3 days for 10
  expect(await rider(formFirst, form(people.rider, activityid, 42))).toMatchObject({ code: 500, message: '报名费用有变化，请核对后重新提交' })
  for (const [ask, id] of [[rider, people.rider], [nurse, people.nurse]] as const) expect((await ask(formFirst, form(id, activityid, 42.2))).code).toBe(200)
  const pay = async (ask: Ask, userid: Id, type: number) => (await ask(formPay, { userid, activityid, type })).result
  const late = await pay(nurse, people.nurse, 3)
  expect([typeof late, membersOf(room)]).toEqual(['string', [chatUserId(people.merchantC)]])
  expect(await payNow(await pay(rider, people.rider, 2))).toBe('支付成功')
  expect(await payNow(late)).toBe('该活动报名已截止')
  expect(newest(people.merchantC)).toMatchObject({ lbMessageMsgtype: 18, lbMessageMsg: '远方有风报名了您的活动（稻城三日）', recordId: activityid })
  expect(membersOf(room)).toEqual([people.rider, people.merchantC].map(chatUserId))
  expect([await rider(selectMyifform, { userid: people.rider, activityid }), await nurse(selectMyifform, { userid: people.nurse, activityid })].map(({ result }) => result))
    .toEqual([1, 2])
  expect((await rider(formFirst, form(people.rider, activityid, 42.2))).message).toBe('您已报名该活动')

  const purse = async () => Object.values((await organiser(Publisherrevenue, { userid: people.merchantC })).result!)
  expect(await purse()).toEqual([0, 7.2, 7.2])
  db.update(rides).set({ setoutTime: fromNow(-hour), overTime: fromNow(hour) }).where(eq(rides.id, activityid)).run()
  expect((await rider(Signin, { userid: people.rider, acticiclyId: activityid })).code).toBe(200)
  happenAt(new Date(Date.now() + 2 * hour), doChores)
  expect(await purse()).toEqual([7.2, 7.2, 0])
  expect((await organiser(userInfo, { userId: people.merchantC })).result).toMatchObject({ revenue_money: 7.2 })
  expect((await organiser(selectActivityrevenue, { userid: people.merchantC })).result[0]).toMatchObject({
    formcount: 1, signformCount: 1, totalfee: 7.2, retotalfee: 7.2, delreturnformCount: 0, delnoreturnformCount: 0, registration_fee: 7.2,
  })

  const withdraw = async (withdrawalMoney: string) => (await organiser(ApplicationWithdrawal, { userId: people.merchantC, withdrawalMoney, withdrawalMode: 3 })).message
  for (const typed of ['', '0', '-1', '0.001', '1e3', 'NaN']) expect(await withdraw(typed)).toBe('提现金额不能为空或0')
  expect([await withdraw('7.21'), await withdraw('7.2'), await withdraw('0.01')]).toEqual(['提现金额不能大于可提现金额', '操作成功', '提现金额不能大于可提现金额'])
  const records = async () => (await organiser(Withdrawalrecord, { userid: people.merchantC })).result.map(({ withdrawalMode, withdrawalMoney }) => [withdrawalMode, withdrawalMoney])
  expect([await purse(), await records()]).toEqual([[0, 7.2, 0], [[3, 7.2]]])
  settings.payouts = 'refused'
  happenAt(new Date(Date.now() + hour), doChores)
  settings.payouts = undefined
  expect([await purse(), await records()]).toEqual([[7.2, 7.2, 0], []])
})

test('a rider who cancels leaves the room and the policy; when the organiser does, all stay and are told', async () => {
  const [rider, organiser, staff] = await Promise.all([people.rider, people.merchantA, people.staff].map(phone)) as [Ask, Ask, Ask]
  const activityid = trips.full
  const { setoutTime } = db.select().from(rides).where(eq(rides.id, activityid)).get()!
  const policies = async () => (await staff(queryRidingInsuranceList, { pageNum: 0, pageSize: 100 })).result.list
    .filter(({ lbInsureType, lbCollectionTime }) => lbInsureType === 2 && lbCollectionTime === setoutTime)
    .map(({ id, lbInsureCode, lbRentName, lbInsureNum }) => ({ id, policy: [lbInsureCode, lbRentName, lbInsureNum].join() }))
  const noted = async () => (await policies()).map(({ policy }) => policy)
  const [owners] = (await policies()).filter(({ policy }) => policy === '1,陈家树,2')
  await staff(affirmInsure, { userId: people.staff, type: 2, id: owners!.id })
  expect((await noted()).sort()).toEqual(['1,林远,1', '1,陈家树,2', '1,马晓东,1'])

  expect((await rider(findactivitydate, { activityid })).result).toBe(2)
  expect((await rider(cancelForm, { activityid, userid: people.rider })).code).toBe(200)
  expect(newest(people.merchantA)).toMatchObject({ lbMessageMsgtype: 19 })
  expect((await rider(selectMySignupActivities, { userid: people.rider })).result.map(row => row.id)).not.toContain(activityid)
  const left = membersOf('603')
  expect([left.includes(chatUserId(people.rider)), left.length, (await noted()).sort()]).toEqual([false, 3, ['1,陈家树,2', '1,马晓东,1']])

  expect((await rider(cancelrelease, { id: activityid })).message).toBe('无权查看或操作')
  expect((await rider(editmyactivity, { id: activityid, publicityVideo: '' })).message).toBe('无权查看或操作')
  expect((await organiser(cancelrelease, { id: activityid })).code).toBe(200)
  expect(newest(people.owner)).toMatchObject({ lbMessageMsgtype: 20, lbMessageMsg: '发起人取消了活动，报名费将原路退回（周末骑行：妙峰山四十二弯）' })
  expect([membersOf('603'), await noted()]).toEqual([left, ['2,陈家树,2']])
  expect((await organiser(cancelrelease, { id: activityid })).message).toBe('该活动已取消')
  expect((await organiser(selectActivityrevenue, { userid: people.merchantA })).result.find(row => row.lb_release_theme.includes('四十二弯')))
    .toMatchObject({ staty: '已结束', formcount: 4, totalfee: 272, delreturnformCount: 4, retotalfee: 0 })
})

test('who organised a ride can’t close the account before its fees have become free', async () => {
  const id = people.unsigned
  db.update(rides).set({ suerId: id, overTime: stamp() }).where(eq(rides.id, trips.full)).run()
  db.update(signUps).set({ organiserId: id }).where(eq(signUps.activityId, trips.full)).run()
  db.update(ledger).set({ wallet: id }).where(and(eq(ledger.earning, 'organiser'), ledger.held)).run()
  const organiser = await phone(id)
  const leave = async () => (await organiser(userLogout, { userId: id })).message
  expect(await leave()).toBe('活动报名费正在结算，请稍后再试')
  doChores()
  expect(await leave()).toBe('您还有未提现的活动收益，请先提现')
})

test('a ride that costs nothing needs no payment', async () => {
  const rider = await phone(people.rider)
  const free = { ...form(people.rider, trips.casual, 0), lbIfRidingAccident: 2 }
  expect((await rider(formFirst, { ...free, lbMobile: '' })).message).toBe('请输入您的联系方式')
  expect((await rider(formFirst, { ...free, lbName: '远'.repeat(1e5) })).message).toBe('姓名过长')
  expect((await (await phone(people.courier))(formFirst, { ...free, userId: people.courier })).message).toBe('您是活动的发起人，无需报名')
  expect((await rider(formFirst, free)).code).toBe(200)
  expect((await rider(selectMyifform, { userid: people.rider, activityid: trips.casual })).result).toBe(1)
})

test('a ride is published as the form would, whatever a stranger leaves out or makes up', async () => {
  const rider = await phone(people.rider)
  const publish = async (changes: object) => (await rider(addActive, { ...tour, suerId: people.rider, ...changes })).message
  expect([
    await publish({ suerId: people.owner }), await publish({ registrationFee: '-5' }), await publish({ setoutTime: fromNow(-hour) }), await publish({ coverPhoto: 'https://elsewhere/a.webp' }),
    await publish({ activityContent: '代开发票' }), await publish({ address: '远'.repeat(1e5) }),
  ]).toEqual(['该用户不存在', '请填写正确的费用', '出发时间不能早于当前时间', '请上传封面图片', '内容包含敏感词“代开发票”，请修改后再发布', '内容不能超过20000字'])
  expect(await publish({ registrationFee: undefined, balanceFee: '1', serviceCharge: '0', numberCount: '0', collectionPlace: '加油站' })).toBe('操作成功')
  const { id } = db.select().from(rides).where(eq(rides.suerId, people.rider)).orderBy(desc(rides.createTime)).get()!
  const { result } = await rider(eventdetails, { id })
  expect(result).toMatchObject({ city: '上海市', number_count: null, registration_fee: 0, balance_fee: 300.5, service_charge: 5, lb_if_riding_accident: 10 })
  expect(result).not.toHaveProperty('address')
})
