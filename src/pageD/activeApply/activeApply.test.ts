import { expect, test } from 'vitest'
import { people, trips } from '../../../server/seed'
import { fails, front, open, sentTo, tap } from '../../../tests/support/app'
import { eventdetails, selectMyifform } from '../../api/activity'
import { confirm } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

const page = 'pageD/activeApply/activeApply'
const bar = () => [...front().querySelectorAll('.bottom-bar button')].map(button => button.textContent.trim())
const badge = () => front().querySelector('.ride-cover span')!.textContent
const shown = () => front().textContent

test.each([
  ['a rider', trips.open, people.rider, '进行中', ['活动评价', '已报名骑士', '我要报名']],
  ['whoever has signed up', trips.full, people.rider, '进行中', ['已报名骑士', '活动评价']],
  ['the organiser', trips.own, people.rider, '进行中', ['活动评价', '已报名骑士']],
  ['a guest', trips.open, undefined, '进行中', ['已报名骑士', '活动评价']],
  ['a rider without a place', trips.taken, people.rider, '报名截止', ['活动评价', '已报名骑士']],
])('%s sees where the ride stands today, and may sign up only while it is open', async (_, id, as, staty, buttons) => {
  await open(page, { id, states: staty === '进行中' ? '已结束' : '进行中' }, { as })
  expect([badge(), bar()]).toEqual([staty, buttons])
  expect(sentTo(selectMyifform)).toHaveLength(as ? 1 : 0)
})

test('a touring group tells its fees, a casual ride has none', async () => {
  await open(page, { id: trips.full })
  for (const text of ['总费用200元/人', '余款132元', '手续费5元/人 无法退还', '招募人数20人', '活动形式自驾骑游团', '骑行意外险', '沿途美照']) expect(shown()).toContain(text)

  await open(page, { id: trips.casual })
  for (const text of ['招募人数不限人数', '活动形式随性骑行', '结束时间骑嗨了，就结束']) expect(shown()).toContain(text)
  for (const text of ['费用说明', '费用支出', '保险要求', '选备装备', '沿途美照']) expect(shown()).not.toContain(text)
  confirm.answers(true)
  await tap('查看集合地点')
  expect(confirm.asked[0]![0]).toMatchObject({ title: '集合地点', text: '北京市朝阳区工人体育场北门' })
  await tap('已报名骑士')
  expect(openPage.asked.at(-1)).toEqual(['pageD/registrationNumber/registrationNumber', { id: trips.casual }])
})

test('a ride that lacks what may be missing is shown all the same', async () => {
  fails(eventdetails, { body: { code: 200, result: { id: '1', staty: '报名截止', lb_release_theme: '无题' } } })
  await open(page, { id: '1' }, { as: people.rider })
  expect([badge(), shown()]).toEqual(['报名截止', expect.stringContaining('出发时间：准时出发，过期不候')])
})
