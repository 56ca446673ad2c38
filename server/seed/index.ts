import { together } from '../database'
import { seedPeople } from './people'
import { seedVehicles } from './vehicles'

export { password, people } from './people'
export { bikes } from './vehicles'

/** Fills an empty database with a small market. */
export function seed(): void {
  together(() => {
    seedPeople()
    seedVehicles()
  })
}
