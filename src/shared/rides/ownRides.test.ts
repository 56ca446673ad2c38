import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { fails, front, open, refusal, sentTo, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people, trips } from '../../../server/seed'
import { rides } from '../../../server/tables'
import { fromNow, hour } from '../../../server/time'
import { cancelForm, cancelrelease, findactivitydate, selectMyrelease, selectMySignupActivities, Signin } from '../../api/activity'
import { addChatRoom } from '../../api/chat'
import { confirm, toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { share } from '../../platform/share'
import { useStore } from '../../store'
import { chatUserId } from '../chat/chatFrames'

const toasts = () => toast.asked.map(([text]) => text)
/** On the tab in sight. */
const cards = () => [...front().querySelectorAll<HTMLElement>('.own-ride')].filter(card => !card.closest('[aria-hidden="true"]'))
const buttonsOf = (card?: HTMLElement) => [...card!.querySelectorAll('.card-buttons button')].map(button => button.textContent)
const button = (card: HTMLElement | undefined, text: string) => [...card!.querySelectorAll<HTMLElement>('button')].find(({ textContent }) => textContent === text)!
const departsIn = (hours: number, id = trips.full) => void db.update(rides).set({ setoutTime: fromNow(hours * hour) }).where(eq(rides.id, id)).run()

test('the organiser cancels a ride after a question, and a refusal is read', async () => {
  await open('pageD/activeMyAdd/activeMyAdd', {}, { as: people.rider })
  expect([cards().length, buttonsOf(cards()[0])]).toEqual([1, ['取消活动', '进入群聊', '报名人数']])
  expect(cards()[0]!.textContent).toContain('骑嗨了，就结束了')

  confirm.answers(false, true, true)
  fails(cancelrelease, refusal('该活动已结束'))
  for (let i = 0; i < 2; i++) await tap('取消活动')
  expect([sentTo(cancelrelease), toasts(), sentTo(selectMyrelease).length]).toEqual([[{ id: trips.own }], ['该活动已结束'], 2])
  fails(cancelrelease)
  await tap('取消活动')
  expect([toasts()[1], cards()[0]!.textContent]).toEqual(['取消成功', expect.stringContaining('已结束')])
})

test('each tab has its own rides, and the one chosen last is read again on coming back', async () => {
  fails(selectMySignupActivities, refusal('稍后再试'))
  await open('pageD/activeMyAdd/activeMyAdd', {}, { as: people.rider })
  await tap('我报名的')
  expect([cards(), front().textContent]).toEqual([[], expect.stringContaining('稍后再试')])
  fails(selectMySignupActivities)
  await tap('重试')
  await tap(cards()[0]!)
  expect(openPage.asked.at(-1)).toEqual(['pageD/publisher/publisher', { type: '0', id: trips.full, statuse: '进行中', types: '0' }])
  await goBack()
  await tap(button(cards()[0], '进入群聊'))
  expect([sentTo(selectMySignupActivities).length, sentTo(selectMyrelease).length, sentTo(addChatRoom).length]).toEqual([3, 1, 1])
})

test.each([[30, [], 1], [10, [false], 0], [10, [true], 1]])('a rider who cancels %i hours before is told what it costs (%j)', async (hours, answers, cancelled) => {
  departsIn(hours)
  await open('pageD/activeMyAdd/activeMyAdd', {}, { as: people.rider })
  await tap('我报名的')
  confirm.answers(...answers)
  const store = useStore()
  store.SET_USERTALKID(chatUserId(people.rider))
  store.msgNoRead = 99
  await tap(button(cards()[0], '取消报名'))
  expect(store.msgNoRead < 99, 'the number without the room that the rider has left').toBe(Boolean(cancelled))
  expect([confirm.asked.length, sentTo(cancelForm).length, toasts()]).toEqual([answers.length, cancelled, cancelled ? ['取消成功'] : []])
  expect(cards()[0]!.textContent.includes('妙峰山')).toBe(!cancelled)
})

test('nothing is cancelled while nobody knows what it costs', async () => {
  await open('pageD/myApplyActivity/myApplyActivity', {}, { as: people.rider })
  fails(findactivitydate, 'offline')
  await tap(button(cards()[0], '取消报名'))
  fails(findactivitydate, { body: { code: 200, message: '操作成功' } })
  confirm.answers(false)
  await tap(button(cards()[0], '取消报名'))
  expect([sentTo(findactivitydate).length, confirm.asked.length, sentTo(cancelForm)]).toEqual([2, 1, []])
})

test('checking in: too early, in time, and once more', async () => {
  await open('pageD/myApplyActivity/myApplyActivity', {}, { as: people.rider })
  expect(cards().slice(0, 3).map(buttonsOf)).toEqual([
    ['取消报名', '进入群聊', '发表评价', '立即签到'], ['进入群聊', '发表评价', '立即签到'], ['进入群聊', '发表评价', '已签到'],
  ])
  await tap(button(cards()[0], '立即签到'))
  expect([toasts(), sentTo(selectMySignupActivities).length]).toEqual([['出发前2小时内才可以签到'], 1])
  departsIn(1)
  await tap(button(cards()[0], '立即签到'))
  await tap(button(cards()[0], '已签到'))
  expect([toasts().slice(1), sentTo(Signin).length, openPage.asked]).toEqual([['签到成功', '您已签到'], 2, []])
})

test('friends are invited to a new ride once', async () => {
  confirm.answers(true)
  share.answers('sent')
  await open('pageD/myAddActivity/myAddActivity', { show: 'true' }, { as: people.rider })
  await tap('报名人数')
  await goBack()
  expect([confirm.asked.length, share.asked]).toEqual([1, [[expect.objectContaining({ title: '晚饭后，去官厅水库看星星' })]]])
})
