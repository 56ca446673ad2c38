import { expect, test } from 'vitest'
import type { MessageNode, ReplyNode } from '../../api/usedCar'
import { entriesOf, fullWidth, saleState, shortForm, timeAgo } from './rules'

test.each([
  [{}, '已出售'], [{ lb_if_reserve: 1 }, '出售中'], [{ lb_if_reserve: 2 }, '已出售'], [{ lb_if_reserve: 1, ifReserve: 1 }, '已预订'],
  [{ isGlimpse: true as const }, ''],
])('%j is %s', (vehicle, state) => expect(saleState(vehicle)).toBe(state))

test('a description folds after 62 characters', () => {
  expect([62, 63].map(length => shortForm('字'.repeat(length)))).toEqual(['字'.repeat(62), `${'字'.repeat(62)}...`])
})

test('pictures that don’t take the whole width stand in pairs', () => {
  expect([0, 1, 2, 3, 4, 5, 6, 7].map(fullWidth)).toEqual([0, 1, 2, 3, 4, 3, 4, 3])
})

const [second, minute, hour] = [1000, 60_000, 3_600_000]
test.each([
  [-hour, '刚刚更新'], [10 * minute - second, '刚刚更新'], [10 * minute, '10分钟前更新了车辆'], [59.5 * minute, '60分钟前更新了车辆'],
  [hour, '1小时前更新了车辆'], [23.5 * hour, '24小时前更新了车辆'], [24 * hour, '1天前更新了车辆'], [36 * hour, '2天前更新了车辆'],
])('%d ms ago reads %s', (passed, text) => {
  expect(timeAgo('2021-06-01 08:30:00', new Date(2021, 5, 1, 8, 30).getTime() + passed)).toBe(text)
})

test('whoever answers a reply of the third level answers below the second, by name', () => {
  const written = (id: string) => ({ id, username: `作者${id}`, headportrait: '', comdetails: id, createTime: '' })
  const reply = (id: string, commentbackstatus: number, ...replyNodes: ReplyNode[]): ReplyNode =>
    ({ lbVehicleLeaveReply: { ...written(id), becommentname: '某人', commentbackstatus }, replyNodes })
  const tree: MessageNode[] = [
    { lbVehicleLeaveComment: { ...written('1'), likenum: 0, givelikenum: 0 }, replyNodes: [reply('2', 0), reply('3', 0, reply('4', 1, reply('5', 1)))] },
    { lbVehicleLeaveComment: { ...written('6'), likenum: 0, givelikenum: 0 }, replyNodes: [] },
  ]
  expect(entriesOf(tree).map(({ id, level, answered, answer }) => [id, level, answered, ...Object.values(answer)])).toEqual([
    ['1', 0, undefined, '1', '0', '作者1'],
    ['2', 1, undefined, '2', '1', '作者2'],
    ['3', 1, undefined, '3', '1', '作者3'],
    ['4', 2, '某人', '3', '1', '作者4'],
    ['6', 0, undefined, '6', '0', '作者6'],
  ])
})
