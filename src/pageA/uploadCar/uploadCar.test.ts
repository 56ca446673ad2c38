import { expect, test } from 'vitest'
import { people, type Person } from '../../../server/seed/people'
import { calm, fails, front, open, refusal, shownPage, tap } from '../../../tests/support/app'
import { queryIfJoinMerchant, queryLbUserById } from '../../api/user'
import { confirm } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'

const opened = () => openPage.asked.at(-1)
const form = (entrance: string, vehicleStatis: string) => ['pageA/freeUpload/freeUpload', { entrance, vehicleStatis }]

test.each<[Person, string | undefined, string, string]>([
  ['owner', undefined, '此车属于您的个人车辆车辆将进入我的车库', ''],
  ['owner', '4', '您属于商家员工车辆将进入商家车库', '1'],
  ['owner', '5', '个人车库商家车库', ''],
  ['merchantA', '5', '您属于A级商家车辆将进入商家车库', '1'],
  ['partner', '0', '您属于区域合伙人车辆将进入商家车库', '1'],
])('%s from entry %s reads "%s"', async (who, ifMerchant, text, garage) => {
  await open('pageA/uploadCar/uploadCar', ifMerchant ? { ifMerchant } : {}, { as: people[who] })
  expect(front().textContent).toContain(text)
  await tap('下一步')
  expect(opened()).toEqual(form('1', garage))
})

test('a private owner needs a merchant for the merchant garage', async () => {
  fails(queryIfJoinMerchant, { body: { code: 200, message: '', result: null } })
  await open('pageA/uploadCar/uploadCar', { ifMerchant: '5' }, { as: people.owner })
  await tap('商家车库')
  confirm.answers(false, true)
  await tap('下一步')
  expect(opened()).toBeUndefined()
  await tap('下一步')
  expect(opened()).toEqual(['pageB/merchantsManage/merchantsManage'])
  fails(queryIfJoinMerchant, { body: { code: 200, message: '', result: { type: 2 } } })
  await open('pageA/uploadCar/uploadCar', { ifMerchant: '5' }, { as: people.owner })
  await tap('商家车库')
  await tap('下一步')
  expect(opened()).toEqual(form('1', '1'))
})

test('the guarantee of a port is shown, and the port stays chosen', async () => {
  await open('pageA/uploadCar/uploadCar', {}, { as: people.owner })
  await tap('8.8%服务费端口')
  await tap('享《2万赔付保障》')
  expect(opened()).toEqual(['pageE/contract/guarantee', { id: '2', title: '2万赔付保障' }])
  goBack()
  await calm()
  await tap('下一步')
  expect(opened()).toEqual(form('2', ''))
})

test('nobody goes on without a verified name, or without an account', async () => {
  await open('pageA/uploadCar/uploadCar', {}, { as: people.unverified })
  await tap('下一步')
  await tap('立即认证')
  expect(opened()).toEqual(['pageA/map/attestationId'])
  fails(queryLbUserById, refusal('登录已失效，请重新登录', 101))
  await open('pageA/uploadCar/uploadCar', {}, { as: people.owner })
  expect(shownPage()).toBe('pages/login/APPlogin')
})
