import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { front, open, screen, shownPage, tap } from '../../../tests/support/app'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

test('the sample of a store’s staff leads to its sample motorcycles and to the earnings of nobody', async () => {
  await open('pageB/employeeInfo/employeeInfo', {}, { as: people.merchantA })
  await tap(screen().getAllByLabelText('查看创造的收益')[0]!)
  expect(openPage.asked).toEqual([['pageD/storeSubbranchGarage/earnings']])
  await open('pageB/employeeInfo/employeeInfo', {}, { as: people.merchantA })
  await tap('添加员工')
  expect(toast.asked.at(-1)).toEqual(['暂未开放'])
  await tap(screen().getAllByLabelText('查看管理的车辆')[0]!)
  expect(shownPage()).toBe('pageB/hitGarage/hitGarage')
})

test('the sample of a garage has nothing for sale', async () => {
  await open('pageD/storeGarage/index')
  await tap('出租车辆')
  await tap('出售车辆')
  expect(toast.asked.at(-1)).toEqual(['开发中,请您耐心等待'])
  expect(front().querySelector('[role=tab][aria-selected=true]')!.textContent).toBe('出租车辆')
})
