/*
 * Holds advertisements and app releases in two unrelated tables, whose defaults Drizzle fills in
 * on insert, so raw SQL must supply them.
 */
import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { createTime, id } from './columns'

export const advertisements = sqliteTable('lb_advertisement', {
  id: id(),
  /** "home_banner", "home_hot_list", "home_rent_list" or "home_sale_list" */
  placement: text('placement').notNull(),
  position: integer('position').notNull(),
  adImgUrl: text('ad_img_url').notNull(),
  adOpenUrl: text('ad_open_url').notNull().$default(() => ''),
})

/**
 * `type` is not unique: a platform can have many rows, the latest added with the highest id.
 */
export const appReleases = sqliteTable('lb_app_update', {
  id: id(),
  /** 1 Android, 2 iOS */
  type: integer('type').notNull(),
  versionnumber: text('versionnumber').notNull(),
  updateaddress: text('updateaddress').notNull(),
  createTime: createTime(),
})
