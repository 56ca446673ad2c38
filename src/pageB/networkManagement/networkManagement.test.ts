import { expect, test } from 'vitest'
import { people } from '../../../server/seed'
import { fails, front, open, refusal, screen, sentTo, tap } from '../../../tests/support/app'
import { deleteArticleInfo, selectCircleMgrList } from '../../api/circle'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

test('staff see what is posted in each kind of circle, and delete it', async () => {
  await open('pageB/networkManagement/index', {}, { as: people.staff })
  await tap('地域圈子')
  expect(sentTo(selectCircleMgrList).map(({ circletype }) => circletype)).toEqual(['1', '2'])
  const first = front().querySelector('.post-row p')!.textContent
  fails(deleteArticleInfo, refusal('系统繁忙'))
  await tap(screen().getAllByText('删除')[0]!)
  expect([toast.asked, front().textContent]).toEqual([[['系统繁忙']], expect.stringContaining(first)])
  fails(deleteArticleInfo)
  await tap(screen().getAllByText('删除')[0]!)
  expect([toast.asked.at(-1), front().textContent, openPage.asked]).toEqual([['操作成功', { icon: 'success' }], expect.not.stringContaining(first), []])

  openPage.answers(undefined)
  await tap(front().querySelector<HTMLElement>('.like-button')!.closest('article')!)
  await tap('发布')
  openPage.answers(undefined)
  await tap('写文章')
  expect([openPage.asked.at(-1), screen().queryByText('写动态')]).toEqual([['pageB/networkManagement/writetArticles'], expect.anything()])
})
