import { expect, test } from 'vitest'
import { openPage } from '../../platform/pages'
import { front, open, tap } from '../../../tests/support/app'

test.each([
  ['pages/login/APPlogin', '《zu服务协议》', '/html/user_agreement.html?ver=2'],
  ['pages/login/APPlogin', '《Quelmar隐私政策》', '/html/privacy_policy.html'],
  ['pageD/mySet/mySet', '服务协议', '/html/user_agreement.html?ver=2'],
  ['pageD/mySet/mySet', '隐私协议', '/html/privacy_policy.html'],
] as const)('on %s "%s" opens the document of that name', async (page, link, path) => {
  await open(page)
  await tap(link)
  expect(front().querySelector('iframe')?.src).toBe(location.origin + path)
})

/** How many numbered clauses stand below each heading and title. */
const clauses = () => {
  const counts: number[] = []
  for (const { className, textContent } of front().querySelectorAll('.agreement p')) {
    if (['heading', 'centred'].includes(className)) counts.push(0)
    else if (/^\d+、/.test(textContent)) counts[counts.length - 1]!++
  }
  return counts
}

test.each([
  ['pageE/contract/basicSecurity', '摩托车租赁合同', [0, 3, 5, 22, 0, 3, 3, 7, 2, 7, 3, 0]],
  ['pageE/contract/compensationGuarantee', '摩托车租赁居间合同', [13, 9, 2, 2, 0, 0, 4, 2]],
  ['pageE/contract/fullSettlement', '摩托车租赁居间合同', [15, 8, 2, 6, 0, 2]],
  ['pageE/shuaiche', '摔车保障服务协议', [3, 0, 17, 3, 0]],
  ['pageE/hetong', '摩托车买卖居间服务协议', [5, 5, 4, 0]],
  ['pageE/sellHt/sellHt', '摩托车买卖居间服务协议', [5, 5, 4, 0]],
  ['pageD/hetong/suixing', '免责协议', [0, 3, 16, 5, 0]],
  ['pageD/hetong/zijia', '免责协议', [0, 3, 16, 5, 0]],
] as const)('%s is "%s", whole and with its blanks empty', async (page, title, counts) => {
  await open(page, { orderId: '3001' })
  expect([...front().querySelectorAll('h1')].map(bar => bar.textContent)).toEqual([title])
  expect(clauses()).toEqual(counts)
  expect(front().textContent).toMatch(/____年|__ 年/)
})

test('a protection tier leads to the form of its port; an unknown one explains nothing', async () => {
  await open('pageE/contract/guarantee', { id: '2', title: '2万赔付保障' })
  expect(front().textContent).toMatch(/2万赔付保障.*20000元.*“基础保障”/)
  await tap('上传车辆')
  expect(openPage.asked.at(-1)).toEqual(['pageA/freeUpload/freeUpload', { entrance: '2' }])
  await open('pageE/contract/guarantee', { id: '7', title: '保障' })
  expect(front().querySelectorAll('li')).toHaveLength(0)
})
