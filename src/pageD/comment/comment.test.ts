import { fireEvent } from '@testing-library/dom'
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { bikes, people } from '../../../server/seed'
import { reviewerIdentities, users } from '../../../server/tables'
import { insertEvaluationManage, insertEvaluationRobot, insertVehicleEvaluate, selectOtherCar } from '../../api/evaluate'
import { robotProductEvaluate } from '../../api/mall'
import { pickDate } from '../../platform/datePicker'
import { choose, confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { pickColumns } from '../../platform/pickers'

const lastToast = () => toast.asked.at(-1)?.[0]
const face = '/pictures/avatar-3.webp'
const identity = { id: '77', username: '小白', headportrait: face }

async function leave(placeholder: string, text: string) {
  await type(placeholder, text)
  fireEvent.blur(screen().getByPlaceholderText(placeholder))
  await calm()
}

test('a super-administrator adds a manager by phone number, and removes them', async () => {
  await open('pageD/comment/comment', {}, { as: people.chief })
  expect(front().textContent).toContain('暂无数据')
  await tap('添加管理员')
  await type('例：13800000000', '13999999999')
  await tap('确认添加')
  expect(lastToast()).toBe('该手机号尚未注册')
  await tap('添加管理员')
  expect(screen().getByPlaceholderText<HTMLInputElement>('例：13800000000').value).toBe('13999999999')
  await type('例：13800000000', '13800000001')
  await tap('取消添加')
  expect(sentTo(insertEvaluationManage)).toHaveLength(1)
  await tap('添加管理员')
  await tap('确认添加')
  expect(lastToast()).toBe('添加成功')
  expect(front().textContent).toMatch(/手机号码：13800000001身份证号：110\*+/)
  await tap(front().querySelector<HTMLElement>('.card button')!)
  expect([lastToast(), front().querySelector('.card')]).toEqual(['删除成功', null])
  await tap('评价入口')
  expect(shownPage()).toBe('pageD/comment/entrance')
})

test('a motorcycle is reviewed under an identity made on the way', async () => {
  await open('pageD/comment/entrance', {}, { as: people.staff })
  await tap('选择车辆')
  expect(lastToast()).toBe('暂无车辆可选')
  await tap('选择身份')
  await tap('添加身份')
  await tap('确认')
  expect(lastToast()).toBe('头像必传')
  fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result: face } })
  choosePictures.answers([new File(['x'], 'x.png', { type: 'image/png' })])
  await tap('选择头像')
  await tap('确认')
  expect(lastToast()).toBe('昵称必填')
  await type('例：追风的小白', '小白')
  await tap('确认')
  expect(sentTo(insertEvaluationRobot)).toMatchObject([{ username: '小白', manageid: people.staff }])
  await new Promise(resolve => setTimeout(resolve, 1600))
  await calm()
  await tap('小白')
  expect(shownPage()).toBe('pageD/comment/entrance')

  await tap('评价其他车')
  const plate = '请输入您要评价的车牌号码'
  await tap('发表评价')
  expect(lastToast()).toBe('请输入或选择想要评价的车辆')
  fails(selectOtherCar, { body: { code: 200, message: '', result: { id: bikes.full, lbVehicleName: '某车' } } })
  await leave(plate, '京A·1')
  expect(front().textContent).toContain('车辆信息：某车')
  fails(selectOtherCar, refusal('该车辆不存在'))
  await leave(plate, '京A·2')
  await tap('发表评价')
  expect([lastToast(), front().textContent.includes('某车')], 'a failed lookup clears it').toEqual(['请输入或选择想要评价的车辆', false])
  fails(selectOtherCar, { body: { code: 200, message: '', result: { id: bikes.full, lbVehicleName: '某车' } } })
  await type(plate, '京A·1')
  fireEvent.blur(screen().getByPlaceholderText(plate))
  await tap('发表评价')
  expect(lastToast(), 'the lookup under way is waited for').toBe('请设置评价时间')
  pickDate.answers(new Date(2024, 2, 5, 8, 5))
  await tap('选择时间')
  await type('聊聊本次活动感受', '车况很好')
  await reload()
  expect(front().textContent).toContain('2024-03-05 08:05')
  choose.answers(false)
  await tap('发表评价')
  expect(sentTo(insertVehicleEvaluate)).toMatchObject([{
    lbVehicleId: bikes.full, lbBasicsCarCondition: '', lbCount: '车况很好', lbEvaluateUrl: '', evaluationUserId: people.staff, lbUserName: '【平台】小白',
    lbEvaluateTime: '2024-03-05 08:05',
  }])
  expect(shownPage()).toBe('pages/mine/mine')
})

test('a product’s review goes to the product that is shown, and a refused one keeps what was typed', async () => {
  db.insert(reviewerIdentities).values({ ...identity, manageid: people.owner }).run()
  db.insert(reviewerIdentities).values({ ...identity, id: '78', manageid: people.chief }).run()
  await open('pageD/comment/entrance', {}, { as: people.chief })
  pickDate.answers(new Date(2024, 11, 25, 18, 30))
  await tap('选择时间')
  await tap('选择身份')
  await tap('小白')
  await type('聊聊本次活动感受', '好')
  await tap('评价商品')
  await leave('请输入您要评价的商品名称', '全盔')
  expect(front().textContent).toMatch(/商品信息：.*全盔/)
  fails(robotProductEvaluate, refusal('稍后再试'))
  await tap('发表评价')
  expect([lastToast(), front().textContent.includes('2024-12-25 18:30')]).toEqual(['稍后再试', true])
  fails(robotProductEvaluate, { body: { code: 200, message: '', result: null } })
  choose.answers(true)
  await tap('发表评价')
  expect(sentTo(robotProductEvaluate)).toHaveLength(2)
  expect(front().textContent).toContain('暂无商品信息')
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入您要评价的商品名称').value).toBe('')
})

test('a manager picks one of their own motorcycles, which no other tab reviews', async () => {
  db.update(users).set({ evaluationManage: 1 }).where(eq(users.id, people.owner)).run()
  await open('pageD/comment/entrance', {}, { as: people.owner })
  pickColumns.answers([1])
  await tap('选择车辆')
  const names = pickColumns.asked[0]![0].columns[0]!
  expect(names[1]).toMatch(/^.+\(京.·\d{5}\)$/)
  expect(front().textContent).toContain(names[1])
  await tap('发表评价')
  expect(lastToast()).toBe('请设置评价时间')
  await tap('评价其他车')
  await tap('发表评价')
  expect(lastToast()).toBe('请输入或选择想要评价的车辆')
})

test('an identity goes after a question', async () => {
  db.insert(reviewerIdentities).values({ ...identity, manageid: people.staff }).run()
  await open('pageD/comment/selective', {}, { as: people.staff })
  confirm.answers(false, true)
  await tap('删除小白')
  expect(front().textContent).toContain('小白')
  await tap('删除小白')
  expect([lastToast(), front().textContent.includes('小白')]).toEqual(['删除成功', false])
})
