import { expect, test } from 'vitest'
import { fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { addProductAdderss, deleteAdderssById, queryDefaultAddressByUserId, selectGaoDeCityOrDistrict } from '../../api/mall'
import { confirm, toast } from '../../platform/dialogs'
import { goBack } from '../../platform/pages'

const openList = (as: string) => open('pageF/addressManagement/addressManagement', {}, { as })
const rows = () => [...front().querySelectorAll('.card > p')].map(row => row.textContent)
const toasts = () => toast.asked.map(([text]) => text)

async function pickRegion(...names: string[]) {
  await tap('所在地区')
  for (const name of names) await tap(screen().getAllByText(name).find(found => found.closest('li'))!)
}

test('a new address is checked from top to bottom, outlasts a reload, and is the default when there was none', async () => {
  await openList(people.unverified)
  expect(front().textContent).toContain('已经全部加载完毕哦~')
  await tap('新增地址')
  await tap('保存')
  await type('请输入收货人真实姓名', '周一')
  await type('请输入收货人手机号', '1380000009')
  await tap('保存')
  await type('请输入收货人手机号', '13800000099')
  await tap('保存')
  await pickRegion('浙江省', '宁波市')
  await pickRegion('浙江省', '宁波市', '江苏省', '苏州市', '姑苏区')
  await tap('保存')
  expect([toasts(), sentTo(addProductAdderss)]).toEqual([['请填写收货人姓名', '请输入11位手机号', '请填写收货地址', '请填写收货地址'], []])

  await type('街道、楼牌号等', '平江路1号 & "2"')
  await reload()
  expect(front().textContent).toContain('江苏省-苏州市-姑苏区')
  await tap('保存')
  await tap('保存')
  expect([sentTo(addProductAdderss).length, toasts().at(-1)]).toEqual([1, '添加成功'])
  expect((await queryDefaultAddressByUserId({ userId: people.unverified })).result).toMatchObject({ lbCity: '苏州市', lbMinuteAddress: '平江路1号 & "2"' })
})

test('an address is changed, made the default and deleted', async () => {
  await openList(people.rider)
  const [home, sister] = rows()
  expect([home, sister]).toEqual(['北京市朝阳区望京西园三区308号楼2单元1101', '浙江省杭州市西湖区文三路508号天苑大厦12层前台'])
  await tap(screen().getAllByText('编辑')[1]!)
  expect(front().textContent).toContain('浙江省-杭州市-西湖区')
  await type('街道、楼牌号等', '文三路508号 & 2层')
  await tap('保存')
  expect(toasts()).toEqual(['修改成功'])
  await goBack()
  await tap(screen().getAllByLabelText('默认地址')[1]!)
  expect([rows(), screen().getAllByRole<HTMLInputElement>('radio').map(mark => mark.checked)]).toEqual([['浙江省杭州市西湖区文三路508号 & 2层', home], [true, false]])

  confirm.answers(false, true, true)
  await tap(screen().getAllByText('删除')[0]!)
  fails(deleteAdderssById, refusal('稍后再试'))
  await tap(screen().getAllByText('删除')[0]!)
  expect([rows().length, toasts().at(-1)]).toEqual([2, '稍后再试'])
  fails(deleteAdderssById)
  await tap(screen().getAllByText('删除')[0]!)
  expect([rows(), shownPage()]).toEqual([[home], 'pageF/addressManagement/addressManagement'])
})

test('a region that is closed half way, or whose districts don’t come, leaves the address as it was', async () => {
  await open('pageF/addAddress/addAddress', { type: '1', obj: JSON.stringify({ lbProvince: '浙江省', lbCity: '杭州市', lbDistrict: '西湖区' }) }, { as: people.rider })
  fails(selectGaoDeCityOrDistrict, 'offline')
  await pickRegion('江苏省')
  expect([front().querySelector('.chosen')!.textContent, front().querySelectorAll('.columns ul:not(:first-child) li').length]).toEqual(['江苏省请选择请选择', 0])
  await tap('关闭')
  expect([front().textContent.includes('浙江省-杭州市-西湖区'), toast.asked]).toEqual([true, []])
})
