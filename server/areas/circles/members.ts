import { and, desc, eq, ne, notInArray, or, sql } from 'drizzle-orm'
import { union } from 'drizzle-orm/sqlite-core'
import { deleteCircleMember, insertMember, selectJoinUserList, selectMemberList, selectSalesBusinessList } from '../../../src/api/circle'
import { answer } from '../../answer'
import { leave, visibleCircle } from '../../circles'
import { db } from '../../database'
import { personInRow } from '../../people/accounts'
import { onClosing } from '../../people/closing'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { circleApplications, circleMembers, circles, follows, users } from '../../tables'

const lines = ['摩托车销售', '二手车交易', '维修保养', '改装定制', '骑行装备', '租赁', '驾驶培训', '赛事活动', '媒体内容', '其他']

answer(selectSalesBusinessList, () => lines.map((salesbusinessname, n) => ({ id: String(n + 1), salesbusinessname })))

/** The name under which a user is shown. */
const shownName = sql`coalesce(nullif(${users.lbWechatNickname}, ''), nullif(${users.lbAlipayNickname}, ''), ${users.lbNickname}, '')`

answer(selectMemberList, ({ circleid, username = '', page: number, size }, { user }) => {
  const { id, userid } = visibleCircle(circleid, user?.id)
  const isOwner = sql<number>`${users.id} = ${userid ?? ''}`
  return page(
    db.select({ id: users.id, ...personInRow, identity: isOwner }).from(circleMembers).innerJoin(users, eq(users.id, circleMembers.userid))
      .where(and(eq(circleMembers.circleid, id), username.trim() ? sql`instr(lower(${shownName}), ${username.trim().toLowerCase()})` : undefined))
      .orderBy(desc(isOwner), circleMembers.createTime, users.id),
    number, size, 0)
})

/** Those whom one follows or is followed by, unless they are members already. */
answer(selectJoinUserList, ({ circleid, page: number, size }, asker) => {
  const { id } = asker.sender()
  const circle = visibleCircle(circleid, id)
  const members = db.select({ userid: circleMembers.userid }).from(circleMembers).where(eq(circleMembers.circleid, circle.id))
  return page(
    db.selectDistinct({ id: users.id, ...personInRow }).from(users)
      .innerJoin(follows, or(and(eq(follows.userid, id), eq(follows.focusid, users.id)), and(eq(follows.focusid, id), eq(follows.userid, users.id))))
      .where(and(eq(users.ifUserLogout, 1), notInArray(users.id, members)))
      .orderBy(users.id),
    number, size, 0)
})

answer(insertMember, ({ circleid, userid = '' }, asker) => {
  const sender = asker.sender()
  const circle = visibleCircle(circleid, sender.id)
  const { id } = db.select({ id: users.id }).from(users).where(and(eq(users.id, userid), ne(users.ifUserLogout, 2))).get() ?? refuse('该用户已注销')
  db.insert(circleMembers).values({ circleid: circle.id, userid: id }).onConflictDoNothing().run()
})

answer(deleteCircleMember, ({ circleid = '', userid }, asker) => leave(circleid, asker.sender(userid).id))

onClosing({
  removes({ id }) {
    const all = union(
      db.select({ id: circleMembers.circleid }).from(circleMembers).where(eq(circleMembers.userid, id)),
      db.select({ id: circles.id }).from(circles).where(eq(circles.userid, id))).all()
    for (const circle of all) leave(circle.id, id)
    db.delete(circleApplications).where(eq(circleApplications.userid, id)).run()
  },
})
