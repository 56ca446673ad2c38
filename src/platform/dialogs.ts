import { computed, shallowRef } from 'vue'
import { facility } from './facility'

interface Notice {
  text: string
  icon?: 'none' | 'success' | 'loading'
  /** Keeps taps away from the page. */
  mask?: boolean
}

const shownToast = shallowRef<Notice>()
const loadings = shallowRef<Notice[]>([])

/** What `DialogHost` draws: a toast covers the loading indicator for its while. */
export const notice = computed(() => shownToast.value ?? loadings.value.at(-1))
export const masked = computed(() => Boolean(shownToast.value?.mask || loadings.value.some(loading => loading.mask)))

let timer: ReturnType<typeof setTimeout>

/** Replaces the toast before it, and outlives a change of page. */
export const toast = facility((text: string, { duration = 1500, ...look }: Omit<Notice, 'text'> & { duration?: number } = {}) => {
  clearTimeout(timer)
  shownToast.value = { text, ...look }
  timer = setTimeout(() => { shownToast.value = undefined }, duration)
})

/** Every `showLoading` wants its `hideLoading`, in a `finally`: the indicator stays until the last one has come. */
export const showLoading = facility((text: string, { mask }: { mask?: boolean } = {}) => {
  loadings.value = [...loadings.value, { text, icon: 'loading', mask }]
})

export function hideLoading() {
  loadings.value = loadings.value.slice(0, -1)
}
