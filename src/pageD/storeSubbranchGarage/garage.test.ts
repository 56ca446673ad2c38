import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { db } from '../../../server/database'
import { bikes, branchId, people } from '../../../server/seed'
import { merchantEmployees, merchantSections, users, vehicles, vehicleTransfers } from '../../../server/tables'
import { calm, fails, front, open, refusal, screen, sentTo, tap, toEnd, type } from '../../../tests/support/app'
import { selectByMerchantId, selectDetailsById, selectEmployeeByLeaseVehicle, selectMerchantByLeaseVehicle } from '../../api/merchant'
import { merchantAgreeFer, merchantTransfer } from '../../api/myCar'
import { actionSheet, confirm, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { inGarage, menuOf } from './storeRules'

const home = (as: string) => open('pageD/storeSubbranchGarage/storeSubbranchGarage', {}, { as })
const text = () => front().textContent
const nowhere = '您未创建商家，也未加入商家'

test('a principal looks after a store, staff after what is their own, and each number leads on', async () => {
  await home(people.principal)
  expect(text()).toMatch(/北川机车俱乐部-通州店我的身份：店铺负责人.*A级商家/)
  for (const number of ['员工数量>', '车辆数量>', '分店收益>']) {
    await home(people.principal)
    await tap(number)
  }
  await home(people.clerk)
  expect(text()).toContain('我的身份：员工')
  for (const number of ['我负责的车辆>', '我创造的收益>', '上传新车辆']) {
    await home(people.clerk)
    await tap(number)
  }
  const path = 'pageD/storeSubbranchGarage/'
  expect(openPage.asked).toEqual([
    [`${path}employeesNum`, { storeId: branchId }], [`${path}personCar`, { status: '3', storeId: branchId }], [`${path}earnings`, { status: '4', storeId: branchId }],
    [`${path}personCar`, { status: '2' }], [`${path}earnings`, { status: '2' }], ['pageA/uploadCar/uploadCar', { ifMerchant: '4' }],
  ])
})

test('only the back end can say that somebody works nowhere', async () => {
  fails(selectDetailsById, refusal('请稍后再试'))
  await home(people.rider)
  expect(text()).toMatch(/请稍后再试重试$/)
  for (const result of [null, '']) {
    fails(selectDetailsById, { body: { code: 200, message: '', result } })
    await home(people.rider)
    expect([text(), screen().queryByText('上传新车辆')]).toEqual([expect.stringContaining(nowhere), null])
  }
})

test.each([
  ['an area partner of another role', { lbIfMerchant: 3, employee_type: 5 }, /我的身份：员工.*区域合伙人/],
  ['no known grade, services or introduction', { lbMerchantGrade: 4, employee_type: 2, serviceList: null, sectionList: undefined }, /C级商家/],
])('a store with %s', async (_, details, shown) => {
  fails(selectDetailsById, { body: { code: 200, message: '', result: { merchant_id: '1', branchName: '店', merchantName: '商家', lbIfMerchant: 2, ...details } } })
  await home(people.clerk)
  expect(text()).toMatch(shown)
  expect(screen().queryByText('我负责的车辆>') !== null).toBe(details.employee_type === 2)
  await tap('商家服务')
  expect(text()).toContain('暂无数据~')
})

test('the way to a new motorcycle floats above a short introduction, and follows a long one', async () => {
  const floats = () => front().querySelector('.bottom-bar') !== null
  await home(people.clerk)
  expect(floats()).toBe(false)
  await tap('商家服务')
  expect(floats()).toBe(true)
  db.delete(merchantSections).where(eq(merchantSections.merchantId, '501')).run()
  await home(people.clerk)
  expect(floats()).toBe(true)
})

test('a store’s staff, page by page, managers first', async () => {
  db.insert(users).values(Array.from({ length: 18 }, (_, n) => ({ id: `77${n}`, lbName: `员工${n}` }))).run()
  db.insert(merchantEmployees).values(Array.from({ length: 18 }, (_, n) => ({ merchantId: branchId, userId: `77${n}` }))).run()
  await open('pageD/storeSubbranchGarage/employeesNum', { storeId: branchId }, { as: people.principal })
  expect(text()).toMatch(/该店员工数量：20人店长：（1人）丁海\(我\).*员工：（9人）/)
  await toEnd()
  await toEnd()
  expect([text().includes('（19人）'), sentTo(selectByMerchantId).map(({ pageNo }) => pageNo)]).toEqual([true, ['0', '1']])
})

// --- motorcycles ---------------------------------------------------------------------------------

const cars = (query: object, as: string = people.principal) => open('pageD/storeSubbranchGarage/personCar', { ...query }, { as })
const page = { pageNo: '0' }

test.each([
  ['one of the staff', { status: '0', userinfo: JSON.stringify({ user_id: people.clerk, user_name: '夏禾' }) }, '夏禾负责的车辆', { userId: people.clerk, pageSize: '5', ...page }],
  ['a branch', { status: '1', storeId: branchId, name: '通州店', id: people.principal }, '通州店的车辆', { merchantId: branchId, userId: people.principal, pageSize: '10', ...page }],
  ['the user', { status: '2' }, '我负责的车辆', { userId: people.principal, pageSize: '5', ...page }],
  ['the user’s store', { status: '3', storeId: branchId }, '商家车辆', { merchantId: branchId, userId: people.principal, pageSize: '10', ...page }],
])('the motorcycles of %s', async (_, query, title, sent) => {
  vi.useFakeTimers()
  await cars(query)
  vi.advanceTimersByTime(1500)
  await calm()
  expect(document.body.textContent).toContain(title)
  expect([...sentTo(selectMerchantByLeaseVehicle), ...sentTo(selectEmployeeByLeaseVehicle)]).toEqual([sent])
  expect(text().includes('上传')).toBe('merchantId' in sent)
})

test('a reply without motorcycles can be asked for again', async () => {
  fails(selectMerchantByLeaseVehicle, { body: { code: 200, message: '' } })
  await cars({ status: '3', storeId: branchId })
  expect(text()).toContain('加载失败，点击重试')
})

test.each([
  ['staff, what a colleague has published', people.clerk, 1, false], ['staff, their own', people.principal, 1, true],
  ['a merchant', people.clerk, 2, true], ['an area partner', people.clerk, 3, true],
])('who gives a motorcycle away: %s', (_, lb_uploading_user_id, role, may) => {
  expect(menuOf({ lb_is_shelf: 2, lb_uploading_user_id }, people.principal, role)).toEqual(['上架', '修改车辆', ...may ? ['转移车辆'] : []])
})

test('what the operator’s rows say is set reads so', () => {
  const none = { lb_vehicle_configuration: '', isProporttion: 0, lb_dao_qiang: '', lb_car_damage_insurance: '', lb_tertium_quid: '', lb_riding_accident: '' }
  const row = (changes: object) => inGarage({ ...none, ...changes } as Parameters<typeof inGarage>[0])
  expect(row({})).toMatchObject({ peizhi: 2, baoxian: 1, lb_if_discounts: 1 })
  expect(row({ lb_vehicle_configuration: '[]', lb_tertium_quid: '12', isProporttion: 1 })).toMatchObject({ peizhi: 1, baoxian: 2, lb_if_discounts: 2 })
})

test('off the shelf, given away, and a gift accepted, each by the store’s own request', async () => {
  db.insert(vehicleTransfers).values({ vehicleId: '2005', giverId: people.collector, receiverId: people.clerk }).run()
  await cars({ status: '2' }, people.clerk)
  expect(text()).toContain('用户旧时光车房赠送了您一辆')
  await tap('确认接收')
  expect([toast.asked.at(-1)?.[0], sentTo(merchantAgreeFer)]).toEqual(['操作成功', [expect.objectContaining({ vehicleId: '2005' })]])
  expect(text()).toContain('出租车辆数量：2')

  const choose = async (entry: string) => {
    actionSheet.answers(['下架', '修改车辆', '转移车辆'].indexOf(entry))
    await tap(screen().getAllByLabelText('更多操作').at(-1)!)
  }
  confirm.answers(true, true)
  await choose('下架')
  expect(confirm.asked).toMatchObject([[{ text: '下架此车辆将会从您的数据列表删除此车辆，确定删除吗？', confirmText: '确认下架' }]])
  expect(db.select().from(vehicles).where(eq(vehicles.id, bikes.ofClerk)).get()!.lbIsShelf).toBe(2)
  await choose('转移车辆')
  await type('请输入对方的姓名', '方明')
  await type('请输入对方的身份证号码', '110101')
  await type('请输入对方的手机号码', '13800000008')
  await tap('确定转移')
  expect([sentTo(merchantTransfer).length, confirm.asked.at(-1)]).toEqual([1, [expect.objectContaining({ title: '转移失败' })]])
})
