import { expect, test } from 'vitest'
import { fails, front, open, screen, sentTo, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { proposerIllegalDeposit } from '../../api/order'
import { queryDeposit, userInfo } from '../../api/user'
import { confirm } from '../../platform/dialogs'

const openDeposits = (as: string) => open('pageD/deposit/deposit', {}, { as })
const button = '申请退违押'

test('a held violation deposit can be asked for, once at a time; without one, or with the figures unknown, there is no button', async () => {
  await openDeposits(people.rider)
  expect(front().textContent).toContain('1500(元)可退违章押金:')
  confirm.answers(true)
  screen().getByText(button).click()
  await tap(button)
  expect(sentTo(proposerIllegalDeposit)).toHaveLength(1)
  expect(confirm.asked[0]?.[0].title).toBe('申请成功')

  await openDeposits(people.banned)
  expect(front().textContent).toContain('0(元)可退违章押金:')
  expect(screen().queryByText(button)).toBeNull()
  fails(queryDeposit, 'offline')
  await openDeposits(people.rider)
  expect(screen().queryByText(button)).toBeNull()
  expect(screen().getByText('加载失败，点击重试')).toBeTruthy()
})

test('its lines add up to what the mine tab says', async () => {
  await openDeposits(people.rider)
  const lines = [...front().textContent.matchAll(/押金：(\d+)\(元\)/g)].map(([, yuan]) => Number(yuan))
  const { result } = await userInfo({ userId: people.rider })
  expect(lines).toHaveLength(3)
  expect(lines.reduce((sum, yuan) => sum + yuan)).toBe(result.lbDeposit)
})
