/*
 * Checks the form for the terms of selling a motorcycle, which exchanges its values with other
 * pages through the store. openTerms fills the store and opens the form on top of the mine page,
 * so that finishing can be seen to return there. The tests cover the discounts on offer, the order
 * in which missing terms are asked for, and where an edit takes its first values from.
 */
import { expect, test } from 'vitest'
import { people } from '../../../server/seed/people'
import { bikes } from '../../../server/seed/vehicles'
import { calm, open, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { tenantableVendibilityEcho } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { openPage, topPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'

async function openTerms(query: Record<string, string>, handedOver = {}) {
  await open('pages/mine/mine', {}, { as: people.merchantA })
  // Must come before the form opens, as the form starts from what the store holds. The default
  // empty object means that nothing was handed over.
  useStore().SET_SELLINGCARINFO(handedOver)
  void openPage('pageD/sellCarInfo/sellCarInfo', query)
  await calm()
}
const told = () => toast.asked.at(-1)?.[0]

test.each([
  ['0', ['购车享租金3折', '购车享租金2折', '购车享租金1折', '购车免租金']],
  ['1', ['购车享租金3折', '购车享租金2折', '购车享租金1折']],
  ['2', ['购车享租金3折', '购车享租金2折']],
])('port %s offers %j', async (uploadingEntrance, rebates) => {
  await openTerms({ carId: '', uploadingEntrance, changeCar: '0' })
  // The picker is left without a choice, since only the columns it was given matter here.
  pickColumns.answers(undefined)
  await tap('购车租金折扣')
  expect(pickColumns.asked).toEqual([[{ title: '购车租金折扣', columns: [rebates] }]])
})

test('each term is asked for in turn, and the form gets them all', async () => {
  await openTerms({ carId: '', uploadingEntrance: '0', changeCar: '0' })
  await tap('完成')
  expect(told()).toBe('请选择租金比例')
  // Position 1 is 购车享租金2折, which the store receives as names together with lbDiscountsId '3'.
  pickColumns.answers([1])
  await tap('购车租金折扣')
  const steps = [
    ['请输入购入价格', '45800', '请输入车辆购入价'], ['请输入转卖价格', '36000', '请输入车辆车辆转卖价'], ['请输入车辆里程', '8000', '请输入表显里程'],
    ['请输入过户次数', '0', '请输入过户次数'], ['请输入车辆概况~', '原版原漆', '请输入车辆概况'],
  ] as const
  // Each round submits first, reads which field is missing and only then fills it. The steps
  // therefore have to follow the order of the form's own checks. A transfer count of '0' is a
  // valid entry.
  for (const [placeholder, value, refusal] of steps) {
    await tap('完成')
    expect(told()).toBe(refusal)
    await type(placeholder, value)
  }
  await tap('完成')
  expect(shownPage()).toBe('pages/mine/mine')
  expect(useStore().SellingCarInfo).toEqual({
    lbVehiclePurchasePrice: '45800', lbVehicleRollOutPrice: '36000', lbVehicleMileage: '8000', lbVehicleTransferNum: '0', lbDiscountsId: '3',
    lbRemark: '原版原漆', names: '购车享租金2折',
  })
})

test('an edit begins with the terms that the motorcycle has, or with those handed over before', async () => {
  await openTerms({ carId: bikes.full, uploadingEntrance: '0', changeCar: '1' })
  expect(topPage.value!.window.navigationBarTitleText).toBe('修改售车信息')
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入转卖价格').value).toBe('59800')
  await openTerms({ carId: bikes.full, uploadingEntrance: '0', changeCar: '1' }, { lbVehicleRollOutPrice: '50000', names: '购车享租金2折' })
  // The price handed over wins over the 59800 that the motorcycle has.
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入转卖价格').value).toBe('50000')
  // getByText throws when nothing matches, so this line is a check by itself.
  screen().getByText('购车享租金2折')
  expect(sentTo(tenantableVendibilityEcho)).toEqual([])
})
