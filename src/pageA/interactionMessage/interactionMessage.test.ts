import { expect, test } from 'vitest'
import { fails, front, open, refusal, screen, sentTo, tap, toEnd, type } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { insertArticleReply, selectFocusMutually } from '../../api/circle'
import { selectUserCommentList } from '../../api/message'
import { toast } from '../../platform/dialogs'

const comment = (id: string, username: string) =>
  ({ id, username, create_time: '', comdetails: '好车', contentimage: null, contenttext: '我的车', contenttime: '' })

const openPage = () => open('pageA/interactionMessage/interactionMessage', { contentNum: '3' }, { as: people.rider })

test('followers come ten at a time, the latest first', async () => {
  await openPage()
  expect(front().querySelector('.follower')!.textContent).toContain('老陈的车库')
  await toEnd()
  await toEnd()
  expect(front().querySelectorAll('.follower')).toHaveLength(13)
  expect(front().textContent).toContain('牧野') // whose name at WeChat is empty
  expect(sentTo(selectFocusMutually).map(({ page }) => page)).toEqual(['0', '1'])
  expect(toast.asked).toEqual([['我也是有底线的哦！']])
})

test('followers who come without their ids are several, too', async () => {
  const list = ['小满', '老陈'].map(lb_nickname => ({ lb_nickname, create_time: '' }))
  fails(selectFocusMutually, { body: { code: 200, message: '', result: { list, total: 2 } } })
  await openPage()
  expect([...front().querySelectorAll('.follower b')].map(name => name.textContent)).toEqual(['小满', '老陈'])
})

test('a reply that is refused keeps its text, and the next comment finds it', async () => {
  fails(selectUserCommentList, { body: { code: 200, result: { list: [comment('1', '小满'), comment('2', '老陈')], total: 2 } } })
  await openPage()
  await tap('评论消息')
  await tap('回复小满:')
  await type('回复小满', '谢谢')
  fails(insertArticleReply, refusal('包含敏感词'))
  await tap('确定')
  expect(toast.asked).toEqual([['包含敏感词']])
  await tap('取消')
  await tap('回复老陈:')
  fails(insertArticleReply, { body: { code: 200 } })
  expect(screen().getByPlaceholderText<HTMLTextAreaElement>('回复老陈').value).toBe('谢谢')
  await tap('确定')
  expect(sentTo(insertArticleReply).at(-1)).toEqual({
    commentbackid: '2', commentbackstatus: '0', userid: people.rider, username: '远方有风', headportrait: '/pictures/avatar-1.webp',
    comdetails: '谢谢', becommentname: '老陈',
  })
  await tap('回复小满:')
  expect(screen().getByPlaceholderText<HTMLTextAreaElement>('回复小满').value).toBe('')
})
