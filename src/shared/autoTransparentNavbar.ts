import { computed, ref } from 'vue'
import { onPageScroll } from '../platform/pages'

const rgba = (hex: string, alpha: number) => `rgba(${[1, 3, 5].map(at => parseInt(hex.slice(at, at + 2), 16)).join(', ')}, ${alpha})`

/** The colours of a title bar that fades in over the first 100 pixels of scrolling. Both are given as "#rrggbb". */
export function autoTransparentNavbar(background: string, title: string) {
  const opacity = ref(0)
  onPageScroll(scrollTop => { opacity.value = Math.min(scrollTop / 100, 1) })
  return computed(() => ({
    opacity: opacity.value,
    background: { backgroundColor: rgba(background, opacity.value) },
    titleColor: rgba(title, opacity.value),
  }))
}
