import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { clubs, people } from '../../../server/seed'
import { insertFriendsCircle, selectBrandList, updateFriendsCircle } from '../../api/circle'
import { selectSensitiveWords } from '../../api/publish'
import { confirm, toast } from '../../platform/dialogs'
import { choosePictures } from '../../platform/media'
import { pickColumns } from '../../platform/pickers'

const openForm = (status: number, id?: string, as: string = people.rider) => open('pageB/CreateCircle/CreateCircle', { status: String(status), ...id && { id } }, { as })
const cover = '/uploads/cover.jpeg'
const known = { circlemain: '远方有风', releasewechat: 'far', circlecontent: '一起骑', coverpicture: cover, userid: people.rider }

async function fillCommon() {
  await type('请输入圈主微信号', 'far')
  await type('请输入圈子介绍', '一起骑')
  fails({ path: '/UploadFile/uploadFile' }, { body: { code: 200, message: '', result: cover } })
  choosePictures.answers([new File(['.'], 'cover.png')])
  await tap('添加照片')
}

test.each([
  [1, '兴趣圈子', '请把信息完善', async () => {
    await type('请输入圈子名称', '夜骑')
    await type('请输入圈子兴趣讲解', '晚上出门')
  }, { circlename: '夜骑', circleinterest: '晚上出门', robottype: '1' }],
  [2, '地域圈子', '请将信息完善', async () => {
    await type('请输入圈子名称', '东方之珠')
    pickColumns.answers([32, 0])
    await tap('地区选择')
    expect(front().textContent).toContain('香港-香港')
  }, { circlename: '东方之珠', areaid: '香港', robottype: '1' }],
  [3, '车型圈子', '请将信息完善', async () => {
    await type('请输入您的品牌', '鹿野')
    await type('请录入车辆名称', 'X900')
    pickColumns.answers([2])
    await tap('车型')
  }, { brandid: '3', modelsid: '3', vehiclename: 'X900' }],
])('a circle of kind %i is asked for once, with the fields of its kind', async (kind, title, lacking, fill, own) => {
  await openForm(kind)
  expect(screen().getByRole('heading', { level: 1 }).textContent).toBe(title)
  await tap('申请创建')
  expect([toast.asked, sentTo(selectBrandList)]).toEqual([[[lacking]], []])
  await fillCommon()
  await fill()
  fails(selectSensitiveWords, refusal('请勿留下联系方式')) // as that of posts says: the form wants one
  confirm.answers(false) // closed by a tap beside it
  const button = screen().getByText('申请创建')
  button.click()
  await tap(button)
  expect(sentTo(insertFriendsCircle)).toEqual([{ ...known, ...own, circletype: String(kind) }])
  expect(confirm.asked).toEqual([[expect.objectContaining({ title: '温馨提示' })]])
  await expect.poll(shownPage).not.toBe('pageB/CreateCircle/CreateCircle')
})

test('an unknown brand is taken out, and a refusal leaves the form as it is', async () => {
  await openForm(3)
  await fillCommon()
  await type('请输入您的品牌', '野')
  pickColumns.answers([2])
  await tap('车型')
  await tap('申请创建')
  expect([toast.asked, screen().getByPlaceholderText<HTMLInputElement>('请输入您的品牌').value]).toEqual([[['未查询到该品牌请重新输入']], ''])
  await type('请输入您的品牌', '鹿野')
  fails(insertFriendsCircle, refusal('操作过于频繁'))
  await tap('申请创建')
  expect([toast.asked.at(-1), confirm.asked, shownPage()]).toEqual([['操作过于频繁'], [], 'pageB/CreateCircle/CreateCircle'])
})

test('the owner changes a region circle, which keeps its region', async () => {
  await openForm(2, clubs.region, people.partner)
  await type('请输入圈子名称', '湖边')
  await tap('确认保存')
  expect(sentTo(updateFriendsCircle)).toEqual([expect.objectContaining({ id: clubs.region, areaid: '杭州', circlename: '湖边', circletype: '2' })])
  expect(toast.asked.at(-1)).toEqual(['修改成功'])
})
