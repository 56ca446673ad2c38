import { expect, test } from 'vitest'
import { people } from '../../../server/seed/people'
import { front, open, sentTo, shownPage, tap } from '../../../tests/support/app'
import { updateCar } from '../../api/user'
import { confirm, toast } from '../../platform/dialogs'

test('changes the basic data and nothing else', async () => {
  await open('pageA/freeUploadup/freeUploadup', { id: '2003', entrance: '2' }, { as: people.owner })
  expect(front().textContent).toMatch(/8.8%服务费端口.*ADV车/s)
  await tap('提交审核')
  expect(toast.asked).toEqual([['请先同意Quelmar平台《摩托车租赁居间合同》']])
  await tap('同意《摩托车租赁居间合同》')
  confirm.answers(true)
  await tap('提交审核')
  const [sent] = sentTo(updateCar)
  expect(sent).toMatchObject({ id: '2003', lbUploadingEntrance: '1', lbVehicleName: '鹿野 X500 落日橙', lng: expect.any(String) as string })
  expect(Object.keys(sent!)).not.toEqual(expect.arrayContaining([expect.stringMatching(/Price|Vendibility|Remark/)]))
  expect(confirm.asked).toMatchObject([[{ title: '提交成功', text: '平台将在24小时内完成车辆审核' }]])
  expect(shownPage()).not.toBe('pageA/freeUploadup/freeUploadup')
})
