import { expect, test } from 'vitest'
import { bikes, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap } from '../../../tests/support/app'
import { insertEquipment, insertProportion, updateInsurance } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { useStore } from '../../store'

test('gear, policies and discounts go out in turn; after a refusal the next try goes on from there', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  const store = useStore()
  store.SET_DISCOUNT(['1', '1', '1', '1'])
  void openPage('pageE/PerfectInformation/PerfectInformation', { id: bikes.usedForBoth })
  await calm()
  expect(front().textContent).not.toContain('已设置')
  store.SET_DISCOUNT(['9', '8.5', '8', '7'])
  store.SET_CAREQUIPMENT([{ equipmentName: '全盔', equipmentRent: '20', equipmentBrand: '屿风', equipmentSize: 'L', equipmentImg: ['/uploads/a.webp'] }])
  store.SET_INSURANCE({ lbDaoQiang: '' })
  await calm()
  expect(screen().getAllByText('已设置')).toHaveLength(3)

  await tap('同意《摩托车租赁居间合同》')
  fails(updateInsurance, refusal('保险信息有误'))
  await tap('提交审核')
  expect([toast.asked.at(-1)?.[0], sentTo(insertProportion), screen().getAllByText('已设置').length]).toEqual(['保险信息有误', [], 2])
  fails(updateInsurance)
  await tap('提交审核')
  expect([insertEquipment, updateInsurance, insertProportion].map(endpoint => sentTo(endpoint).length)).toEqual([1, 2, 1])
  await expect.poll(shownPage).toBe('pages/index/index')
})
