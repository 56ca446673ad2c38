import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { vehicles } from '../../../server/tables'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import { agreeTransfer, delmycarelist, dupmycarelist, mycarelist, updateCarEntrance, vehicleTransfer } from '../../api/myCar'
import { actionSheet, confirm, toast } from '../../platform/dialogs'
import { openPage, pressBack } from '../../platform/pages'
import { menuOf, stateOf } from '../../shared/garage/rules'

const told = () => toast.asked.at(-1)?.[0]
const garage = (as: string = people.teacher) => open('pageD/myGarage/myGarage', {}, { as })
/** Chooses an entry of the first row's menu. */
async function choose(entry: string) {
  actionSheet.answers(menuOf({ lb_vehicle_audit: 2, lb_if_rent: 1, lb_if_only_sell: null, lb_is_shelf: entry === '上架' ? 2 : 1 }, 1).indexOf(entry as '上架'))
  await tap(screen().getAllByLabelText('更多操作')[0]!)
}

test.each([
  [1, 1, 1, '审核中', '审核中'],
  [2, 1, 2, '出租中', '已上架'],
  [2, 1, 1, '已上架', '已上架'],
  [2, 2, 1, '已下架', '已下架'],
  [3, 1, 1, '审核未通过', '审核中'],
  [3, 2, 1, '审核未通过', '已下架'],
])('review %i, shelf %i, rent %i read "%s" among those for rent, "%s" among those for sale', (lb_vehicle_audit, lb_is_shelf, lb_if_rent, ...words) => {
  const row = { lb_vehicle_audit, lb_is_shelf, lb_if_rent, lb_if_only_sell: null }
  expect([stateOf(row, 1), stateOf(row, 2)]).toEqual(words)
})

test('a motorcycle that is only for sale is neither given away nor charged for', () => {
  const row = { lb_vehicle_audit: 2, lb_is_shelf: 2, lb_if_rent: 1, lb_if_only_sell: 1 }
  expect(menuOf(row, 2)).toEqual(['上架', '删除车辆', '修改车辆信息'])
})

test('off the shelf and back, with another fee, and not deleted without the reason', async () => {
  await garage()
  expect(front().textContent).toContain('出租车辆数量：2')
  confirm.answers(false, true)
  await choose('下架')
  expect(sentTo(dupmycarelist)).toEqual([])
  await choose('下架')
  expect([told(), screen().getAllByText('已下架')]).toEqual(['下架成功', [expect.anything()]])
  await choose('上架')
  expect([told(), screen().queryByText('已下架')]).toEqual(['上架成功', null])

  await choose('调整服务费')
  await tap('18.8%服务费')
  await tap('确定')
  expect([told(), sentTo(updateCarEntrance)]).toEqual(['修改成功', [expect.objectContaining({ uploadingEntrance: '2' })]])
  expect(front().textContent).toContain('18.8%')

  fails(delmycarelist, refusal('该车辆还有未完成的订单，暂不能删除'))
  await choose('删除车辆')
  expect(told()).toBe('该车辆还有未完成的订单，暂不能删除')
  fails(delmycarelist)
  await choose('删除车辆')
  expect(front().textContent).toContain('出租车辆数量：1')
})

test.each([
  [1, 'pageA/freeUpload/freeUpload', '车辆押金'],
  [2, 'pageE/uploadSellCar/uploadSellCar', '租车信息请输入押金'],
] as const)('to give up the service fee takes a deposit: the form of kind %i asks for it', async (lbIfVendibilityRentable, form, asked) => {
  db.update(vehicles).set({ lbDeposit: null, lbUploadingEntrance: 1, lbIfOnlySell: 2, lbDiscountsId: '2', lbIfVendibilityRentable })
    .where(eq(vehicles.lbUploadingUserId, people.teacher)).run()
  await garage()
  await choose('调整服务费')
  await tap('免平台服务费')
  await tap('确定')
  expect([shownPage(), sentTo(updateCarEntrance)]).toEqual([form, []])
  expect(front().textContent).toContain(asked)
})

test('a gift: the giver reads why it failed and tries again, the friend accepts', async () => {
  await garage(people.student)
  await choose('转移车辆')
  await tap('确定转移')
  expect(told()).toBe('请输入对方的姓名')
  await type('请输入对方的姓名', '方')
  await type('请输入对方的身份证号码', '110101198301010009')
  await type('请输入对方的手机号码', '13800000008')
  confirm.answers(true, true)
  await tap('确定转移')
  expect(confirm.asked).toMatchObject([[{ title: '转移失败', text: '身份信息不匹配,转移车辆失败,请重新填写信息再次提交' }]])
  fails(vehicleTransfer, refusal('', 200))
  await tap('确定转移')
  expect(confirm.asked.at(-1)).toMatchObject([{ title: '提交成功', text: '请等待新车辆归属人“方”同意 车辆转移申请' }])

  const gift = { id: '7', lb_vehicle_name: 'M125', lb_vehicle_plate: '粤A·7', transferState: 1, transfer_id: '70', transfer_wechat_name: null, transfer_name: '豪仔' }
  fails(mycarelist, { body: { code: 200, result: { list: [gift], total: 1, pages: 1 } } })
  fails(agreeTransfer, refusal('', 200))
  await garage()
  expect(front().textContent).toContain('用户豪仔赠送了您一辆车牌号码为粤A·7的车，是否接收？')
  expect(screen().queryByLabelText('更多操作')).toBeNull()
  await tap('确认接收')
  expect([told(), sentTo(agreeTransfer)]).toEqual(['操作成功', [{ transfeerId: '70', vehicleId: '7' }]])
})

test('each setting opens its page for this motorcycle, and the list stays where it is', async () => {
  await garage(people.merchantA)
  expect(front().textContent).toContain('员工通州老丁于')
  await toEnd()
  await toEnd()
  expect(told()).toBe('已到底')
  expect(sentTo(mycarelist).map(({ pageNo }) => pageNo)).toEqual(['1', '2'])
  const last = screen().getAllByText('起租天数').at(-1)!
  await tap(last)
  expect([shownPage(), openPage.asked.at(-1)]).toEqual(['pageA/perfectInfo/perfectInfo', ['pageA/perfectInfo/perfectInfo', expect.objectContaining({ day: expect.any(String) as string })]])
  void pressBack()
  await calm()
  expect([shownPage(), last.isConnected]).toEqual(['pageD/myGarage/myGarage', true])
})
