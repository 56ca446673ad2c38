import { index, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createTime, id } from './columns'

/** What is asked and answered in public under a motorcycle for sale: messages, replies to them, and replies to those. */
export const vehicleMessages = sqliteTable('lb_vehicle_leave_comment', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  userid: text('userid').notNull(),
  comdetails: text('comdetails').notNull(),
  /** The message or reply that this one stands below; none for a message */
  commentbackid: text('commentbackid'),
  /** Whom a reply answers */
  beuserid: text('beuserid'),
  createTime: createTime(),
}, table => [index('vehicle_message').on(table.vehicleid, table.commentbackid, table.createTime)])

export const vehicleMessageLikes = sqliteTable('lb_vehicle_leave_give_like', {
  leaveid: text('leaveid').notNull(),
  userid: text('userid').notNull(),
}, table => [primaryKey({ columns: [table.leaveid, table.userid] })])

/** What users have reported to the operator's staff, and for which of `reportReasons`. */
export const reports = sqliteTable('lb_report', {
  userid: text('userid').notNull(),
  about: text('about').notNull(),
  recordId: text('record_id').notNull(),
  reportid: text('reportid').notNull(),
  createTime: createTime(),
}, table => [primaryKey({ columns: [table.userid, table.about, table.recordId] })])
