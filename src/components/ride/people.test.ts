import { expect, test } from 'vitest'
import { fails, front, open, sentTo, tap } from '../../../tests/support/app'
import { people, trips } from '../../../server/seed'
import { findMyreleasenumber } from '../../api/activity'
import { selRoomMember } from '../../api/chat'
import { selChatUUIdList } from '../../api/message'
import { openPage } from '../../platform/pages'

const rows = () => [...front().querySelectorAll('.rider-row')].map(row => row.textContent)

test('the organiser reads who comes, with which insurances and how to reach them; others only who', async () => {
  await open('pageD/registrationNumber/registrationNumber', { id: trips.open }, { as: people.owner })
  expect(rows()).toEqual([expect.stringMatching(/他购买了骑行意外险x1车辆盗抢险x1手机号码：13800000007紧急联系人：.+紧急联系手机：\d+/)])
  await tap('已签到')
  expect(front().textContent).toContain('暂无已签到信息')
  fails(findMyreleasenumber, { body: { code: 200 } })
  await tap('已取消')
  expect(front().textContent).toContain('暂无已取消信息')
  fails(findMyreleasenumber)
  expect(sentTo(findMyreleasenumber).map(({ type }) => type)).toEqual(['1', '2', '3'])

  await open('pageD/registrationNumber/registrationNumber', { id: trips.open }, { as: people.rider })
  expect(rows()).toEqual([expect.stringMatching(/报名了活动他购买了骑行意外险x1车辆盗抢险x1$/)])
})

test('a group room shows its organiser and the riders', async () => {
  await open('pageB/organizers/organizers', { homeNum: '603' }, { as: people.rider })
  const [organiser, riders] = [...front().querySelectorAll('.card')].map(card => card.textContent)
  expect([organiser, riders]).toEqual(['发布者1人北川机车13800000003', expect.stringMatching(/^报名人3人.*13800000014$/)])
  await tap('我的主页')
  expect(openPage.asked).toEqual([['pageD/personal/personal']])

  fails(selRoomMember, { body: { code: 1, data: null } })
  await open('pageB/organizers/organizers', { homeNum: '603' }, { as: people.rider })
  expect([sentTo(selChatUUIdList), front().textContent]).toEqual([[], expect.stringContaining('重试')])
})
