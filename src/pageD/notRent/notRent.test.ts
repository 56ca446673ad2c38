import { expect, test } from 'vitest'
import { people } from '../../../server/seed/people'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { addOrUpdateCarNotTime, updateCarNotTenantableTime } from '../../api/user'
import { pickDate } from '../../platform/datePicker'
import { confirm, toast } from '../../platform/dialogs'
import { pickColumns } from '../../platform/pickers'

const told = () => toast.asked.at(-1)?.[0]
const at = (month: number, day: number) => new Date(new Date().getFullYear() + 2, month - 1, day, 8, 30)
const year = new Date().getFullYear() + 2

test('an owner adds a period, changes it and takes it out', async () => {
  await open('pageD/notRent/notRent', { ifMerchant: '1' }, { as: people.teacher })
  await tap('添加不可租时间')
  expect(told()).toBe('请先选择要设置的车辆')
  pickColumns.answers([0])
  await tap('选择车辆')
  expect(front().textContent).not.toContain('该车不可租用时间')

  await tap('添加不可租时间')
  await tap('确认添加')
  expect(told()).toBe('请设置开始时间')
  pickDate.answers(at(5, 2), at(5, 2), at(5, 9))
  await tap('开始时间')
  await tap('结束时间')
  await tap('确认添加')
  expect([told(), sentTo(addOrUpdateCarNotTime)]).toEqual(['结束时间应大于开始时间', []])
  await tap('结束时间')

  fails(addOrUpdateCarNotTime, refusal('该时间段内已有租客付款的订单，请重新选择', 222))
  confirm.answers(true)
  await tap('确认添加')
  expect(confirm.asked).toEqual([[expect.objectContaining({ title: '温馨提示', text: '该时间段内已有租客付款的订单，请重新选择' })]])
  fails(addOrUpdateCarNotTime)
  await tap('确认添加')
  expect(sentTo(addOrUpdateCarNotTime).at(-1)).toMatchObject({ startTime: `${year}-05-02 08:30:00`, endTime: `${year}-05-09 08:30:00` })
  await expect.poll(shownPage).toBe('pageD/notRent/notRent')
  await calm()
  expect(front().textContent).toContain(`${year}-05-02 08:30`)

  await tap('编辑')
  pickDate.answers(at(5, 11))
  await tap('结束时间')
  await tap('确认修改')
  expect(sentTo(updateCarNotTenantableTime)).toMatchObject([{ startTime: `${year}-05-02 08:30:00`, endTime: `${year}-05-11 08:30:00` }])
  await expect.poll(shownPage).toBe('pageD/notRent/notRent')
  await calm()
  expect(front().textContent).toContain(`${year}-05-11 08:30`)

  await tap('删除')
  expect([told(), screen().queryByText('该车不可租用时间')]).toEqual(['删除成功', null])
})
