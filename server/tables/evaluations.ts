import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { stamp } from '../time'
import { code, createTime, id } from './columns'

/**
 * One row for each version of a vehicle's story: the newest approved one is shown, and everybody who wrote one is thanked.
 */
export const vehicleStories = sqliteTable('lb_vehicle_story', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  storydetails: text('storydetails').notNull(),
  picture: text('picture').notNull(),
  userid: text('userid').notNull(),
  /** 1 under review, 2 approved, 3 rejected */
  audit: code('audit'),
  createTime: createTime(),
}, table => [index('story_versions').on(table.vehicleid, table.audit, table.createTime, table.id, table.userid)])

export const vehicleStoryPhotos = sqliteTable('lb_vehicle_story_photo', {
  id: id(),
  vehicleid: text('vehicleid').notNull(),
  photo: text('photo').notNull(),
  userid: text('userid').notNull(),
  createTime: createTime(),
}, table => [index('story_photo_vehicle').on(table.vehicleid, table.createTime)])

/** What somebody says of a motorcycle that they have rented, or of a product that they have bought. */
export const evaluation = {
  id: id(),
  /** None where the staff have written it for the platform, under a name and a picture of its own */
  orderId: text('order_id').unique(),
  lbUserName: text('lb_user_name'),
  lbUserHeadportrait: text('lb_user_headportrait'),
  lbUserId: text('lb_user_id').notNull(),
  lbCount: text('lb_count').notNull(),
  lbEvaluateUrl: text('lb_evaluate_url'),
  lbEvaluateTime: text('lb_evaluate_time').notNull().$default(() => stamp()),
  /** Stars, 1 to 5: for the motorcycle, the ride and its owner, or for the goods, their packing and the delivery. None where none were given */
  lbBasicsCarCondition: integer('lb_basics_car_condition'),
  lbDriveExperience: integer('lb_drive_experience'),
  lbOwnerAttitude: integer('lb_owner_attitude'),
  /** 1 good, 2 medium, 3 poor, as `evaluationClass` tells; none for the platform's */
  type: integer('type'),
}

export const vehicleEvaluations = sqliteTable('lb_vehicle_evaluate', {
  ...evaluation,
  lbVehicleId: text('lb_vehicle_id').notNull(),
}, table => [
  index('evaluation_vehicle').on(table.lbVehicleId, table.type, table.lbEvaluateTime),
  index('evaluation_user').on(table.lbUserId, table.lbEvaluateTime),
])

/** The names and pictures that the staff review under. Reviews keep their own copy. */
export const reviewerIdentities = sqliteTable('lb_evaluation_robot', {
  id: id(),
  username: text('username').notNull(),
  headportrait: text('headportrait').notNull(),
  manageid: text('manageid').notNull(),
}, table => [index('reviewer_manager').on(table.manageid)])

/** Good from 4 stars on average, poor below 2.5; none without any. */
export function evaluationClass(...stars: (number | null)[]) {
  const given = stars.filter(star => star !== null)
  if (!given.length) return null
  const average = given.reduce((sum, star) => sum + star, 0) / given.length
  return average >= 4 ? 1 : average >= 2.5 ? 2 : 3
}
