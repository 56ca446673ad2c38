import { shallowRef } from 'vue'
import { editmyactivity, eventdetails, type Activity } from '../../api/activity'
import type { Id } from '../../api/endpoint'
import { picturesIn } from '../../shared/display'
import { record } from '../../shared/record'
import { accepted } from '../../shared/reply'

interface Media {
  beautifulScenery: string[]
  charmingPhoto: string[]
  publicityVideo: string
}

const mediaOf = ({ beautiful_scenery, charming_photo, publicity_video }: Activity): Media =>
  ({ beautifulScenery: picturesIn(beautiful_scenery), charmingPhoto: picturesIn(charming_photo), publicityVideo: publicity_video ?? '' })

/** A ride, and its pictures and video as its organiser changes them. Each change saves the whole set, one after the other. */
export function rideMedia(id: Id, saved: () => unknown) {
  const media = shallowRef<Media>()
  /** As the back end has it. */
  let stored: Media
  let [changes, changesAsked] = [0, 0]
  let saving = Promise.resolve()

  const info = record(() => {
    changesAsked = changes
    return eventdetails({ id })
  }, {
    loaded(ride) {
      // What has been changed since is newer than the answer.
      if (changesAsked === changes) media.value = stored = mediaOf(ride)
    },
  })

  async function save(change: number) {
    const sent = media.value!
    if (await accepted(editmyactivity({ id, ...sent }))) {
      stored = sent
      saved()
    } else if (change === changes) {
      media.value = stored
      await info.load()
    }
  }

  function change(part: Partial<Media>) {
    const mine = ++changes
    media.value = { ...media.value!, ...part }
    saving = saving.then(() => save(mine))
  }

  return { info, media, change, load: () => saving.then(() => info.load()) }
}
