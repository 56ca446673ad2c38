import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { activityInsurance, addActive } from '../../api/activity'
import { addChatRoom } from '../../api/chat'
import { pickDate } from '../../platform/datePicker'
import { choose, confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { store, stored } from '../../platform/storage'
import { insurances } from './form'

const told = () => toast.asked.at(-1)?.[0]
const year = new Date().getFullYear() + 1

const common = {
  lbReleaseWx: 'lin', lbReleaseTheme: '看海', setoutTime: `${year}-03-12 08:00`, collectionPlace: '河北省秦皇岛市海港区', vehicleRequirements: '灯光正常', insuranceDuration: '2',
  coverPhoto: '/pictures/scene-4.webp', beautifulScenery: ['/pictures/scene-5.webp', '/pictures/scene-6.webp'], numberCount: '9',
}
const tour = { ...common, totalFee: '300', registrationFee: '99.9', feePurpose: '食宿', endTime: `${year}-03-13 18:00`, setoutDuration: '3' }

async function openForm(kind: '1' | '2', draft?: object, userId: string = people.rider) {
  await open('pages/mine/mine', {}, { as: people.rider })
  if (draft) store(kind === '1' ? 'setUploadRide' : 'setUploadCarInfo', { ...draft, userId })
  void openPage('pageD/addActiveInfo/addActiveInfo', { type: kind })
  await calm()
}
async function publish() {
  await tap('同意免责协议')
  await tap('立即发布')
}

test('each kind of ride shows its rules first', async () => {
  await open('pageD/addActivity/addActivity', {}, { as: people.rider })
  confirm.answers(false, true)
  await tap('随性骑行')
  expect(openPage.asked).toEqual([])
  await tap('自驾骑游团')
  expect(confirm.asked[1]![0]).toMatchObject({ title: '自驾骑游团', text: expect.stringContaining('\n4.适用:行程远') as string })
  expect(openPage.asked).toEqual([['pageD/addActiveInfo/addActiveInfo', { type: '2' }]])
})

test('a touring group is published once, with its own fields, and its organiser is led to it', async () => {
  await openForm('2', tour)
  expect(front().textContent).toContain('余款200.1元/每人')
  await publish()
  await tap('立即发布')
  const [sent, ...more] = sentTo(addActive)
  expect(more).toEqual([])
  expect(sent).toMatchObject({
    suerId: people.rider, lbReleaseUserName: '林远', lbReleaseMobile: '13800000001', lbCyclingActivitiesType: '2', balanceFee: '200.1', serviceCharge: '5',
    insuranceDuration: '2', beautifulScenery: '/pictures/scene-5.webp,/pictures/scene-6.webp',
  })
  for (const key of ['numberCount', 'setoutDuration', 'registrationDeadline', 'userId']) expect(sent).not.toHaveProperty(key)
  expect([sentTo(addChatRoom).map(({ UUID }) => UUID), told(), stored('setUploadCarInfo')]).toEqual([[`mt${people.rider}`], '发布成功', undefined])
  await expect.poll(shownPage).toBe('pageD/myAddActivity/myAddActivity')
})

test('a casual ride has no fees; it is published even when the chat can\'t be reached', async () => {
  await openForm('1', { ...tour, lbCarDamageInsuranceExpire: 2, numberRequirement: 2 })
  expect(screen().queryByText('费用说明')).toBeNull()
  fails(addChatRoom, 'offline')
  await publish()
  const [sent] = sentTo(addActive)
  expect(sent).toMatchObject({ lbCyclingActivitiesType: '1', numberCount: '9', setoutDuration: '3', registrationDeadline: '准时出发，过时不候' })
  for (const key of ['totalFee', 'endTime', 'serviceCharge', 'insuranceDuration']) expect(sent).not.toHaveProperty(key)
  expect(told()).toBe('发布成功')
})

test('a refused ride keeps all that was filled in', async () => {
  await openForm('1', tour)
  fails(addActive, refusal('您已被禁言'))
  await publish()
  expect([told(), stored('setUploadRide')]).toEqual(['您已被禁言', expect.objectContaining({ lbReleaseTheme: '看海' })])
  expect(screen().getByDisplayValue('看海')).toBeTruthy()
})

test('times and the meeting place are chosen; what has been filled in outlasts a reload, but for the number that the account has given up', async () => {
  await openForm('2')
  pickDate.answers(new Date(year, 2, 12, 8, 5))
  await tap('出发时间')
  openPage.answers({ address: '北京市密云区', point: { longitude: 116, latitude: 40 } })
  await tap('集合地点')
  await type('请输入发布者姓名', '老林')
  db.update(users).set({ lbMobile: '13911113333' }).where(eq(users.id, people.rider)).run()
  await reload()
  for (const text of [`${year}-03-12 08:05`, '北京市密云区']) expect(front().textContent).toContain(text)
  for (const text of ['老林', '13911113333']) expect(screen().getByDisplayValue(text)).toBeTruthy()
  await tap('立即发布')
  expect(told()).toBe('请填写发布者微信')
})

test('a draft is its author\'s, and of one kind', async () => {
  await openForm('2', tour, people.owner)
  expect(screen().queryByDisplayValue('看海')).toBeNull()
  await openForm('2', { ...tour, lbReleaseMobile: '13911112222' })
  expect([screen().queryByDisplayValue('林远'), screen().queryByDisplayValue('13911112222')]).not.toContain(null)
  choose.answers(undefined, true)
  pressBack()
  await calm()
  expect(shownPage()).toBe('pageD/addActiveInfo/addActiveInfo')
  pressBack()
  await calm()
  void openPage('pageD/addActiveInfo/addActiveInfo', { type: '1' })
  await calm()
  expect(screen().queryByDisplayValue('看海')).toBeNull()
  choose.answers(false)
  pressBack()
  await calm()
  expect([stored('setUploadRide'), stored('setUploadCarInfo')]).toEqual([undefined, expect.objectContaining({ lbReleaseTheme: '看海' })])
})

test('what an insurance covers is read again where it could not be had', async () => {
  fails(activityInsurance, 'offline')
  await openForm('1')
  expect(front().textContent).toContain('骑行意外险查看详情0元/每天')
  fails(activityInsurance)
  await tap(screen().getAllByText('查看详情')[2]!)
  expect(told()).toMatch(/^第三者责任险：保额\d+元，赔付比例\d+%$/)
  expect(insurances[3]!.covers({ lbDaoQiangCoverage: 5, lbDaoQiangRatio: 0.57 } as never)).toBe('盗抢险：赔偿额5元，赔付比例57%')
})
