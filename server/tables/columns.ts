import { customType, integer, text } from 'drizzle-orm/sqlite-core'
import { fenOf } from '../../src/shared/money'
import { stamp } from '../time'

/** Yuan in the app, whole fen in the file: sums stay exact. In an SQL expression of your own, count in fen. */
export const yuan = customType<{ data: number; driverData: number }>({
  dataType: () => 'integer',
  toDriver: fenOf,
  fromDriver: value => value / 100,
})

let made = 0

/** 19 digits that rise with time, so that a newer record has the higher id. */
export const newId = () => `${Date.now()}${String(made++ % 1e6).padStart(6, '0')}`

export const id = () => text('id').primaryKey().$default(newId)
export const createTime = () => text('create_time').notNull().$default(() => stamp())
/** A code that starts as 1, which mostly means "no". */
export const code = <Name extends string>(name: Name, start = 1) => integer(name).notNull().$default(() => start)
