import { count, eq, getTableColumns, sql, type InferSelectModel, type SQL, type SQLWrapper } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Page } from '../src/api/endpoint'
import { db } from './database'

const finders = new Map<SQLiteTable, { get: (values: { id: string }) => unknown }>()

/** The record of a table with this id, if there is one. Prepared: to write out all columns takes ten times as long as to read them. */
export function byId<Table extends SQLiteTable & { id: SQLiteColumn }>(table: Table, id: string | null | undefined) {
  const finder = finders.get(table) ?? db.select().from(table as SQLiteTable).where(eq(table.id, sql.placeholder('id'))).prepare()
  finders.set(table, finder)
  return finder.get({ id: id ?? '' }) as Table['$inferSelect'] | undefined
}

/** The rows of page `number`, counted from `first`. Safe against anything that a request may bring. */
export function paging(number: string | undefined, size: string | undefined, first = 0) {
  const limit = Math.min(Math.max(Math.trunc(Number(size)) || 10, 1), 1000)
  const index = Math.min(Math.max((Math.trunc(Number(number)) || 0) - first, 0), 1e9)
  return { limit, offset: index * limit }
}

interface Listing<Row> extends SQLWrapper {
  limit(count: number): { offset(count: number): { all(): Row[] } }
}

/** How many rows of a table fit. */
export const numberOf = (table: SQLiteTable, which: SQL | undefined) => db.select({ count: count() }).from(table).where(which).get()!.count

/** How many rows a query has. Only an order of its own keeps SQLite from sorting all that is counted. */
export const countOf = (query: SQLWrapper) => db.get<{ total: number }>(sql`SELECT count(*) AS total FROM (${query.getSQL()}) ORDER BY total`).total

/** One page of a query with the counts over all of it: `page(db.select().from(…).where(…).orderBy(…), pageNo, pageSize)`. */
export function page<Row>(query: Listing<Row>, number: string | undefined, size: string | undefined, first = 0): Page<Row> {
  const { limit, offset } = paging(number, size, first)
  const total = countOf(query)
  return { list: query.limit(limit).offset(offset).all(), total, pages: Math.ceil(total / limit) }
}

/** The same page with each row changed. */
export const mapRows = <Row, Changed>({ list, ...counts }: Page<Row>, change: (row: Row) => Changed): Page<Changed> => ({ ...counts, list: list.map(change) })

/** What somebody searches for, word by word. Each one is compared with every row: of an endless text only the start is read. */
export const wordsIn = (text = '') => [...new Set(text.trim().slice(0, 100).split(/\s+/).filter(Boolean))]

/** Is the column one of these? There may be more of them than a statement takes parameters. */
export const isOneOf = (column: SQLWrapper, values: string[]) => sql`${column} IN (SELECT value FROM json_each(${JSON.stringify(values)}))`

type Columns<Table extends SQLiteTable> = Table['_']['columns']

type Wire<Table extends SQLiteTable, Row> = {
  [Field in keyof Row as Field extends keyof Columns<Table> ? Columns<Table>[Field]['_']['name'] : Field]: Row[Field]
}

/** A row under its column names, the snake_case keys of the wire. What the table doesn't know keeps its name. */
export function wire<Table extends SQLiteTable, Row extends Partial<InferSelectModel<Table>>>(table: Table, row: Row) {
  const columns = getTableColumns(table)
  return Object.fromEntries(Object.entries(row).map(([field, value]) => [columns[field]?.name ?? field, value])) as Wire<Table, Row>
}
