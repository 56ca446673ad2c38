import { watch } from 'vue'
import { useStore } from '../../store'
import { inFrame } from './chatFrames'

/** Hears every frame of the chat socket once and in order, for as long as the calling page lives. */
export function onFrame(hear: (brought: ReturnType<typeof inFrame>) => void) {
  const store = useStore()
  // At once: of several frames in one go a usual watcher would see the last alone.
  watch(() => store.nowMsg, frame => { if (frame) hear(inFrame(frame)) }, { flush: 'sync' })
}
