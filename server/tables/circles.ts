import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { stamp } from '../time'
import { code, createTime, id } from './columns'

export const circles = sqliteTable('lb_friends_circle', {
  id: id(),
  /** 1 interest, 2 region, 3 car model */
  circletype: integer('circletype').notNull(),
  circlename: text('circlename'),
  /** A city without its "市" */
  areaid: text('areaid'),
  brandid: text('brandid'),
  modelsid: text('modelsid'),
  vehiclename: text('vehiclename'),
  circlecontent: text('circlecontent'),
  circleinterest: text('circleinterest'),
  coverpicture: text('coverpicture').notNull(),
  /** The owner; one without looks for one */
  userid: text('userid'),
  /** The owner's name as shown, and WeChat account, which is for the owner alone */
  circlemain: text('circlemain'),
  releasewechat: text('releasewechat'),
  robottype: text('robottype'),
  /** 1 under review, 2 listed, 3 refused */
  audit: code('audit'),
  /** Waits for the staff's look since then */
  reviewSince: text('review_since'),
  createTime: createTime(),
}, table => [index('circle_kind').on(table.audit, table.circletype), index('circle_owner').on(table.userid, table.createTime)])

export type CircleRecord = typeof circles.$inferSelect

export const circleMembers = sqliteTable('lb_circle_member', {
  circleid: text('circleid').notNull(),
  userid: text('userid').notNull(),
  /** Has read the circle until then */
  seenTime: text('seen_time').notNull().$default(() => stamp()),
  createTime: createTime(),
}, table => [primaryKey({ columns: [table.circleid, table.userid] }), index('member_user').on(table.userid, table.createTime)])

/** Who wants to own a circle without an owner. Name and ID number are those of the profile. */
export const circleApplications = sqliteTable('lb_circle_apply', {
  id: id(),
  circleid: text('circleid').notNull(),
  userid: text('userid').notNull(),
  locationcity: text('locationcity'),
  professional: text('professional'),
  education: text('education'),
  /** 1 = has managed a circle before, 2 = has not */
  mgrsuffer: integer('mgrsuffer'),
  /** Lines of business, joined by "," */
  businessid: text('businessid'),
  reason: text('reason'),
  /** 1 waits for the staff, 2 granted, 3 refused */
  audit: code('audit'),
  createTime: createTime(),
}, table => [index('application_waiting').on(table.audit, table.createTime), index('application_user').on(table.userid)])
