import { expect, test } from 'vitest'
import { calm, front, open, sentTo, tap } from '../../../tests/support/app'
import { clubs, people } from '../../../server/seed'
import { selectUserApplyList, selectUserCircleList } from '../../api/circle'
import { goBack, openPage } from '../../platform/pages'

const panel = () => front().querySelector('[role=tabpanel][tabindex="0"]')!

test('a circle has its name and kind; the own ones can be changed, and every show begins with the joined ones', async () => {
  await open('pageB/myCircle/myCircle', {}, { as: people.rider })
  expect(panel().textContent).toMatch(/北京地域圈子\d+位圈友.*周末山路兴趣圈子\d+位圈友.*铁雀-S400车型圈子\d+位圈友/)

  await tap('我创建的')
  expect(panel().textContent).toMatch(/^铁雀-S400车型圈子\d+位圈友编辑没有更多了$/)
  await tap('编辑')
  expect(openPage.asked).toEqual([['pageB/CreateCircle/CreateCircle', { id: clubs.own, status: '3' }]])
  await goBack()
  await calm()
  expect([sentTo(selectUserApplyList).length, sentTo(selectUserCircleList).length]).toEqual([2, 1])
  expect(panel().textContent).toContain('周末山路')
})
