import { expect, test } from 'vitest'
import { fails, front, open, sentTo, tap } from '../../../tests/support/app'
import { merchantIntroduce, type MerchantIntroduction } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'

const openMerchant = (query = {}) => open('pageE/shopIntroduce/shopIntroduce', query)

test('a merchant with its counts, then its blocks in their order', async () => {
  const { result } = await merchantIntroduce({ merchantId: '501' })
  const section = [[4, '/v.mp4'], [2, '标题'], [3, '/a.webp'], [1, '正文']].map(([section_type, section_content]) => ({ section_type, section_content }))
  fails(merchantIntroduce, { body: { code: 200, message: '', result: { ...result, section, lb_merchant_grade: null } as MerchantIntroduction } })
  await openMerchant({ id: '501' })
  expect(front().textContent).toContain(`北川机车俱乐部C级商家他的车辆${result.vehicleNum}`)
  expect([...front().querySelector('article')!.children].map(block => block.tagName)).toEqual(['VIDEO', 'P', 'IMG', 'P'])
})

test('a private owner has none; without a network there is another try', async () => {
  await openMerchant()
  expect([sentTo(merchantIntroduce), toast.asked]).toEqual([[], []])

  fails(merchantIntroduce, 'offline')
  await openMerchant({ id: '502' })
  await tap('加载失败，点击重试')
  expect(sentTo(merchantIntroduce)).toHaveLength(2)
})

test.each([
  ['[{"service_name":"紧急救援","service_introduce":"免费拖车"}]', '紧急救援免费拖车'],
  ['[]', '暂无数据~'],
  ['[{', '暂无数据~'],
])('the services %s', async (list, text) => {
  await open('pageE/introduce/introduce', { list })
  expect(front().textContent).toContain(text)
})
