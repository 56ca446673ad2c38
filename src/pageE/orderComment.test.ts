import { fireEvent } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { calm, front, open, sentTo, tap, type } from '../../tests/support/app'
import { orderBy } from '../../server/orders/step'
import { orderIn } from '../../server/seed/orders'
import { people } from '../../server/seed/people'
import { orderEvaluate } from '../api/activity'
import { selectSensitiveWords } from '../api/publish'
import { toast } from '../platform/dialogs'

const orderId = orderIn(11)

test('an evaluation needs decent words, but no stars', async () => {
  await open('pageE/orderComment', { id: orderId }, { as: people.rider })
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const publish = async (text: string) => {
    await type('说说这次租车的感受', text)
    await tap('发表评价')
    await tap('发表评价')
    vi.advanceTimersByTime(3000)
    await calm()
  }
  await publish(' ')
  await publish('高利贷')
  expect(toast.asked.map(([text]) => text)).toEqual(['请填写评价内容', '请填写评价内容', expect.stringContaining('敏感词')])
  expect([sentTo(selectSensitiveWords).length, sentTo(orderEvaluate)]).toEqual([3, []])

  fireEvent.click(front().querySelectorAll('.van-rate__item')[8]!)
  await publish('🏍'.repeat(200))
  expect(sentTo(orderEvaluate)).toEqual([{
    orderId, lbCount: '🏍'.repeat(200), lbBasicsCarCondition: '', lbDriveExperience: '4', lbOwnerAttitude: '', lbEvaluateUrl: '',
  }])
  expect(toast.asked.at(-1)).toEqual(['发表成功'])
  expect(orderBy(orderId).lbIfComment).toBe(2)
})
