/*
 * Runs the seeding of each area in turn, and gives other code one place to import the seeds and
 * their known ids from. Some steps read from the database what earlier ones have inserted, so
 * their order matters. seedMany and its kin are only passed on here; seed doesn't call them.
 */
import { together } from '../database'
import { seedAnnouncements } from './announcements'
import { seedAreaPosts } from './areaPosts'
import { seedCircles } from './circles'
import { seedEarnings } from './earnings'
import { seedFollows } from './follows'
import { seedHome } from './home'
import { seedInsurance } from './insurance'
import { seedMall } from './mall'
import { seedMessages } from './messages'
import { seedOpinions } from './opinions'
import { seedOrders } from './orders'
import { seedPartners } from './partners'
import { seedPeople } from './people'
import { seedPosts } from './posts'
import { seedTalk } from './talk'
import { seedPurchases } from './purchases'
import { seedRideReviews } from './rideReviews'
import { seedRides } from './rides'
import { seedVehicleMessages } from './vehicleMessages'
import { seedVehicles } from './vehicles'

export { clubs } from './circles'
export { seedMany } from './many'
export { seedManyPosts } from './manyPosts'
export { seedManyProducts } from './manyProducts'
export { partnerId } from './partners'
export { branchId, password, people, type Person } from './people'
export { seedManyRides } from './manyRides'
export { trips } from './rides'
export { bikes } from './vehicles'

/** Fills an empty database with a small market. */
export function seed(): void {
  together(() => {
    seedPeople()
    seedPartners()
    seedVehicles()
    seedOpinions()
    seedVehicleMessages()
    seedOrders()
    seedPurchases()
    seedHome()
    seedMall()
    seedMessages()
    // Reads the orders that are in the database by now, so it can't come before seedOrders.
    seedInsurance()
    seedFollows()
    seedAnnouncements()
    // Needs the people and vehicles from above, as it looks up owners and models in the database.
    seedCircles()
    seedPosts()
    seedAreaPosts()
    seedTalk()
    seedRides()
    seedEarnings()
    seedRideReviews()
  })
}
