import type { Id } from '../../api/endpoint'
import { selectVehicleStory, type VehicleStories } from '../../api/vehicle'
import { record } from '../record'

/** What riders tell about a motorcycle. The reply may have nothing at all while nobody has. */
export const storiesOf = (vehicleid: Id, loaded?: (stories: VehicleStories) => void) => record<VehicleStories>(async () => {
  const reply = await selectVehicleStory({ vehicleid })
  return { ...reply, result: reply.result ?? { vehicleStory: null, vehicleStoryPhotoList: [], vehicleStoryUserList: [] } }
}, { quiet: true, loaded })
