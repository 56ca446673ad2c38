import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { clubs, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { selectBrandList, updateFriendsCircle } from '../../api/circle'
import { toast } from '../../platform/dialogs'
import { pressBack } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const look = (id: string, as: string) => open('pageD/circle/about', { id }, { as })
const saved = () => sentTo(updateFriendsCircle).at(-1)

test('the owner of an interest circle writes its name and introduction, which outlast a reload', async () => {
  await look(clubs.full, people.rider)
  expect([screen().queryByText('保存'), screen().getByPlaceholderText<HTMLInputElement>('请输入圈子名称').readOnly]).toEqual([null, true])

  await look(clubs.full, people.owner)
  await type('请输入圈子名称', ' ')
  await tap('保存')
  expect([toast.asked, saved()]).toEqual([[['请把信息完善']], undefined])
  await type('请输入圈子名称', '周末弯道')
  await type('请输入圈子介绍', '只跑弯道')
  await reload()
  fails(updateFriendsCircle, refusal('系统繁忙'))
  await tap('保存')
  fails(updateFriendsCircle)
  await tap('保存')
  expect(saved()).toEqual({ id: clubs.full, userid: people.owner, circletype: '1', circlename: '周末弯道', circlecontent: '只跑弯道' })
  expect(toast.asked.slice(1)).toEqual([['系统繁忙'], ['修改成功']])
})

test('a region circle moves to the region that its owner picks', async () => {
  await look(clubs.region, people.partner)
  await tap('圈子名称 :')
  await tap('确认保存')
  expect([toast.asked, shownPage()]).toEqual([[['请将信息完善']], 'pageE/changeName/changeName'])
  pickColumns.answers([0, 0])
  await tap('地区选择')
  await tap('确认保存')
  expect(front().textContent).toContain('北京市-北京市')
  await tap('保存')
  expect(saved()).toMatchObject({ circletype: '2', areaid: '北京' })
})

test('a car-model circle takes a brand that there is', async () => {
  await look(clubs.own, people.rider)
  expect(front().textContent).toContain('铁雀-S400')
  await tap('圈子名称 :')
  const brand = (text: string) => type('请输入您的品牌', text)
  await brand('')
  await tap('确认保存')
  await brand('铁')
  await tap('确认保存')
  expect([toast.asked, screen().getByPlaceholderText<HTMLInputElement>('请输入您的品牌').value, sentTo(selectBrandList)]).toEqual([
    [['请将信息完善'], ['未查询到该品牌请重新输入']], '', [{ brandname: '铁' }]])
  await brand('鹿野')
  await type('请录入车辆名称', 'X500 改')
  await tap('确认保存')
  expect(front().textContent).toContain('鹿野-X500 改')
  await tap('保存')
  expect(saved()).toMatchObject({ circletype: '3', brandid: expect.any(String), vehiclename: 'X500 改' })
})

test('whoever goes back while a brand is looked up goes on writing the introduction', async () => {
  await look(clubs.own, people.rider)
  await type('请输入圈子介绍', '只跑弯道')
  await tap('圈子名称 :')
  fireEvent.click(screen().getByText('确认保存'))
  void pressBack()
  await calm()
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入圈子介绍').value).toBe('只跑弯道')
})
