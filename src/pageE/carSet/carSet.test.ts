import { expect, test } from 'vitest'
import { bikes, people } from '../../../server/seed'
import { calm, fails, front, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { insertAllocationInfo } from '../../api/secondVehicle'
import { selectAllocationInfo } from '../../api/usedCar'
import { toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { useStore } from '../../store'

const told = () => toast.asked.at(-1)?.[0]

test('for the sale form the usual things count at once, the seller’s own when they are confirmed', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  const store = useStore()
  const openItems = async () => {
    void openPage('pageE/carSet/carSet')
    await calm()
  }
  await openItems()
  await tap('选择配置信息')
  for (const name of ['射灯', 'ABS系统', '护杠', '护杠']) await tap(name)
  goBack()
  await calm()
  expect(screen().getAllByPlaceholderText('请输入详细信息').map(field => field.getAttribute('aria-label'))).toEqual(['射灯', 'ABS系统'])
  await tap('添加自定义配置信息')
  await type('自定义信息标题', '钥匙')
  await tap('确认')
  expect([told(), store.customCarSetList]).toEqual(['请填写完配置的详细信息', []])

  goBack()
  await calm()
  expect(store.carSetList.map(({ allocalname }) => allocalname)).toEqual(['射灯', 'ABS系统'])
  await openItems()
  expect(screen().queryByDisplayValue('钥匙')).toBeNull()
  await tap(screen().getAllByRole('switch')[0]!)
  await type('请输入详细信息', '博世')
  await tap('添加自定义配置信息')
  await type('自定义信息标题', '钥匙')
  await type('请输入该项信息简介', '两把')
  await tap('确认')
  expect(shownPage()).toBe('pages/mine/mine')
  expect([store.carSetList, store.customCarSetList]).toEqual([
    [{ allocalname: 'ABS系统', allocaldetails: '博世', customstate: 1 }], [{ allocalname: '钥匙', allocaldetails: '两把', customstate: 2 }],
  ])
  // Taken out again, they are gone.
  await openItems()
  await tap('删除此模块')
  await tap('确认')
  expect(store.customCarSetList).toEqual([])
})

test('of a published motorcycle they can be changed only when they have been read, and none stay in the store', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  fails(selectAllocationInfo, 'offline')
  void openPage('pageE/carSet/carSet', { id: bikes.usedForBoth })
  await calm()
  expect(screen().queryByText('确认')).toBeNull()
  fails(selectAllocationInfo)
  await tap('加载失败，点击重试')
  expect(front().textContent).toContain('射灯')
  await tap(screen().getByRole('switch'))
  await tap('删除此模块')
  await tap('确认')
  expect([told(), sentTo(insertAllocationInfo)]).toEqual([
    '操作成功', [{ vehicleid: bikes.usedForBoth, allocalname: '', allocaldetails: '', customstate: '' }],
  ])
  await expect.poll(shownPage).toBe('pages/mine/mine')
  expect(useStore().carSetList).toEqual([])
})
