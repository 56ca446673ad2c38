import { and, count, desc, eq, notInArray, sql } from 'drizzle-orm'
import { union } from 'drizzle-orm/sqlite-core'
import { deleteCircleMember, insertMember, selectJoinUserList, selectMemberList } from '../../../src/api/circle'
import { nameOf } from '../../../src/shared/people/person'
import { answer } from '../../answer'
import { isListed, join, leave, nameOfCircle, visibleCircle } from '../../circles'
import { db, together } from '../../database'
import { tell } from '../../events'
import { limit } from '../../limit'
import { personInRow, profileCounts } from '../../people/accounts'
import { onClosing } from '../../people/closing'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { circleApplications, circleMembers, circles, follows, users } from '../../tables'

/** The name under which a user is shown. */
const shownName = sql`coalesce(nullif(${users.lbWechatNickname}, ''), nullif(${users.lbAlipayNickname}, ''), ${users.lbNickname}, '')`

answer(selectMemberList, ({ circleid, username = '', page: number, size }, { user }) => {
  const { id, userid } = visibleCircle(circleid, user?.id)
  const isOwner = sql<number>`${circleMembers.userid} = ${userid ?? ''}`
  return page(
    db.select({ id: circleMembers.userid, identity: isOwner, ...personInRow }).from(circleMembers).innerJoin(users, eq(users.id, circleMembers.userid))
      .where(and(eq(circleMembers.circleid, id), username.trim() ? sql`instr(lower(${shownName}), ${username.trim().toLowerCase()})` : undefined))
      .orderBy(desc(isOwner), circleMembers.createTime, circleMembers.userid),
    number, size)
})

/** One invites those whom one follows or is followed by. */
const knownTo = (id: string) => union(
  db.select({ id: follows.focusid }).from(follows).where(eq(follows.userid, id)),
  db.select({ id: follows.userid }).from(follows).where(eq(follows.focusid, id))).as('known')

/** Those whom one can invite, unless they are members already. */
answer(selectJoinUserList, ({ circleid, page: number, size }, asker) => {
  const { id } = asker.sender()
  const circle = visibleCircle(circleid, id)
  const members = db.select({ userid: circleMembers.userid }).from(circleMembers).where(eq(circleMembers.circleid, circle.id))
  const known = knownTo(id)
  return page(
    db.select({ id: users.id, ...personInRow }).from(known).innerJoin(users, eq(users.id, known.id))
      .where(notInArray(users.id, members)).orderBy(users.id),
    number, size)
})

/** Each invitation rings on the other's phone. */
const countInvited = limit(60, '操作过于频繁，请稍后再试')

/** Whom the request names is the new member: the sender, or somebody whom the sender invites. */
answer(insertMember, ({ circleid, userid = '' }, asker) => {
  const sender = asker.sender()
  const circle = visibleCircle(circleid)
  const isInvited = userid !== sender.id
  if (isInvited) {
    const known = knownTo(sender.id)
    if (!db.select().from(known).where(eq(known.id, userid)).get()) refuse('只能邀请您关注的或关注您的骑友')
    countInvited(sender.id)
  }
  together(() => {
    const isNew = join(circle.id, userid)
    if (isNew && isInvited) tell(userid, { type: 16, title: '圈子邀请', text: `${nameOf(sender)}邀请您加入了“${nameOfCircle(circle.id)}”圈子。` })
  })
})

answer(deleteCircleMember, ({ circleid = '', userid }, asker) => leave(circleid, asker.sender(userid).id))

profileCounts(userId => ({
  circleCount: db.select({ count: count() }).from(circleMembers).innerJoin(circles, eq(circles.id, circleMembers.circleid))
    .where(and(eq(circleMembers.userid, userId), isListed)).get()!.count,
}))

onClosing({
  removes({ id }) {
    const all = union(
      db.select({ id: circleMembers.circleid }).from(circleMembers).where(eq(circleMembers.userid, id)),
      db.select({ id: circles.id }).from(circles).where(eq(circles.userid, id))).all()
    for (const circle of all) leave(circle.id, id)
    db.delete(circleApplications).where(eq(circleApplications.userid, id)).run()
  },
})
