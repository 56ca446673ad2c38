import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { selMessageTypeReadOnlyPage } from '../../../src/api/message'
import {
  delLeaveGiveLike, insertCommentReport, insertLeaveComment, insertLeaveGiveLike, insertLeaveReply, insertVehicleReport, selectLeaveCommentList,
  type MessageNode, type ReplyNode,
} from '../../../src/api/usedCar'
import { db } from '../../database'
import { bikes, people, seed } from '../../seed'
import { reports } from '../../tables'

type Phone = Awaited<ReturnType<typeof phone>>
const vehicleid = bikes.plain // nobody has asked anything there
let rider: Phone, owner: Phone, nurse: Phone

beforeAll(async () => {
  seed();
  [rider, owner, nurse] = [await phone(people.rider), await phone(people.courier), await phone(people.nurse)]
})

const tree = async (by = rider) => (await by(selectLeaveCommentList, { vehicleid, page: 0, size: 1000 })).result
const ask = (by: Phone, comdetails: string, more = {}) => by(insertLeaveComment, { vehicleid, comdetails, ...more })
const reply = (by: Phone, commentbackid: string, becommentname: string, comdetails: string) =>
  by(insertLeaveReply, { commentbackid, becommentname, comdetails, username: '别人', headportrait: '/pictures/a.webp' })

/** "who>whom:what" in the order of the page, with the replies in parentheses. */
const read = (nodes: ReplyNode[]): string => nodes.map(({ lbVehicleLeaveReply: row, replyNodes }) =>
  `${row.username}${row.commentbackstatus ? '>>' : '>'}${row.becommentname}:${row.comdetails}${replyNodes.length ? `(${read(replyNodes)})` : ''}`).join()
const notices = async (by: Phone, userId: string) =>
  (await by(selMessageTypeReadOnlyPage, { userId, type: 2, pageNum: 0, pageSize: 10 })).result.list.map(row => row.lb_message_msg)

test('questions and answers stand below each other under the names of those who are signed in, and tell whom they concern', async () => {
  await ask(rider, '链条换过吗？', { username: '车主', headportrait: '/pictures/b.webp' })
  await ask(nurse, '能便宜点吗')
  const [, first] = (await tree()).list as [MessageNode, MessageNode]
  const message = first.lbVehicleLeaveComment
  expect([message.username, message.comdetails, message.likenum, message.givelikenum]).toEqual(['远方有风', '链条换过吗？', 0, 0])

  await reply(owner, message.id, '远方有风', '上个月换的')
  const answered = async () => (await tree()).list[1]!.replyNodes
  const second = (await answered())[0]!.lbVehicleLeaveReply.id
  await reply(nurse, second, '东哥跑单中', '有票吗')
  const third = (await answered())[0]!.replyNodes[0]!.lbVehicleLeaveReply.id
  await reply(owner, second, '晴天骑士', '有')
  // By hand: below the third level, and to somebody who hasn't written there.
  await reply(rider, third, '平台客服', '谢谢')
  expect(read(await answered())).toBe('东哥跑单中>远方有风:上个月换的(晴天骑士>>东哥跑单中:有票吗,东哥跑单中>>晴天骑士:有,远方有风>>东哥跑单中:谢谢)')
  expect((await tree()).total).toBe(2)

  expect(await notices(owner, people.courier)).toContain('远方有风在您的“岚驰 M125 赤焰红”下留言：链条换过吗？')
  expect(await notices(rider, people.rider)).toContain('东哥跑单中在“岚驰 M125 赤焰红”下回复了您：上个月换的')
  expect((await notices(owner, people.courier)).filter(text => text.includes('上个月换的'))).toEqual([])
})

test('a like counts once for each user, and goes again', async () => {
  await ask(rider, '链条换过吗？')
  const leaveid = (await tree()).list[0]!.lbVehicleLeaveComment.id
  const likes = async (by: Phone) => {
    const { likenum, givelikenum } = (await tree(by)).list[0]!.lbVehicleLeaveComment
    return [likenum, givelikenum]
  }
  await rider(insertLeaveGiveLike, { leaveid, userid: people.rider })
  await rider(insertLeaveGiveLike, { leaveid, userid: people.rider })
  expect([await likes(rider), await likes(owner)]).toEqual([[1, 1], [1, 0]])
  expect((await owner(delLeaveGiveLike, { leaveid, userid: people.rider })).code).toBe(500)
  await rider(delLeaveGiveLike, { leaveid, userid: people.rider })
  expect(await likes(rider)).toEqual([0, 0])
})

test('nobody posts nothing, too much, forbidden words, for somebody else, while banned or where there is no motorcycle', async () => {
  const banned = await phone(people.banned)
  const refusals = await Promise.all([
    ask(rider, ' \n '), ask(rider, '长'.repeat(1001)), ask(rider, '代开发票'), ask(rider, '你好', { userid: people.nurse }), ask(banned, '你好'),
    ask(rider, '你好', { vehicleid: bikes.underReview }), reply(rider, '77', '', '你好'),
  ])
  expect(refusals.map(({ code }) => code)).toEqual(Array(7).fill(500))
  expect(refusals.slice(0, 2).map(({ message }) => message)).toEqual(['请输入您想说的', '内容不能超过1000字'])
  expect((await tree()).total).toBe(0)
  expect((await ask(rider, '长'.repeat(1000))).code).toBe(200)
})

test('a report names a reason and counts once', async () => {
  await ask(nurse, '能便宜点吗')
  const leaveid = (await tree()).list[0]!.lbVehicleLeaveComment.id
  const by = { userid: people.rider }
  expect((await rider(insertVehicleReport, { ...by, vehicleid, reportid: '99' })).code).toBe(500)
  for (const reportid of ['1', '2']) await rider(insertVehicleReport, { ...by, vehicleid, reportid })
  await rider(insertCommentReport, { ...by, commentback: 0, leaveid, reportid: '3' })
  expect(db.select().from(reports).all().map(row => [row.recordId, row.reportid])).toEqual([[vehicleid, '2'], [leaveid, '3']])
})
