import { index, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id } from './columns'

/** Area partners and who applies to be one. Each has an account of its own beside the user's. */
export const partners = sqliteTable('lb_area_partner', {
  id: id(),
  lbUserId: text('lb_user_id').notNull().unique(),
  /** The phone number that signs in to it */
  lbAccountNumber: text('lb_account_number').notNull().unique(),
  /** Never leaves the back end. */
  passwordHash: text('password_hash').notNull(),
  lbProvince: text('lb_province').notNull(),
  lbCity: text('lb_city').notNull(),
  /** Ids joined by "," */
  lbBusiness: text('lb_business').notNull(),
  lbOther: text('lb_other'),
  /** 1 waits for the staff's look, 2 approved */
  audit: code('audit'),
  createTime: createTime(),
})

/** What a partner has searched for in the lists of invited users and of their motorcycles */
export const partnerSearches = sqliteTable('lb_partner_search', {
  id: id(),
  partnerId: text('partner_id').notNull(),
  list: text('list', { enum: ['users', 'vehicles'] }).notNull(),
  keyword: text('keyword').notNull(),
}, table => [index('partner_search').on(table.partnerId, table.list, table.id)])

export type Partner = typeof partners.$inferSelect
