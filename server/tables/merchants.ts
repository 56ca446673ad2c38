import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id } from './columns'

/** Head stores, and their branches below them. Grade and avatar are the user's. */
export const merchants = sqliteTable('lb_merchant', {
  id: id(),
  userId: text('user_id').notNull(),
  /** "0" for a head store, the head store's id for a branch */
  merchantId: text('merchant_id').notNull().$default(() => '0'),
  merchantNumber: text('merchant_number'),
  merchantName: text('merchant_name').notNull(),
  ownerName: text('owner_name'),
  /** 1 single store, 2 multi-store */
  merchantType: code('merchant_type'),
  /** 1 A, 2 B, 3 C */
  merchantGrade: integer('merchant_grade'),
  shopPhoto: text('shop_photo'),
  businessLicense: text('business_license'),
  /** Title of the introduction; riders read only its blocks. */
  introductionTitle: text('introduction_title'),
  createTime: createTime(),
}, table => [index('merchant_user').on(table.userId), index('merchant_head').on(table.merchantId)])

/** Who works where: everybody in one store at most, the owner in the head store. */
export const merchantEmployees = sqliteTable('lb_merchant_employee', {
  id: id(),
  merchantId: text('merchant_id').notNull(),
  userId: text('user_id').notNull().unique(),
  /** 1 runs the store, 2 works there */
  employeeType: code('employee_type', 2),
  createTime: createTime(),
}, table => [index('employee_store').on(table.merchantId, table.createTime)])

export const merchantServices = sqliteTable('lb_merchant_service', {
  id: id(),
  merchantId: text('merchant_id').notNull(),
  serviceName: text('service_name').notNull(),
  serviceIntroduce: text('service_introduce'),
  /** 1 one of the platform's four, 2 the merchant's own */
  serviceType: code('service_type'),
  /** 1 offered, 2 not */
  delFlag: code('del_flag'),
}, table => [index('service_merchant').on(table.merchantId)])

/** A merchant's introduction of itself, block by block. */
export const merchantSections = sqliteTable('lb_merchant_section', {
  merchantId: text('merchant_id').notNull(),
  position: integer('position').notNull(),
  /** 1 text, 2 heading, 3 picture, 4 video */
  sectionType: integer('section_type').notNull(),
  sectionContent: text('section_content').notNull(),
}, table => [primaryKey({ columns: [table.merchantId, table.position] })])

/** Somebody wants to become a merchant: the operator's staff decide after a moment. */
export const merchantApplications = sqliteTable('lb_merchant_application', {
  userId: text('user_id').primaryKey(),
  merchantName: text('merchant_name').notNull(),
  ownerName: text('owner_name').notNull(),
  merchantType: code('merchant_type'),
  shopPhoto: text('shop_photo').notNull(),
  businessLicense: text('business_license').notNull(),
  createTime: createTime(),
})
