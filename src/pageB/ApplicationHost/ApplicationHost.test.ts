import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { fails, open, refusal, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { clubs, people } from '../../../server/seed'
import { insertCircleApply, selectCircleById, selectSalesBusinessList } from '../../api/circle'
import { toast } from '../../platform/dialogs'
import { front, run } from '../../platform/stack/pageStack'
import { pickColumns } from '../../platform/pickers'

test('sends what has been filled in and ticked, in its order, with the circle\'s own name', async () => {
  await open('pageB/ApplicationHost/ApplicationHost', { id: clubs.recruiting }, { as: people.rider })
  await type('请输入您的职业', '木匠')
  pickColumns.answers([10, 0], [4])
  await tap('所在城市')
  await tap('您的学历')
  for (const line of ['租赁', '维修保养', '改装定制']) {
    await tap(line)
    await new Promise(resolve => setTimeout(resolve, 110))
  }
  run(front.value, 'show') // back from another app
  fireEvent.click(screen().getByText('租赁')) // with a trembling finger
  await tap('租赁')
  await tap('否')

  fails(insertCircleApply, refusal('该圈子已有圈主'))
  await tap('确认提交')
  expect([toast.asked, shownPage()]).toEqual([[['该圈子已有圈主']], 'pageB/ApplicationHost/ApplicationHost'])
  fails(insertCircleApply)
  await tap('确认提交')
  expect(sentTo(insertCircleApply).at(-1)).toEqual({
    userid: people.rider, username: '林远', idcardnum: expect.any(String) as string, circleid: clubs.recruiting, circlename: '赛道日',
    locationcity: '杭州市', professional: '木匠', education: '大学', mgrsuffer: '2', businessid: '3,4', reason: '',
  })
  expect(toast.asked.at(-1)).toEqual(['申请成功请等待审核'])
})

test('what could not be loaded is there after one more try', async () => {
  fails(selectCircleById, 'offline')
  fails(selectSalesBusinessList, 'offline')
  await open('pageB/ApplicationHost/ApplicationHost', { id: clubs.recruiting }, { as: people.rider })
  fails(selectCircleById)
  fails(selectSalesBusinessList)
  await tap('加载失败，点击重试')
  expect(screen().queryByText('租赁')).not.toBeNull()
})
