import { index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { stamp } from '../time'
import { code, createTime, id } from './columns'

export const vehicleCollects = sqliteTable('lb_vehicle_collect', {
  id: id(),
  userId: text('user_id').notNull(),
  vehicleId: text('vehicle_id').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('collect_once').on(table.userId, table.vehicleId)])

/** Who looked at what: makes a vehicle popular, and tells what somebody likes. */
export const vehicleBrowses = sqliteTable('lb_vehicle_browse', {
  id: id(),
  userId: text('user_id'),
  vehicleId: text('vehicle_id'),
  vehicleTypeId: text('vehicle_type_id'),
  createTime: createTime(),
}, table => [
  index('browse_vehicle').on(table.vehicleId, table.createTime),
  index('browse_user').on(table.userId, table.vehicleTypeId),
])

/**
 * One row for each version of a vehicle's story: the newest approved one is shown, and everybody who wrote one is thanked.
 */
export const vehicleStories = sqliteTable('lb_vehicle_story', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  storydetails: text('storydetails').notNull(),
  picture: text('picture').notNull(),
  userid: text('userid').notNull(),
  username: text('username'),
  headportrait: text('headportrait'),
  /** 1 under review, 2 approved, 3 rejected */
  audit: code('audit'),
  createTime: createTime(),
}, table => [index('story_vehicle').on(table.vehicleid, table.createTime)])

export const vehicleStoryPhotos = sqliteTable('lb_vehicle_story_photo', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  photo: text('photo').notNull(),
  userid: text('userid').notNull(),
  createTime: createTime(),
}, table => [index('story_photo_vehicle').on(table.vehicleid, table.createTime)])

export const vehicleEvaluations = sqliteTable('lb_vehicle_evaluate', {
  id: id(),
  lbVehicleId: text('lb_vehicle_id').notNull(),
  orderId: text('order_id').unique(),
  lbUserId: text('lb_user_id').notNull(),
  lbUserName: text('lb_user_name'),
  lbUserHeadportrait: text('lb_user_headportrait'),
  lbCount: text('lb_count').notNull(),
  lbEvaluateUrl: text('lb_evaluate_url'),
  lbEvaluateTime: text('lb_evaluate_time').notNull().$default(() => stamp()),
  /** Stars, 1 to 5; none where the tenant gave none */
  lbBasicsCarCondition: integer('lb_basics_car_condition'),
  lbDriveExperience: integer('lb_drive_experience'),
  lbOwnerAttitude: integer('lb_owner_attitude'),
  /** 1 good, 2 medium, 3 poor, as `evaluationClass` tells from the stars */
  type: integer('type').notNull(),
}, table => [
  index('evaluation_vehicle').on(table.lbVehicleId, table.type, table.lbEvaluateTime),
  index('evaluation_user').on(table.lbUserId, table.lbEvaluateTime),
])

/** Good from 4 stars on average, poor below 2.5. */
export function evaluationClass(...stars: (number | null)[]) {
  const given = stars.filter(star => star !== null)
  const average = given.length ? given.reduce((sum, star) => sum + star, 0) / given.length : 3
  return average >= 4 ? 1 : average >= 2.5 ? 2 : 3
}

export const evaluationLikes = sqliteTable('lb_evaluate_give_like', {
  lbVehicleEvaluateId: text('lb_vehicle_evaluate_id').notNull(),
  lbUserId: text('lb_user_id').notNull(),
}, table => [primaryKey({ columns: [table.lbVehicleEvaluateId, table.lbUserId] })])

/** What users tell the operator. */
export const feedback = sqliteTable('lb_user_opinion', {
  id: id(),
  userId: text('user_id').notNull(),
  lbContent: text('lb_content').notNull(),
  /** Pictures, joined by "," */
  lbImgs: text('lb_imgs'),
  createTime: createTime(),
}, table => [index('feedback_user').on(table.userId)])

export const searchHistories = sqliteTable('lb_search_history', {
  id: id(),
  userid: text('userid').notNull(),
  content: text('content').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('search_once').on(table.userid, table.content)])
