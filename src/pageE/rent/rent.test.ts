import { expect, test, vi } from 'vitest'
import { bikes, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, shownPage, tap } from '../../../tests/support/app'
import { selectSecondVehicle } from '../../api/usedCar'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

const invite = (vehicleId: string) => open('pageE/rent/rent', { vehicleId }, { as: people.rider })
const shown = () => front().textContent.replace(/\s+/g, '')

test('tells what the ride costs and leads to it', async () => {
  await invite(bikes.usedForBoth)
  expect(shown()).toContain('踏板车车辆押金额：2000元租金仅需：128元/天购车享租金2折！')
  openPage.answers(undefined)
  await tap('租下试骑')
  expect(openPage.asked).toEqual([['pageA/carDetail/carDetail', { vehicleId: bikes.usedForBoth, ifBuy: '0' }]])
})

test('leaves after a refusal, and can be used without the record', async () => {
  fails(selectSecondVehicle, 'offline')
  await invite(bikes.usedForBoth)
  openPage.answers(undefined)
  await tap('租下试骑')
  expect(openPage.asked).toHaveLength(1)

  fails(selectSecondVehicle, refusal('该车辆不存在'))
  await open('pages/index/index', {}, { as: people.rider })
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  void openPage('pageE/rent/rent', { vehicleId: '1' })
  await calm()
  expect([toast.asked.at(-1), shownPage()]).toEqual([['该车辆不存在'], 'pageE/rent/rent'])
  vi.advanceTimersByTime(1500)
  await calm()
  expect(shownPage()).toBe('pages/index/index')
})
