import { and, desc, eq, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { selectFocusMutually } from '../../src/api/circle'
import { personInRow } from '../accounts'
import { answer } from '../answer'
import { db } from '../database'
import { page } from '../rows'
import { follows, users } from '../tables'

const back = alias(follows, 'back')

answer(selectFocusMutually, ({ focusid = '', page: number, size, pageNo = number, pageSize = size }) => page(
  db.select({
    ...personInRow, userid: follows.userid, focusid: follows.focusid, create_time: follows.createTime,
    mutuallyNum: sql<number>`${back.userid} IS NOT NULL`,
  }).from(follows).innerJoin(users, eq(users.id, follows.userid))
    .leftJoin(back, and(eq(back.userid, follows.focusid), eq(back.focusid, follows.userid)))
    .where(eq(follows.focusid, focusid)).orderBy(desc(follows.createTime), desc(follows.userid)),
  pageNo, pageSize, 0))
