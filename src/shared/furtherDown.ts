import { ref, watch, type Ref } from 'vue'
import { onShow } from '../platform/pages'
import { afterPaint, slide } from '../platform/stack/pageStack'

/** True when the page has slid in and shows what it opens with: what lies further down is built only then. */
export function furtherDown(shown: Readonly<Ref<unknown>>) {
  const isStill = ref(false)
  const mayFollow = ref(false)
  onShow(() => setTimeout(() => { isStill.value = true }, slide))
  watch([shown, isStill], ([found, still]) => { if (found && still) afterPaint(() => { mayFollow.value = true }) })
  return mayFollow
}
