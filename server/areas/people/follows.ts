import { and, desc, eq, exists, inArray, isNull, ne, not, or, sql, type SQL } from 'drizzle-orm'
import { alias, type SQLiteColumn } from 'drizzle-orm/sqlite-core'
import {
  deleteCircleMutually, insertCircleMutually, insertCircleMutuallyArr, selectCircleMutually, selectFocusMutually, selectMutuallyList,
  selectUserMutually,
} from '../../../src/api/circle'
import { nameOf } from '../../../src/shared/people/person'
import { personInRow, profileCounts } from '../../people/accounts'
import { onClosing } from '../../people/closing'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { tell } from '../../events'
import { limit } from '../../limit'
import { refuse } from '../../refusal'
import { numberOf, page, paging } from '../../rows'
import { follows, posts, users, type User } from '../../tables'

interface Paging {
  page?: string
  size?: string
  pageNo?: string
  pageSize?: string
}

const back = alias(follows, 'back')

/** One page of follows, the latest first, each with the person at its other end. */
const listed = (which: SQL, person: SQLiteColumn, { page: number, size, pageNo = number, pageSize = size }: Paging) => page(
  db.select({
    ...personInRow, userid: follows.userid, focusid: follows.focusid, create_time: follows.createTime,
    mutuallyNum: sql<number>`${back.userid} IS NOT NULL`,
  }).from(follows).innerJoin(users, eq(users.id, person))
    .leftJoin(back, and(eq(back.userid, follows.focusid), eq(back.focusid, follows.userid)))
    .where(which).orderBy(desc(follows.createTime), desc(person)),
  pageNo, pageSize)

answer(selectFocusMutually, ({ focusid = '', ...paging }) => listed(eq(follows.focusid, focusid), follows.userid, paging))
answer(selectUserMutually, ({ userid = '', ...paging }) => listed(eq(follows.userid, userid), follows.focusid, paging))

/** Riders who have posted lately, and whom the user doesn't follow yet: the most followed first. */
answer(selectMutuallyList, ({ userid, page: number, size }, asker) => {
  const { id } = asker.sender(userid)
  const { limit, offset } = paging(number, size)
  const authors = db.select({ id: posts.userid }).from(posts).where(and(eq(posts.kind, 'dynamic'), isNull(posts.robotid)))
    .orderBy(desc(posts.createTime)).limit(1000)
  const followed = db.select().from(follows).where(and(eq(follows.userid, id), eq(follows.focusid, users.id)))
  return db.select({ ...personInRow, id: users.id, robotstate: sql<number>`1` }).from(users)
    .where(and(eq(users.ifUserLogout, 1), ne(users.id, id), inArray(users.id, authors), not(exists(followed))))
    .orderBy(desc(db.$count(follows, eq(follows.focusid, users.id))), users.id).limit(limit).offset(offset).all()
})

/** Each new follow rings on the other's phone. */
const countFollow = limit(60, '操作过于频繁，请稍后再试')

function follow(user: User, focusid: string) {
  const focus = db.select().from(users).where(and(eq(users.id, focusid), eq(users.ifUserLogout, 1))).get() ?? refuse('该用户已注销')
  if (focus.id === user.id) refuse('不能关注自己')
  countFollow(user.id)
  const { changes } = db.insert(follows).values({ userid: user.id, focusid }).onConflictDoNothing().run()
  if (changes) tell(focusid, { type: 30, title: '新的关注', text: `${nameOf(user)} 关注了你` })
}

answer(insertCircleMutually, ({ userid, focusid = '' }, asker) => together(() => follow(asker.sender(userid), focusid)))

answer(insertCircleMutuallyArr, ({ userid, focusid = '' }, asker) => together(() => {
  const user = asker.sender(userid)
  for (const id of new Set(focusid.split(','))) follow(user, id)
}))

answer(deleteCircleMutually, ({ userid, focusid = '' }, asker) => {
  db.delete(follows).where(and(eq(follows.userid, asker.sender(userid).id), eq(follows.focusid, focusid))).run()
})

/** A visitor follows nobody. */
answer(selectCircleMutually, ({ focusid = '' }, { user }) => user ? numberOf(follows, and(eq(follows.userid, user.id), eq(follows.focusid, focusid))) : 0)

profileCounts(id => ({ followCount: numberOf(follows, eq(follows.userid, id)), focusCount: numberOf(follows, eq(follows.focusid, id)) }))

onClosing({ removes: ({ id }) => db.delete(follows).where(or(eq(follows.userid, id), eq(follows.focusid, id))).run() })
