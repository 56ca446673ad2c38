import { computed, ref } from 'vue'
import { selectcount, selectevaluationreply } from '../../api/activity'
import type { Id } from '../../api/endpoint'
import { ownId } from '../../platform/storage'
import { record } from '../record'

/** What riders say about a ride: all of it, what is good and what is bad. For `<ReviewList>`; a page loads it each time it shows. */
export function rideReviews(evaluationId: Id) {
  const counts = record(() => selectcount({ evaluationId }))
  const lists = [undefined, 1, 2].map(type => record(() => selectevaluationreply({ evaluationId, userid: ownId(), type })))
  const getType = ref(0)
  const list = computed(() => lists[getType.value]!)
  const reload = () => list.value.load()

  return {
    rideId: evaluationId, counts, list, getType, reload,
    load: () => Promise.all([reload(), counts.load()]),
    choose(type: number) {
      getType.value = type
      return reload()
    },
  }
}

export type RideReviews = ReturnType<typeof rideReviews>
