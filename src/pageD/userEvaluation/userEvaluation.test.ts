import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { fails, front, open, refusal, reload, screen, sentTo, tap, type } from '../../../tests/support/app'
import { people, trips } from '../../../server/seed'
import {
  evaluation, fabulousevaluation, lbEvaluationReplyReplyevaluationreply as replying, report as reportReview, selectcount, selectevaluationreply,
} from '../../api/activity'
import { selectUserBannedState } from '../../api/start'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const toasts = () => toast.asked.map(([text]) => text)
const rows = () => [...front().querySelectorAll<HTMLElement>('.review-row')]
const averages = () => [...front().querySelectorAll('.average b')].map(({ textContent }) => textContent)
const within = (row: HTMLElement | undefined, text: string, n = 0) => [...row!.querySelectorAll<HTMLElement>('button')].filter(({ textContent }) => textContent === text)[n]!

test('reviews come with their stars, by class, and an anonymous rider has no name in the replies either', async () => {
  await open('pageD/userEvaluation/userEvaluation', { id: trips.over }, { as: people.rider })
  expect([averages(), rows().length]).toEqual([['4.3', '3.7', '4.0'], 3])
  expect(rows()[0]!.textContent).toMatch(/^匿名骑友.*老陈的车库 回复 匿名骑友：.*匿名骑友 回复 老陈的车库：/s)
  expect(rows()[2]!.textContent).toMatch(/^远方有风.*老陈的车库 回复 远方有风：/s)

  await tap('差评(1)')
  expect([rows().length, sentTo(selectevaluationreply).map(({ type }) => type), sentTo(selectcount).length]).toEqual([1, [undefined, '2'], 1])

  await open('pageD/userEvaluation/userEvaluation', { id: trips.open })
  expect([averages(), front().textContent]).toEqual([['0.0', '0.0', '0.0'], expect.stringContaining('暂无摩友评论')])
  await tap('立即评价')
  expect(openPage.asked.at(-1)![0]).toBe('pages/login/APPlogin')
})

test('a review is liked, answered and reported', async () => {
  await open('pageD/userEvaluation/userEvaluation', { id: trips.over }, { as: people.rider })
  await tap('点赞 0')
  expect([toasts(), rows()[0]!.querySelector('[aria-pressed="true"]')?.getAttribute('aria-label')]).toEqual([['点赞成功'], '点赞 1'])
  const [{ evaluationid } = {}] = sentTo(fabulousevaluation)

  fails(replying, refusal('请输入内容'))
  await tap(within(rows()[0], '回复', 1))
  await type('聊点什么吧', '下次早点')
  await tap('确定')
  await reload()
  fails(replying)
  await tap('确定')
  expect(sentTo(replying).map(({ commentbackstatus, comdetails }) => [commentbackstatus, comdetails])).toEqual([['1', '下次早点'], ['1', '下次早点']])
  expect([toasts().slice(1), rows()[0]!.textContent]).toEqual([['请输入内容', '回复成功'], expect.stringContaining('远方有风 回复 老陈的车库：下次早点')])

  pickColumns.answers([1])
  await tap(within(rows()[0], '举报'))
  expect([pickColumns.asked[0]![0].selected, sentTo(reportReview)]).toEqual([[1], [{
    evaluationType: '0', reportContent: pickColumns.asked[0]![0].columns[0]![1], evaluationId: evaluationid, userId: people.rider,
  }]])
  expect(toasts().at(-1)).toBe('举报成功，我们会尽快处理')
})

test('who is banned can\'t review a ride; everybody else can, without a name if they like', async () => {
  await open('pageD/addEvaluate/addEvaluate', { id: trips.over }, { as: people.banned })
  await tap('发表评价')
  expect([sentTo(selectUserBannedState).length, toasts()]).toEqual([1, [expect.stringContaining('您已被禁言到')]])

  await open('pageD/addEvaluate/addEvaluate', { id: trips.over }, { as: people.rider })
  fireEvent.click(front().querySelectorAll('.van-rate__item')[9]!)
  await type('聊聊本次活动感受~', '还来')
  fireEvent.click(screen().getByLabelText('匿名评价'))
  await tap('发表评价')
  expect(sentTo(evaluation)).toEqual([{
    lbCyclingActivitiesId: trips.over, lbUserId: people.rider, lbEvaluationContent: '还来', lbActivityExperience: '', lbInteraction: '5', lbFraction: '',
    lbEvaluateType: '2', lbEvaluationContentType: '1', lbEvaluationContentImag: '',
  }])
})
