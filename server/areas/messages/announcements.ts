import { desc, eq } from 'drizzle-orm'
import { selecNoticeById, selecSystemNoticeList } from '../../../src/api/user'
import { answer } from '../../answer'
import { db } from '../../database'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import { announcements } from '../../tables'

const { id, title, content, createTime } = announcements

answer(selecSystemNoticeList, ({ page: number, size }) => page(
  db.select({ id, title, createTime }).from(announcements).orderBy(desc(createTime), desc(id)), number, size))

answer(selecNoticeById, ({ id: wanted = '' }) =>
  db.select({ title, content }).from(announcements).where(eq(id, wanted)).get() ?? refuse('该公告不存在'))
