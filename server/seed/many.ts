import { getTableColumns, inArray, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { orderStatus as at } from '../../src/shared/orders/orderStatus'
import { db, together } from '../database'
import { cameToNothing } from '../orders/statuses'
import { ledger, orders, users, vehicleBrowses, vehicles } from '../tables'

/** A number reaches the database as 7.0, which is no place in a list and no part of an id. */
export const whole = (number: number) => sql`CAST(${number} AS INTEGER)`

/** A table of one column, `i`, from 1. */
export const numbers = (count: number) =>
  sql`(WITH RECURSIVE numbers(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM numbers WHERE i < ${whole(count)}) SELECT i FROM numbers)`

/** Copies rows of a table again and again, each with the changes of its number `i`, within the database itself. */
export function multiply(table: SQLiteTable, count: number, changes: Record<string, SQL>, which = sql`TRUE`) {
  const columns = Object.entries(getTableColumns(table))
  const names = sql.join(columns.map(([, column]) => sql.identifier(column.name)), sql`, `)
  const values = sql.join(columns.map(([field, column]) => changes[field] ?? sql`old.${sql.identifier(column.name)}`), sql`, `)
  db.run(sql`
    WITH old AS MATERIALIZED (SELECT *, row_number() OVER () - 1 AS place FROM ${table} WHERE ${which})
    INSERT INTO ${table} (${names}) SELECT ${values} FROM ${numbers(count)} JOIN old ON old.place = i % (SELECT count(*) FROM old)`)
}

/** The money of copies went the same ways; only the payer is another. Until now the column `from` says what each was made of. */
export function copyMoney(kind: string, table: SQLiteTable, payer: SQLiteColumn, from: SQLiteColumn) {
  const [payerName, fromName] = [payer, from].map(({ name }) => sql.identifier(name))
  db.run(sql`
    INSERT INTO ${ledger} (wallet, amount, held, purpose, kind, record_id, paid_by, earning, channel, create_time)
    SELECT iif(money.wallet = old.${payerName}, copy.${payerName}, money.wallet), money.amount, money.held, money.purpose, money.kind, copy.id,
      money.paid_by, money.earning, money.channel, copy.create_time
    FROM ${table} copy JOIN ${table} old ON old.id = copy.${fromName} JOIN ${ledger} money ON money.kind = ${kind} AND money.record_id = old.id
    WHERE copy.id LIKE '8%'`)
  db.run(sql`UPDATE ${table} SET ${fromName} = NULL WHERE id LIKE '8%'`)
}

/** Adds generated vehicles, five looks at each, and orders to a seeded market, to measure how it answers when it is large. */
export function seedMany(vehicleCount: number, orderCount: number): void {
  const everybody = db.select({ id: users.id }).from(users).all().map(({ id }) => id)
  const someone = (step: number) => sql`${JSON.stringify(everybody)} ->> (i * ${whole(step)} % ${whole(everybody.length)})`
  const earlier = (column: string) => sql`datetime(old.${sql.identifier(column)}, '-' || (i * 37 % 400000) || ' minutes')`
  together(() => {
    if (orderCount) {
      // Only what is over: the others would all run out of time at once.
      const isOver = inArray(orders.lbStatus, [at.completed, ...cameToNothing])
      multiply(orders, orderCount, {
        id: sql`'8' || (100000000 + i)`,
        lbOrderNo: sql`'8' || (100000000 + i)`,
        orderKey: sql`NULL`,
        lbRepairOrderNo: sql`NULL`,
        depositFrom: sql`old.id`,
        lbTenantId: someone(7),
        createTime: earlier('create_time'),
        earnedTime: earlier('earned_time'),
        lbCollectionTime: earlier('lb_collection_time'),
        lbReturnTime: earlier('lb_return_time'),
      }, isOver)
      copyMoney('order', orders, orders.lbTenantId, orders.depositFrom)
    }
    if (!vehicleCount) return
    multiply(vehicles, vehicleCount, {
      id: sql`'9' || (100000000 + i)`,
      lbUploadingUserId: someone(5),
      lbVehiclePlate: sql`substr(old.lb_vehicle_plate, 1, 3) || printf('%05X', i)`,
      lbVehicleDailyRent: sql`old.lb_vehicle_daily_rent + i * 700 % 9000`,
      lng: sql`old.lng + (i * 31 % 200 - 100) / 1000.0`,
      lat: sql`old.lat + (i * 17 % 200 - 100) / 1000.0`,
      shelfTime: earlier('shelf_time'),
      createTime: earlier('create_time'),
    })
    multiply(vehicleBrowses, vehicleCount * 5, {
      id: sql`'7' || (100000000 + i)`,
      vehicleId: sql`'9' || (100000001 + i % ${whole(vehicleCount)})`,
      createTime: sql`datetime('now', 'localtime', '-' || (i * 37 % 86400) || ' minutes')`,
    })
  })
}
