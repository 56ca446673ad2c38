import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createTime, id } from './columns'

/** What users think of a record: `kind` and `recordId` name it, as in the ledger. `server/opinions` writes and removes them. */

/** Who likes what. */
export const likes = sqliteTable('lb_like', {
  id: id(),
  kind: text('kind').notNull(),
  recordId: text('record_id').notNull(),
  userid: text('userid').notNull(),
  /** The record's author */
  beuserid: text('beuserid').notNull(),
  createTime: createTime(),
}, table => [
  uniqueIndex('like_once').on(table.kind, table.recordId, table.userid),
  index('like_praise').on(table.beuserid, table.kind, table.createTime, table.id, table.userid),
])

/** What users have reported to the operator's staff, and for which of `reportReasons`. */
export const reports = sqliteTable('lb_report', {
  kind: text('kind').notNull(),
  recordId: text('record_id').notNull(),
  userid: text('userid').notNull(),
  reportid: text('reportid').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('report_once').on(table.kind, table.recordId, table.userid)])

/** Comments on a record, replies to them, and replies to those. */
export const comments = sqliteTable('lb_comment', {
  id: id(),
  kind: text('kind').notNull(),
  recordId: text('record_id').notNull(),
  /** The comment or reply that this one stands below; none for a comment */
  commentbackid: text('commentbackid'),
  userid: text('userid').notNull(),
  /** Whom it answers: the record's author, or that of a comment or reply */
  beuserid: text('beuserid').notNull(),
  comdetails: text('comdetails').notNull(),
  createTime: createTime(),
}, table => [
  index('comment_record').on(table.kind, table.recordId, table.commentbackid, table.createTime, table.id),
  index('comment_above').on(table.commentbackid),
  index('comment_author').on(table.userid, table.kind, table.commentbackid, table.createTime, table.id),
  index('comment_received').on(table.beuserid, table.commentbackid, table.createTime, table.id),
])
