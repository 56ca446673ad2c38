import { parseArgs } from 'node:util'
import { db, together } from '../server/database'
import { seed, seedMany, seedManyPosts } from '../server/seed'
import { settings } from '../server/settings'
import { users } from '../server/tables'

/** Fills the local market for measurements: `npm run seed -- --vehicles 20000 --orders 10000 --circles 2000 --posts 100000`. */

const some = { type: 'string', default: '0' } as const
const { values } = parseArgs({ options: { vehicles: some, orders: some, circles: some, posts: some } })
const [vehicles, orders, circles, posts] = [values.vehicles, values.orders, values.circles, values.posts].map(Number) as [number, number, number, number]
if (![vehicles, orders, circles, posts].every(Number.isInteger)) throw new Error('how many? --vehicles 20000 --orders 10000')

if (!db.select().from(users).get()) seed()
try {
  together(() => {
    seedMany(vehicles, orders)
    seedManyPosts(circles, posts)
  })
  console.info(`${vehicles} vehicles, ${orders} orders, ${circles} circles and ${posts} posts more in ${settings.dataFolder}`)
} catch (error) {
  console.error('Nothing has been added. A market grows only once: "npm run reset" starts anew.', (error as Error).cause)
  process.exitCode = 1
}
