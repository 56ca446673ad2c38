import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  addOrCancelProductCollect, addProductAdderss, deleteAdderssById, giveLikeOrCancelGiveLikeProductCommentLike, orderProductEvaluate,
  queryAdderssByUserId, queryDefaultAddressByUserId, queryProductCollectList, queryProductComments, queryProductDetails, queryProductRecommend,
  queryProductRecommendAndColour, queryProducts, queryStairclassify, queryTwoclassify, selectGaoDeCityOrDistrict, selectProvinceAddress,
  updateAdderssById, updateAdderssDefaultById,
} from '../../../src/api/mall'
import { userInfo } from '../../../src/api/user'
import { config } from '../../../src/config'
import { productOrderState as at } from '../../../src/shared/mall/productOrderState'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { productOrderIn } from '../../seed/mall'
import { productReviews } from '../../tables'

beforeAll(seed)

test('visitors find gear by category and by words of its name', async () => {
  const visitor = await phone()
  const find = async (params: object) => (await visitor(queryProducts, { pageNum: 0, pageSize: 100, ...params })).result
  const shelves = (await visitor(queryStairclassify)).result
  const below = await Promise.all(shelves.map(async ({ id }) => (await visitor(queryTwoclassify, { lbStairclassifyId: id })).result))
  expect([below.filter(({ length }) => length).length, shelves.length]).toEqual([5, 6])
  for (const [n, { id: stairclassifyId }] of shelves.entries()) {
    const all = await find({ stairclassifyId })
    const parts = await Promise.all(below[n]!.map(async ({ id }) => (await find({ stairclassifyId, twoclassifyId: id })).total))
    expect(all.total).toBe(parts.length ? parts.reduce((sum, part) => sum + part) : 3)
  }
  const named = await Promise.all(below.flat().map(({ lbTwoclassifyName: productName }) => find({ productName })))
  expect(named.filter(({ total }) => !total)).toEqual([])
  expect((await find({ productName: '头盔', stairclassifyId: shelves[0]!.id })).total).toBe(8)
  const names = async (productName: string) => (await find({ productName })).list.map(row => row.lbProductName)
  expect([(await names('手套')).length, await names(' 电加热 手套 '), await names('%'), (await names('3c')).length]).toEqual([5, ['暮野 电加热手套 三档调温'], [], 0])
})

test('a product comes with its choices, in colours where it has some, and with others like it', async () => {
  const rider = await phone(people.rider)
  const choices = async (productId: string) => (await rider(queryProductRecommendAndColour, { productId })).result
  const helmet = await choices('7001')
  expect([helmet.ifHaveColour, helmet.list.length, (await choices('7002')).ifHaveColour]).toEqual([1, 5, 2])
  const { productSpecifications, address } = (await rider(queryProductDetails, { productId: '7001' })).result
  expect([productSpecifications.length, address?.lb_city]).toEqual([3, '北京市'])
  const { list, total } = (await rider(queryProductRecommend, { productId: '7002', twoclassifyId: '7010', pageNum: 0, pageSize: 15 })).result
  expect([list.slice(0, 2).map(({ id }) => id), list.some(({ id }) => id === '7002'), total]).toEqual([['7001', '7003'], false, 29])
  expect((await rider(queryProductDetails, { productId: 'constructor' })).code).toBe(500)
})

test('favourites stand newest first until they are taken off', async () => {
  const rider = await phone(people.rider)
  const toggle = async (productId: string) => (await rider(addOrCancelProductCollect, { productId, userId: people.rider })).result.ifCollect
  const ids = async () => (await rider(queryProductCollectList, { userId: people.rider, pageNum: 0 })).result.list.map(row => row.lbProductId)
  expect([await toggle('7005'), await toggle('7016'), await ids()]).toEqual([2, 1, ['7005', '7001', '7026', '7028']])
  expect((await (await phone())(addOrCancelProductCollect, { productId: '7005' })).message).toBe('该用户不存在')
})

test('what the staff write stands below all buyers, and in no score', async () => {
  const rider = await phone(people.rider)
  const read = async (type: number, status = 2) =>
    (await rider(queryProductComments, { productId: '7015', userId: people.rider, pageNum: 0, pageSize: 50, type, status })).result
  const before = await read(0)
  const said = { lbProductId: '7015', lbUserId: people.staff, lbCount: '好', lbEvaluateTime: '2099-01-01 08:00' }
  db.insert(productReviews).values({ ...said, lbUserName: '【平台】小白', lbBasicsCarCondition: 1, lbDriveExperience: 1, lbOwnerAttitude: 1 }).run()
  const after = await read(0)
  expect(after).toEqual({ ...before, totalNum: 14, pageInfo: { total: 14, pages: 1, list: [...before.pageInfo.list, expect.objectContaining({ lb_user_name: '【平台】小白' })] } })
  const onPage = await read(4, 1)
  expect([onPage.totalNum, onPage.pageInfo.total]).toEqual([13, 13])
  const grades = await Promise.all([1, 2, 3].map(async type => (await read(type)).pageInfo.total))
  expect(grades, 'one has no stars').toEqual([after.goodNum, after.middleNum, after.poorNum])
  expect(grades.reduce((sum, grade) => sum + grade)).toBe(12)
})

test('a buyer reviews once, with or without stars, and a like is taken back by the next tap', async () => {
  const [rider, nurse] = [await phone(people.rider), await phone(people.nurse)]
  const orderId = productOrderIn(at.received)
  const review = { orderId, lbCount: '很合手', lbBasicsCarCondition: 4, lbEvaluateUrl: ['/uploads/a.webp', 'https://elsewhere.example/b.webp'] }
  for (const [change, message] of [
    [{ lbCount: ' ' }, '请填写评价内容'], [{ lbCount: '长'.repeat(201) }, '评价内容不能超过200字'], [{ lbBasicsCarCondition: 9 }, '请选择1到5星'],
    [{ lbCount: '代开发票' }, '内容包含敏感词“代开发票”，请修改后再发布'],
  ] as const) expect(await rider(orderProductEvaluate, { ...review, ...change })).toMatchObject({ code: 500, message })
  expect((await rider(orderProductEvaluate, review)).code).toBe(200)
  expect(await rider(orderProductEvaluate, review)).toMatchObject({ code: 500, message: '您已评价' })

  const newest = async () => (await nurse(queryProductComments, { productId: '7015', pageNum: 0, pageSize: 1, type: 4, status: 1 })).result.pageInfo.list[0]!
  const { id, ...row } = await newest()
  expect(row).toMatchObject({ lb_user_name: '远方有风', lb_evaluate_url: '/uploads/a.webp', likeTotalNum: 0 })
  const likes = []
  for (const _ of ['like', 'unlike']) {
    await nurse(giveLikeOrCancelGiveLikeProductCommentLike, { userId: people.nurse, lbVehicleEvaluateId: id })
    likes.push((await newest()).giveLikeNum)
  }
  expect(likes).toEqual([1, 0])
})

test('the first address is the default until another one is; each is its owner’s alone', async () => {
  const [rider, other] = [await phone(people.rider), await phone(people.unsigned)]
  const userId = people.unsigned
  const form = { lbConsignee: '邵峰', lbMobile: '13800000018', lbProvince: '北京市', lbCity: '北京市', lbDistrict: '东城区', lbMinuteAddress: '东直门内大街1号' }
  const list = async () => (await other(queryAdderssByUserId, { lbUserId: userId, pageNum: 0, pageSize: 100 })).result!.list
  const byDefault = async () => (await other(queryDefaultAddressByUserId, { userId })).result?.lbConsignee
  for (const lbConsignee of ['甲', '乙']) await other(addProductAdderss, { ...form, lbConsignee, lbUserId: userId })
  const [first, second] = await list()
  expect(await byDefault()).toBe('甲')
  await other(updateAdderssDefaultById, { addressId: second!.id, userId })
  expect([await byDefault(), (await list()).map(({ lbIfDefault }) => lbIfDefault)]).toEqual(['乙', [2, 1]])
  await other(updateAdderssById, { ...form, lbConsignee: '丙', addressId: second!.id })
  expect(await byDefault()).toBe('丙')

  expect([
    await rider(updateAdderssById, { ...form, addressId: first!.id }), await rider(deleteAdderssById, { addressId: first!.id }),
    await rider(updateAdderssDefaultById, { addressId: first!.id }), await other(addProductAdderss, { ...form, lbMobile: '1380000001' }),
    await rider(queryAdderssByUserId, { lbUserId: userId }),
  ].map(({ code }) => code)).toEqual(Array(5).fill(500))
  await other(deleteAdderssById, { addressId: second!.id })
  expect([await byDefault(), (await list()).length]).toEqual([undefined, 1])
})

test('every user can call the mall’s service, a visitor can’t', async () => {
  const mobile = async (id?: string) => (await (await phone(id))(userInfo, { userId: config.mallService.id })).result.lbUser.lbMobile
  expect([await mobile(people.unsigned), await mobile()]).toEqual(['13800000022', null])
})

test('regions are looked up level by level', async () => {
  const visitor = await phone()
  const names = async (id?: string) =>
    (id ? await visitor(selectGaoDeCityOrDistrict, { id }) : await visitor(selectProvinceAddress, {})).result.map(({ name }) => name)
  expect([(await names()).length, await names('500000'), (await names('500100')).includes('城口县'), await names('全部')]).toEqual([34, ['重庆市'], true, []])
})
