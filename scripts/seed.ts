import { parseArgs } from 'node:util'
import { db, inFolder, together } from '../server/database'
import { seed, seedMany, seedManyPosts, seedManyProducts, seedManyRides } from '../server/seed'
import { settings } from '../server/settings'
import { users } from '../server/tables'

/** Fills the local market for measurements: `npm run seed -- --vehicles 20000 --orders 10000 --circles 2000 --posts 100000 --products 5000 --sales 10000 --rides 5000`. */

const names = ['vehicles', 'orders', 'circles', 'posts', 'products', 'sales', 'rides'] as const
const { values } = parseArgs({ options: Object.fromEntries(names.map(name => [name, { type: 'string' }])) })
const counts = names.map(name => Number(values[name] ?? 0))
if (!counts.every(Number.isInteger)) throw new Error('how many? --vehicles 20000 --orders 10000')
const [vehicles = 0, orders = 0, circles = 0, posts = 0, products = 0, sales = 0, rides = 0] = counts

inFolder(() => db.select().from(users).get() ?? seed())
try {
  inFolder(() => together(() => {
    seedMany(vehicles, orders)
    seedManyPosts(circles, posts)
    seedManyProducts(products, sales)
    seedManyRides(rides)
  }))
  console.info(`${names.map((name, i) => `${counts[i]} ${name}`).join(', ')} more in ${settings.dataFolder}`)
} catch (error) {
  console.error('Nothing has been added. A market grows only once: "npm run reset" starts anew.', (error as Error).cause)
  process.exitCode = 1
}
