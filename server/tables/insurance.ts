import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { code, createTime, id } from './columns'

/** Riding accident policies that the operator's staff take out, and cancel again. Whom and when one insures, its order tells. */
export const insuranceNotices = sqliteTable('lb_riding_insurance', {
  id: id(),
  /** 1 to be taken out, 2 to be cancelled */
  lbInsureCode: code('lb_insure_code'),
  /** 1 not yet insured, 2 insured */
  lbInsureStatus: code('lb_insure_status'),
  /** 1 a rental order, 2 a riding activity */
  lbInsureType: code('lb_insure_type'),
  recordId: text('record_id').notNull(),
  createTime: createTime(),
}, table => [
  uniqueIndex('insurance_record').on(table.lbInsureType, table.recordId),
  index('insurance_time').on(table.createTime),
])
