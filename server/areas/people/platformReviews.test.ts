import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import {
  deleteEvaluationManage, deleteEvaluationRobot, insertEvaluationManage, insertEvaluationRobot, insertVehicleEvaluate, selectEvaluationManage,
  selectEvtionRobotList, selectOneCarEvaluate, selectOtherCar, selectUserCarList,
} from '../../../src/api/evaluate'
import { queryProductComments, robotProductEvaluate, selectProductNameOne } from '../../../src/api/mall'
import { updateUser, userInfo } from '../../../src/api/user'
import { cookieOf, phone } from '../../../tests/support/phone'
import { app } from '../../app'
import { db } from '../../database'
import { bikes, people, seed } from '../../seed'
import { reviewerIdentities, users, vehicles } from '../../tables'

beforeAll(seed)

const refused = '无权查看或操作'
const face = '/pictures/avatar-3.webp'
const review = {
  lbVehicleId: bikes.full, lbCount: '车况很好', lbUserName: '小白', lbUserHeadportrait: face, lbEvaluateTime: '2099-03-05 08:05', lbBasicsCarCondition: 1,
} as const

test('who may do what with managers, identities and reviews', async () => {
  db.update(users).set({ evaluationManage: 1 }).where(eq(users.id, people.nurse)).run()
  const id = '77'
  db.insert(reviewerIdentities).values({ id, username: '小白', headportrait: face, manageid: people.nurse }).run()
  const table = {
    visitor: [undefined, '该用户不存在', '该用户不存在', '该用户不存在', '该用户不存在'],
    rider: [people.rider, refused, refused, refused, refused],
    administrator: [people.staff, refused, '操作成功', '该身份不存在', '操作成功'],
    superAdministrator: [people.chief, '操作成功', '操作成功', '该身份不存在', '操作成功'],
    manager: [people.nurse, refused, '操作成功', '操作成功', '操作成功'],
  } as const
  for (const [who, [user, managers, list, removal, posting]] of Object.entries(table)) {
    const ask = await phone(user)
    const got = [
      await ask(selectEvaluationManage, { page: 0, size: 10 }), await ask(selectEvtionRobotList, { page: 0, size: 10 }),
      await ask(deleteEvaluationRobot, { id }), await ask(insertVehicleEvaluate, review),
    ]
    expect(got.map(({ message }) => message), who).toEqual([managers, list, removal, posting])
    if (list === '操作成功') expect((got[1]!.result as { total: number }).total, who).toBe(user === people.nurse ? 1 : 0)
    if (managers !== '操作成功') for (const change of [await ask(insertEvaluationManage, { phone: '13800000001' }), await ask(deleteEvaluationManage, { id: people.nurse })])
      expect(change.message, who).toBe(managers)
  }
  expect((await (await phone(people.staff))(selectEvtionRobotList, { manageid: people.nurse })).message).toBe('该用户不存在')
})

test('a super-administrator appoints whoever has an account, and reads no ID number', async () => {
  const chief = await phone(people.chief)
  const managers = async () => (await chief(selectEvaluationManage, { page: 0, size: 10 })).result.list
  expect((await chief(insertEvaluationManage, { phone: '13999999999' })).message).toBe('该手机号尚未注册')
  expect((await chief(insertEvaluationManage, { phone: '' })).code).toBe(500)
  expect((await chief(insertEvaluationManage, { phone: '13800000001' })).code).toBe(200)
  const [row] = await managers()
  expect(row).toMatchObject({ id: people.rider, phone: '13800000001' })
  expect(row!.idcard).toMatch(/^110\*{11}\w{4}$/)
  await chief(deleteEvaluationManage, { id: people.rider })
  expect(await managers()).toEqual([])
})

test('the platform’s reviews are marked, with all their pictures, and move no score', async () => {
  const staff = await phone(people.staff)
  const ofVehicle = async (status = 2) => (await staff(selectOneCarEvaluate, { lbVehicleId: bikes.full, page: 0, size: 100, status })).result
  const ofProduct = async () => (await staff(queryProductComments, { productId: '7015', pageNum: 0, pageSize: 100, type: 0, status: 2 })).result
  const [vehicle, onPage, product] = [await ofVehicle(), await ofVehicle(1), await ofProduct()]
  const pictures = Array.from({ length: 18 }, (_, n) => `/uploads/${n}.webp`)
  expect((await staff(insertVehicleEvaluate, { ...review, lbEvaluateUrl: pictures })).code).toBe(200)
  expect((await staff(robotProductEvaluate, {
    lbProductId: '7015', lbProductEvaluate: 1, lbCommentContent: '好', lbCommentName: '【平台】小白', lbCommentHeadPortrait: face, LbEvaluateTime: '2099-03-05 08:05',
  })).code).toBe(200)
  for (const [before, after] of [[vehicle, await ofVehicle()], [product, await ofProduct()]] as const) {
    expect(after.pageInfo.list.at(-1)).toMatchObject({ lb_user_name: '【平台】小白', lb_user_headportrait: face, lb_evaluate_time: '2099-03-05 08:05' })
    expect({ ...after, pageInfo: null }).toEqual({ ...before, totalNum: before.totalNum + 1, pageInfo: null })
  }
  expect((await ofVehicle()).pageInfo.list.at(-1)!.lb_evaluate_url).toBe(pictures.join())
  expect(await ofVehicle(1)).toEqual(onPage)
  for (const [change, message] of [
    [{ lbEvaluateTime: '2024-3-5 8:5' }, '请设置评价时间'], [{ lbEvaluateTime: '2024-13-05 08:05' }, '请设置评价时间'], [{ lbUserName: '' }, '请选择身份'],
    [{ lbVehicleId: 'constructor' }, '该车辆不存在'], [{ lbCount: ' ' }, '请填写评价内容'], [{ evaluationUserId: people.chief }, '该用户不存在'],
  ] as const) expect((await staff(insertVehicleEvaluate, { ...review, ...change })).message).toBe(message)
})

test('no rider can take the mark', async () => {
  const rider = await phone(people.rider)
  for (const [name, left] of [['【平台】林远', '林远'], ['【平【平台】台】林远', '平台林远'], ['【 平\u200b台\ufe0f】林远', '林远']]) {
    await rider(updateUser, { id: people.rider, lbWechatNickname: name })
    expect((await rider(userInfo, { userId: people.rider })).result.lbWechatNickname).toBe(left)
  }
  expect((await rider(updateUser, { id: people.rider, lbNickname: '【平台】' })).message).toBe('请填写昵称')

  const body = new URLSearchParams({ nickName: '【平台】小蓝', address: '?type=1' })
  await app.request('/provider/alipay', { method: 'POST', headers: { cookie: await cookieOf(people.rider) }, body })
  expect((await rider(userInfo, { userId: people.rider })).result.lbAlipayNickname).toBe('小蓝')
})

test('motorcycles are found by plate, products by name', async () => {
  const staff = await phone(people.staff)
  const { lbVehiclePlate } = db.select().from(vehicles).where(eq(vehicles.id, bikes.full)).get()!
  const found = async (plate: string) => (await staff(selectOtherCar, { lbVehiclePlate: plate })).result?.id
  expect([await found(lbVehiclePlate!), await found(` ${lbVehiclePlate!.replace('·', '').toLowerCase()}`), await found('')]).toEqual([bikes.full, bikes.full, undefined])
  db.update(vehicles).set({ deletedTime: '2024-01-01 00:00:00' }).where(eq(vehicles.id, bikes.full)).run()
  expect(await found(lbVehiclePlate!)).toBeUndefined()
  expect((await (await phone(people.rider))(selectUserCarList, { page: 0, size: 30 })).message).toBe(refused)

  const product = async (productName: string) => (await staff(selectProductNameOne, { productName })).result
  const { lbProductName } = (await product('全盔'))!
  expect([lbProductName.includes('全盔'), (await product(lbProductName))!.lbProductName, await product(' '), await product('没有的'), await product('%')])
    .toEqual([true, lbProductName, null, null, null])
})

test('an identity has a picture of ours and a name', async () => {
  const staff = await phone(people.staff)
  for (const [identity, message] of [
    [{ username: '小白', headportrait: 'https://elsewhere.example/a.webp' }, '头像必传'], [{ username: '【平台】', headportrait: face }, '昵称必填'],
    [{ username: '长'.repeat(33), headportrait: face }, '昵称不能超过32字'], [{ username: '小白', headportrait: face }, '操作成功'],
  ] as const) expect((await staff(insertEvaluationRobot, identity)).message).toBe(message)
})
