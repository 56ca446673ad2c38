import { expect, test } from 'vitest'
import { calm, open, screen, sentTo, tap } from '../../../tests/support/app'
import { clubs, people } from '../../../server/seed'
import { selectUserApplyList } from '../../api/circle'
import { openPage } from '../../platform/pages'
import { membershipChanged } from '../../shared/circles/membership'

const rowOf = (name: string) => screen().getByText(name).closest('article')!
const members = (name: string) => Number(/(\d+)位圈友/.exec(rowOf(name).textContent)![1])

test('shows which of somebody\'s circles the viewer is in, also when that changes elsewhere', async () => {
  await open('pageD/hisCircle/hisCircle', { id: people.guide }, { as: people.rider })
  expect(sentTo(selectUserApplyList)).toEqual([{ userId: people.guide, page: '0', size: '20', myuserid: people.rider }])
  const before = members('鹿野')
  expect(rowOf('鹿野').textContent).toContain('立即加入')
  membershipChanged(clubs.model, 1)
  await calm()
  expect([members('鹿野'), rowOf('鹿野').textContent]).toEqual([before + 1, expect.stringContaining('已加入')])

  await tap(rowOf('鹿野'))
  expect(openPage.asked).toEqual([['pageD/circle/circle', { id: clubs.model }]])
})
