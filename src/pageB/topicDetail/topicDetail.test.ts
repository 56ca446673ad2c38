/*
 * Reads a circle's topic as different people and checks the order of its answers, likes, deletion
 * and reports. The topic's id is looked up by its name, and answers are addressed by their place
 * on the screen. What the action sheet and the picker will return is queued before the tap that
 * opens them, as an index into their entries.
 */
import { expect, test } from 'vitest'
import { eq } from 'drizzle-orm'
import { db } from '../../../server/database'
import { people, type Person } from '../../../server/seed'
import { topics } from '../../../server/tables'
import { front, open, screen, sentTo, tap } from '../../../tests/support/app'
import { deleteCircleTopicAnswer, insertAnswerReport } from '../../api/activity'
import { insertAnswerGiveLike } from '../../api/circle'
import { actionSheet, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'

const topicname = '你最喜欢北京周边哪条山路？'
const look = (as: Person) => open('pageB/topicDetail/topicDetail', { id: db.select().from(topics).where(eq(topics.topicname, topicname)).get()!.id }, { as: people[as] })
const authors = () => [...front().querySelectorAll('article.card b')].map(({ textContent }) => textContent)
const hearts = () => [...front().querySelectorAll('.like-button')].map(({ textContent }) => Number(textContent))
/**
 * Counts from 0 in the order shown, so the same number may mean another answer after sorting.
 */
const inAnswer = (n: number, selector: string) => front().querySelectorAll('article.card')[n]!.querySelector<HTMLElement>(selector)!

test('answers come newest first, or the most liked first, and lead to their own page', async () => {
  await look('rider')
  expect(front().textContent).toMatch(/远方有风创建时间：.*你最喜欢北京周边哪条山路？全部回答 \. 3最新/s)
  const newest = authors()
  actionSheet.answers(1)
  await tap('最新')
  expect(hearts()).toEqual([4, 1, 0])
  const hottest = authors()
  expect(hottest).not.toEqual(newest)
  // Hearts go from 4, 1, 0 to 4, 0, 1. The cards stay where they are although the third now has
  // more likes than the second, so nothing jumps under the finger.
  for (const n of [1, 2]) await tap(inAnswer(n, '.like-button')) // takes one back, gives one
  expect([hearts(), authors()]).toEqual([[4, 0, 1], hottest])
  // Only the like that was given goes through this request; the one taken back does not.
  expect(sentTo(insertAnswerGiveLike)).toMatchObject([{ userid: people.rider }])
  openPage.answers(undefined)
  await tap(inAnswer(0, '.small-button'))
  expect(openPage.asked.at(-1)).toEqual(['pageB/answerDetail/answerDetail', { id: expect.any(String) as string, name: topicname }])
})

test.each<[Person, string]>([
  ['photographer', '删除成功'],
  ['rider', '删除成功'],
  ['nurse', '抱歉您不能删除其他人的回答哦'],
])('%s deletes the photographer’s answer: %s', async (who, told) => {
  await look(who)
  actionSheet.answers(0)
  await tap(inAnswer(0, '.menu'))
  const isGone = told === '删除成功'
  // A refused deletion sends no request at all, so the count is 0 and the answer is still there;
  // otherwise it is 1 and the author's name is gone.
  expect([toast.asked, sentTo(deleteCircleTopicAnswer).length, Boolean(screen().queryByText('牧野'))]).toEqual([[[told]], Number(isGone), !isGone])
})

test('an answer is reported with its author, its circle and the chosen reason', async () => {
  await look('nurse')
  // Entry 1 of the menu reports, where entry 0 deletes.
  actionSheet.answers(1)
  // Index 2 becomes reporttype '3', as the types count from 1.
  pickColumns.answers([2])
  await tap(inAnswer(0, '.menu'))
  expect(sentTo(insertAnswerReport)).toEqual([
    { reporttype: '3', topicanswerid: expect.any(String) as string, reportuserid: people.nurse, bereportuserid: people.photographer, circleid: '5001' },
  ])
  expect(toast.asked).toEqual([['举报成功']])
})
