/**
 * The records of the market, a file per subject. A column's name is its key on the wire in snake_case, its field the one
 * in camelCase, so both spellings of a record come from one row. Ids are texts, times are local "2021-06-01 08:30:00",
 * lists of pictures are their addresses joined by ",". A column may be empty unless it is `notNull`.
 */
export { newId } from './columns'
export * from './chat'
export * from './circles'
export * from './evaluations'
export * from './follows'
export * from './home'
export * from './invoices'
export * from './insurance'
export * from './interests'
export * from './ledger'
export * from './mall'
export * from './merchants'
export * from './messages'
export * from './opinions'
export * from './orders'
export * from './partners'
export * from './payments'
export * from './people'
export * from './posts'
export * from './purchases'
export * from './rides'
export * from './vehicles'
export * from './vehicleTerms'
export * from './withdrawals'
