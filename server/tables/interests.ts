/*
 * Keeps what users collect, view and search for: unique indexes allow a collected vehicle or a
 * search text once per user, while views may repeat.
 */
import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createTime, id } from './columns'

/**
 * Collecting a vehicle twice violates `collect_once`, so an insert must expect the conflict.
 */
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
 * Texts compare exactly, so "Red" and "red" are two rows; repeating one conflicts, and its
 * `createTime` moves only if an update sets it.
 */
export const searchHistories = sqliteTable('lb_search_history', {
  id: id(),
  userid: text('userid').notNull(),
  content: text('content').notNull(),
  createTime: createTime(),
}, table => [uniqueIndex('search_once').on(table.userid, table.content)])
