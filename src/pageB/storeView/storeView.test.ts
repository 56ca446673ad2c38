/*
 * Runs a merchant's console with its stores, branches and staff, and the pages it leads to for
 * opening or editing a branch, picking its principal and adding people. Most tests start from
 * console(), tap their way through tabs and forms, and compare the requests sent with what the
 * screen shows. Staff is written straight into the database by hire() where a list must be longer
 * than one page. Changes in the database during a test play the part of another phone.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { branchId, people } from '../../../server/seed'
import { merchantEmployees, users } from '../../../server/tables'
import {
  addBranch, addEmployee, deleteEmployee, selectBranch, selectById, selectByAllMerchantId, selectByMerchantId, selectMerchantByLeaseVehicle,
  updateBranch, updateMerchantType,
} from '../../api/merchant'
import { confirm, toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

/**
 * Hides the global console throughout this module. Status '1' shows a single store without the
 * branch tab; '2' is used for a merchant with several.
 */
const console = (as: string = people.merchantA, storeid = '501', status = '2') => open('pageB/storeView/storeView', { storeid, status }, { as })
const tabs = () => screen().getAllByRole('tab').map(tab => tab.textContent.trim())
/**
 * The page numbers asked for, in order; these lists start at 0.
 */
const pages = (sent: Record<string, string>[]) => sent.map(({ pageNo }) => pageNo)

/**
 * Person n gets the id 77n, so 员工2 is 772. Seconds start at 10 to keep two digits, which makes the
 * text order follow n; beyond 50 people they would pass 59.
 */
function hire(count: number, merchantId: string) {
  const names = Array.from({ length: count }, (_, n) => `员工${n}`)
  db.insert(users).values(names.map((lbName, n) => ({ id: `77${n}`, lbName, lbMobile: `1390000${1000 + n}`, lbAuthStatus: 2 }))).run()
  db.insert(merchantEmployees).values(names.map((_, n) => ({ merchantId, userId: `77${n}`, createTime: `2026-01-01 00:00:${10 + n}` }))).run()
}

test('a single store becomes one of several, once', async () => {
  await console(people.merchantB, '502', '1')
  expect([tabs(), screen().queryByText('商户宣传')]).toEqual([['店铺', '员工'], null])
  await tap('转为多店管理')
  await tap('确定切换')
  expect(sentTo(updateMerchantType)).toEqual([{ id: '502', merchantName: '浦江骑行', ownerName: '顾思齐', userId: people.merchantB }])
  // Comparing the whole list of toasts shows that there was just one.
  expect([tabs(), screen().queryByText('转为多店管理'), toast.asked]).toEqual([['店铺', '分店', '员工'], null, [['操作成功']]])
  await tap('分店')
  expect(front().textContent).toContain('还没有分店')
  await tap('创建分店')
  expect(openPage.asked).toEqual([['pageB/addBranch/addBranch', { storeId: '502', status: '0', name: '浦江骑行' }]])
})

// For a grade of 3 with isAreaPartner 2 the last number settles it: 3 may, 2 may not.
test.each([
  ['grade A', 1, 1, 1, true], ['grade B', 2, 1, 2, false], ['an area partner', 3, 2, 3, true], ['half an area partner', 3, 2, 2, false],
])('%s decides whether a merchant may promote itself', async (_, merchantGrade, isAreaPartner, isMerchant, may) => {
  fails(selectById, { body: { code: 200, result: { lbMerchant: { id: '501', merchantName: '', ownerName: '' }, merchantGrade, isAreaPartner, isMerchant } } })
  await console()
  expect(screen().queryByText('商户宣传') !== null).toBe(may)
})

test('the staff comes page by page, without the owner, and begins anew when somebody has been removed', async () => {
  hire(22, '501')
  await console()
  await tap('员工')
  await toEnd()
  await toEnd()
  // One more than needed: page 2 wasn't full, so reaching the end again asks for nothing.
  await toEnd()
  expect(pages(sentTo(selectByAllMerchantId))).toEqual(['0', '1', '2'])
  const names = () => Array.from(front().querySelectorAll('.staff-card b'), name => name.textContent)
  // 22 hired and two who were there before make 24; the set proves that no page repeats anybody.
  expect([names().length, new Set(names()).size, names().includes('赵北川')]).toEqual([24, 24, false])

  // The first answer keeps the person and sends nothing. The second removes 员工0, and the list
  // starts over with ten people from 员工1. The third meets somebody who is already gone.
  confirm.answers(false, true, true)
  await tap(screen().getAllByText('狠心踢出')[0]!)
  expect(sentTo(deleteEmployee)).toEqual([])
  await tap(screen().getAllByText('狠心踢出')[0]!)
  expect([toast.asked.at(-1), names().length, names()[0]]).toEqual([['踢出成功'], 10, '员工1'])
  // 771 is 员工1, still on the screen but no longer in the table; the refusal must refresh the list
  // all the same.
  db.delete(merchantEmployees).where(eq(merchantEmployees.userId, '771')).run() // on another phone
  await tap(screen().getAllByText('狠心踢出')[0]!)
  expect([toast.asked.at(-1), names()[0]]).toEqual([['该员工已离开'], '员工2'])

  await tap(screen().getAllByLabelText('查看管理的车辆')[0]!)
  goBack()
  await calm()
  await tap(screen().getAllByLabelText('查看创造的收益')[0]!)
  expect(openPage.asked).toEqual([
    ['pageD/storeSubbranchGarage/personCar', { status: '0', userinfo: '{"user_id":"772","user_name":"员工2"}' }], // no ID number
    ['pageD/storeSubbranchGarage/earnings', { status: '3', userid: '772', title: '员工2' }],
  ])
})

test('a branch is opened with somebody of the staff, or with anybody whose data are known', async () => {
  await console()
  await tap('分店')
  await tap('创建分店')
  await type('请输入分店名称', '房山店')
  await tap('选择负责人')
  // Only 17 digits are required, since the last place of an ID number can be an X.
  expect(Array.from(front().querySelectorAll('.card'), card => card.textContent.trim())[2]).toMatch(/^夏禾 员工\s*北川机车俱乐部-通州店\s*手机号码：13800000024\s*身份证号码：\d{17}/)
  await tap('夏禾')
  expect(front().textContent).toContain('夏禾')

  await tap('选择负责人')
  await tap('直接添加负责人')
  confirm.answers(true)
  await tap('确认添加')
  // The empty form is refused first, so the same button is seen to work only once the data are
  // there.
  expect(confirm.asked.at(-1)).toEqual([expect.objectContaining({ title: '添加失败' })])
  await type('请输入负责人姓名', '马晓东')
  await type('请输入负责人联系方式', '13800000014')
  // Name and phone number were typed before the reload and must outlast it; only the ID number is
  // typed afterwards.
  await reload() // while the user looked for the number elsewhere
  await type('请输入负责人身份证号码', db.select().from(users).all().find(({ id }) => id === people.courier)!.lbIdCard!)
  confirm.answers(true)
  await tap('确认添加')
  expect([shownPage(), front().textContent]).toEqual(['pageB/addBranch/addBranch', expect.stringContaining('马晓东')])

  vi.useFakeTimers()
  await tap(screen().getByRole('button', { name: '创建分店' }))
  // The typed 房山店 goes out with the merchant's name in front, and the user is the person whose
  // data were entered.
  expect(sentTo(addBranch)).toEqual([{ merchantName: '北川机车俱乐部-房山店', ownerName: '马晓东', userId: people.courier, merchantId: '501' }])
  for (const wait of [1500, 100]) { // until the page is left, and the one below drawn
    vi.advanceTimersByTime(wait)
    await calm()
  }
  // The second request shows that the list was fetched anew on return.
  expect(sentTo(selectBranch)).toHaveLength(2)
  expect(front().textContent).toContain('马晓东 13800000014')
})

test('a branch keeps its name when only the principal is another; a refused one is explained', async () => {
  await console()
  await tap('分店')
  await tap('编辑')
  // The refusal has a code of its own, and its message appears in a dialog instead of a toast.
  fails(updateBranch, refusal('该用户已加入其他商家', 428))
  confirm.answers(true)
  await tap('确认编辑')
  expect(confirm.asked.at(-1)![0].text).toBe('该用户已加入其他商家')
  fails(updateBranch)
  await tap('确认编辑')
  expect(toast.asked).toEqual([['编辑成功']])
  // Nothing was typed, yet the request carries the full name and the present principal next to the
  // branch's id.
  expect(sentTo(updateBranch).at(-1)).toEqual({ id: branchId, merchantName: '北川机车俱乐部-通州店', ownerName: '丁海', userId: people.principal, merchantId: '501' })
})

test('a branch that nobody runs yet has neither the viewer’s motorcycles nor the principal who was picked for another', async () => {
  await open('pageB/selectPrincipal/selectPrincipal', { id: '501' }, { as: people.merchantA })
  // Leaves a picked principal behind with no branch form to take it; the edit form opened later
  // must not pick it up.
  await tap('夏禾') // the branch itself had been left
  fails(selectBranch, { body: { code: 200, result: { merchantList: { list: [{ id: '9', merchant_id: '501', merchant_name: '新店', user_id: null }], total: 1 } } } })
  void openPage('pageB/storeView/storeView', { storeid: '501', status: '2' })
  await calm()
  await tap('分店')
  await tap('编辑')
  expect(front().textContent).not.toContain('夏禾')
  goBack()
  await calm()
  await tap('店铺车辆')
  await reload()
  // One request before the reload and one after it: both send an empty user, not the viewer's id,
  // which would list the viewer's own motorcycles.
  expect(sentTo(selectMerchantByLeaseVehicle).map(({ userId }) => userId)).toEqual(['', ''])
})

test('somebody is added to the store chosen last', async () => {
  await console()
  await tap('员工')
  await tap('新增员工')
  // Two picks in a row, index 0 and then 1; the request must name the second, the branch.
  pickColumns.answers([0], [1])
  await tap('选择分店')
  await tap('选择分店')
  confirm.answers(true)
  await tap('确认添加')
  expect([confirm.asked.at(-1)![0].text, sentTo(addEmployee)]).toEqual(['未找到该用户，请核对信息', []])
  await type('请输入员工姓名', '马晓东')
  await type('请输入员工手机号', '13800000014')
  await tap('确认添加')
  expect([toast.asked, sentTo(addEmployee)]).toEqual([[['添加成功']], [{ userId: people.courier, merchantId: branchId }]])
})

test('a branch’s staff is counted before its last page has come', async () => {
  hire(10, branchId)
  await open('pageB/storeView/employeesNum', { storeId: branchId, name: '通州店' }, { as: people.merchantA })
  // Ten hired and two already there make 12, though only page 0 has been asked for: the number
  // can't come from counting the cards loaded.
  expect([pages(sentTo(selectByMerchantId)), front().textContent]).toEqual([['0'], expect.stringContaining('员工数量：12人')])
  await expect.poll(() => screen().getByRole('heading', { level: 1 }).textContent).toBe('通州店员工')
  await tap('添加员工')
  // The store is already settled on this way in, so there is nothing to choose.
  expect([openPage.asked, screen().queryByText('选择分店')]).toEqual([[['pageB/storeView/addPerson', { status: '1', storeId: branchId, title: '通州店' }]], null])
})
