import { expect, test } from 'vitest'
import { fails, inPage, refusal, sentTo } from '../../tests/support/app'
import { people } from '../../server/seed/people'
import { selectSensitiveWords } from '../api/publish'
import { selectUserBannedState } from '../api/user'
import { masked, toast } from '../platform/dialogs'
import { mayPost } from './postingCheck'

const banned = (bannedState: number) => ({ body: { code: 200, message: '', result: { bannedState, bannedDuration: '2031-05-01 08:00:00' } } })

test('nothing is published by a banned user, and nothing that is refused', async () => {
  await inPage(() => {}, { as: people.rider })
  fails(selectUserBannedState, banned(2))
  expect(await mayPost({ content: '出发' })).toBe(false)
  expect(sentTo(selectSensitiveWords)).toEqual([])

  fails(selectUserBannedState, banned(1))
  fails(selectSensitiveWords, refusal('内容含有敏感词'))
  expect(await mayPost({ content: '出发' })).toBe(false)
  expect(toast.asked).toEqual([['您已被禁言到2031-05-01 08:00:00'], ['内容含有敏感词']])
  expect(masked.value).toBe(false) // the indicator "发布中" is gone

  fails(selectUserBannedState, { body: { code: 200, message: '', result: null } })
  fails(selectSensitiveWords, { body: { code: 200, message: '', result: null } })
  expect(await mayPost({ content: '出发', imgArr: ['/1.jpg', '/2.jpg'] })).toBe(true)
  expect(sentTo(selectSensitiveWords)).toEqual([
    { text: '出发', imgUrl: '', videoName: '', videoUrl: '' },
    { text: '出发', imgUrl: '/1.jpg,/2.jpg', videoName: '', videoUrl: '' },
  ])
})

test('where the words come first a banned user’s are checked, too, and before the ban, which is told alone', async () => {
  await inPage(() => {}, { as: people.rider })
  fails(selectUserBannedState, banned(2))
  fails(selectSensitiveWords, refusal('内容含有敏感词'))
  expect(await mayPost({ content: '出发' }, { wordsFirst: true })).toBe(false)
  expect([sentTo(selectSensitiveWords).length, toast.asked]).toEqual([1, [['您已被禁言到2031-05-01 08:00:00']]])

  fails(selectUserBannedState)
  expect(await mayPost({ content: '出发' }, { wordsFirst: true })).toBe(false)
  expect(toast.asked.at(-1)).toEqual(['内容含有敏感词'])
})
