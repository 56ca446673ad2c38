import { parseArgs } from 'node:util'
import { db } from '../server/database'
import { seed, seedMany } from '../server/seed'
import { settings } from '../server/settings'
import { users } from '../server/tables'

/** Fills the local market for measurements: `npm run seed -- --vehicles 20000 --orders 10000`. */

const { values } = parseArgs({ options: { vehicles: { type: 'string', default: '0' }, orders: { type: 'string', default: '0' } } })
const [vehicles, orders] = [Number(values.vehicles), Number(values.orders)]
if (!Number.isInteger(vehicles) || !Number.isInteger(orders)) throw new Error('how many? --vehicles 20000 --orders 10000')

if (!db.select().from(users).get()) seed()
try {
  seedMany(vehicles, orders)
  console.info(`${vehicles} vehicles and ${orders} orders more in ${settings.dataFolder}`)
} catch (error) {
  console.error('Nothing has been added. A market grows only once: "npm run reset" starts anew.', (error as Error).cause)
  process.exitCode = 1
}
