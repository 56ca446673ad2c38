import { expect, test } from 'vitest'
import { people } from '../../../server/seed/people'
import { calm, front, open, screen, shownPage, tap, type } from '../../../tests/support/app'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'

const told = () => toast.asked.at(-1)?.[0]
const terms = { lbDeposit: '1000', lbRentDay: '2', lbVehicleDailyRent: '99', lbDiscountsId: '1', type2: '', lbUploadingEntrance: 0 }

async function openFrom(path: 'pageE/uploadSecondCar/uploadSecondCar' | 'pageE/rentCarInfo/rentCarInfo', query = {}) {
  void openPage(path, query)
  await calm()
}

test('a seller chooses the port, then the terms, and is back on the form', async () => {
  await open('pages/mine/mine', {}, { as: people.owner })
  await openFrom('pageE/uploadSecondCar/uploadSecondCar')
  expect(front().textContent).toContain('此车属于您的个人车辆车辆将进入我的车库')
  await tap('下一步')
  expect(openPage.asked.at(-1)).toEqual(['pageE/rentCarInfo/rentCarInfo', { lbUploadingEntrance: '1' }])
  await tap('确认上传')
  for (const [refused, next] of [
    ['请先同意Quelmar平台《摩托车租赁居间合同》', () => tap('同意《摩托车租赁居间合同》')],
    ['请输入起租天数', () => type('请输入起租天数', '2')],
    ['请输入单日租金', () => type('请输入单日租金', '99')],
    ['请选择租赁折扣', () => tap('购车租赁折扣')],
    ['请输入押金', () => type('请输入车辆押金', '0')],
    ['请输入押金', () => type('请输入车辆押金', '1000')],
  ] as const) {
    expect(told()).toBe(refused)
    pickColumns.answers([3])
    await next()
    await tap('确认上传')
  }
  expect([shownPage(), useStore().CarRentalInfo]).toEqual(['pages/mine/mine', terms])
})

test.each([
  ['1', '购车租金折扣 购车享租金3折 购车享租金2折 购车享租金1折 购车免租金', '购车免租金', '1'],
  ['2', '购车租金折扣 购车享租金3折 购车享租金2折 购车享租金1折', '购车享租金1折', '2'],
  ['3', '购车租金折扣 购车享租金3折 购车享租金2折', '购车享租金2折', '3'],
])('port %s offers %s, and corrects a rebate that it doesn’t', async (lbUploadingEntrance, offered, name, id) => {
  await open('pages/mine/mine', {}, { as: people.owner })
  useStore().SET_CARRENTALINFO(terms)
  await openFrom('pageE/rentCarInfo/rentCarInfo', { lbUploadingEntrance })
  expect(screen().getByText(name)).toBeTruthy()
  await tap('购车租赁折扣')
  const [{ title, columns }] = pickColumns.asked.at(-1)!
  expect([title, ...columns[0]!].join(' ')).toBe(offered)
  await tap('取消')
  await tap('同意《摩托车租赁居间合同》')
  await tap('确认上传')
  expect([shownPage(), useStore().CarRentalInfo]).toEqual(['pages/mine/mine', { ...terms, lbDiscountsId: id, lbUploadingEntrance: Number(lbUploadingEntrance) - 1 }])
})
