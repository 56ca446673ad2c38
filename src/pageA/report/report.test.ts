import { expect, test, vi } from 'vitest'
import { calm, fails, open, refusal, sentTo, shownPage, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed/people'
import { chatReports } from '../../../server/tables'
import { insertImRepor } from '../../api/activity'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

test('reasons go in the order of ticking; the page leaves once the report has been taken', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await open('pages/mine/mine', {}, { as: people.rider })
  void openPage('pageA/report/report', { reportUseredId: `mt${people.owner}` })
  await calm()
  for (const reason of ['抄袭', '垃圾广告', '其他', '抄袭', '抄袭']) await tap(reason)
  fails(insertImRepor, refusal('请稍后再试'))
  await tap('提交')
  expect([toast.asked.at(-1), shownPage()]).toEqual([['请稍后再试'], 'pageA/report/report'])
  fails(insertImRepor, { body: { code: 200, message: '', result: null } })
  await tap('提交')
  expect(sentTo(insertImRepor).at(-1)).toEqual({ userid: people.rider, beenuserid: `mt${people.owner}`, reportname: '垃圾广告,其他,抄袭', photograph: '' })
  expect([toast.asked.at(-1), shownPage()]).toEqual([['举报成功'], 'pageA/report/report'])
  vi.advanceTimersByTime(800)
  await calm()
  expect(shownPage()).toBe('pages/mine/mine')
})

test('a report without anything is taken, from a group as well; not one about nobody, nor what is no reason', async () => {
  await open('pages/mine/mine', {}, { as: people.rider })
  const report = (beenuserid: string, reportname: string[] = []) => insertImRepor({ userid: people.rider, beenuserid, reportname, photograph: [] })
  expect([(await report('-1')).code, (await report('mt1')).code]).toEqual([200, 500])
  await report(`mt${people.owner}`, ['抄袭', '别的', '其他'])
  expect(db.select().from(chatReports).all().at(-1)?.reportName).toBe('抄袭,其他')
})
