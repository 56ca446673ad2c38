import { computed, markRaw, nextTick, shallowReactive, shallowRef, watch, type Component } from 'vue'
import { facility } from './facility'
import { restartForNewRelease } from './restart'
import { front, interceptBack, type Page } from './stack/pageStack'

// --- toast and loading indicator: part of the first screen, so that they need no network -------------

interface Notice {
  text: string
  icon?: 'none' | 'success' | 'loading'
  position?: 'top' | 'center' | 'bottom'
  /** Keeps taps away from the page. */
  mask?: boolean
}

export const shownToast = shallowRef<Notice>()
const loadings = shallowRef<(Notice & { page?: Page })[]>([])
const shownLoadings = computed(() => loadings.value.filter(({ page }) => !page || page === front.value))

/** What `DialogHost` draws: a toast covers the loading indicator for its while. */
export const notice = computed(() => shownToast.value ?? shownLoadings.value.at(-1))
export const masked = computed(() => Boolean(shownToast.value?.mask || shownLoadings.value.some(({ mask }) => mask)))

let timer: ReturnType<typeof setTimeout>

/** Replaces the toast before it, and outlives a change of page. */
export const toast = facility((text: string, { duration = 1500, ...look }: Omit<Notice, 'text'> & { duration?: number } = {}) => {
  clearTimeout(timer)
  shownToast.value = text ? { text, ...look } : undefined // not every reply has a message
  timer = setTimeout(() => { shownToast.value = undefined }, duration)
})

/** An explanation, which takes its time to read: over as soon as the user goes on. */
export function explain(text: string) {
  toast(text, { duration: 6000 })
  const shown = shownToast.value
  const end = () => {
    stopWatching()
    if (shownToast.value === shown) shownToast.value = undefined
  }
  const stopWatching = watch(front, end, { flush: 'sync' })
  document.addEventListener('click', end, { capture: true, once: true })
}

/** For code that didn't arrive. */
export async function codeIsMissing(error: unknown) {
  console.warn('could not load code', error)
  if (!await restartForNewRelease()) toast('网络连接失败')
}

/**
 * Gives what ends it, to be called in a `finally`: the indicator stays until the last one has ended. One of a page, as all
 * with a mask are, is seen on that page only: whoever goes elsewhere is not kept waiting.
 */
export function showLoading(text: string, { mask, page = mask ? front.value : undefined }: { mask?: boolean; page?: Page } = {}) {
  const loading = { text, icon: 'loading', mask, page } as const
  loadings.value = [...loadings.value, loading]
  return () => { loadings.value = loadings.value.filter(other => other !== loading) }
}

/** The same for what is usually there at once: seen only when it takes longer. */
export function showSlowLoading(page = front.value) {
  let hideLoading = () => {}
  const timer = setTimeout(() => { hideLoading = showLoading('', { page }) }, 400)
  return () => {
    clearTimeout(timer)
    hideLoading()
  }
}

// --- sheets: everything that asks the user something, loaded when it is first needed ----------------

interface Sheet {
  readonly key: number
  readonly component: Component
  readonly props: object
  open: boolean
  readonly finish: (answer?: unknown) => void
}

export const sheets = shallowReactive<Sheet[]>([])

/** Does another sheet lie over this one, or one over the page? Nobody should be read what is below. */
export const isBelow = (sheet?: Sheet) => sheets.slice(sheets.indexOf(sheet!) + 1).some(({ open }) => open)

/** Gives what returns the focus to the control that has it now, for whoever goes by that. A text field would open the phone's keyboard. */
export function keptFocus() {
  const page = front.value
  const control = document.activeElement as HTMLElement
  return () => nextTick(() => { if (front.value === page && !control.matches(':read-write')) control.focus({ preventScroll: true }) })
}

// They lie over all pages: the question of a page that is no longer in front has nobody to answer to.
watch(front, () => sheets.forEach(sheet => sheet.finish()), { flush: 'sync' })

export function removeSheet(sheet: Sheet) {
  const place = sheets.indexOf(sheet)
  if (place >= 0) sheets.splice(place, 1)
}

/** A component that shows a Vant popup as its root and hands over the user's answer with the event `done`. */
type SheetComponent = new (...args: never[]) => { $props: object }
type Answer<Of extends SheetComponent> = InstanceType<Of>['$props'] extends { onDone?: (answer: infer Given) => unknown } ? Given : never

let keys = 0

/** Gives what the user answers; undefined when the sheet is closed without an answer, the phone's "back" included. */
export async function openSheet<Of extends SheetComponent>(
  load: () => Promise<{ default: Of }>, props: InstanceType<Of>['$props'],
): Promise<Answer<Of> | undefined> {
  const asker = front.value
  const hideLoading = showLoading('', { mask: true })
  const loaded = await load().catch(codeIsMissing).finally(hideLoading)
  if (!loaded || front.value !== asker) return undefined
  const returnFocus = keptFocus()
  return new Promise(resolve => {
    let isAnswered = false
    const sheet: Sheet = shallowReactive({
      key: ++keys,
      component: markRaw(loaded.default),
      props,
      open: false,
      finish(answer?: unknown) {
        isAnswered = true
        sheet.open = false
        release()
        void returnFocus()
        resolve(answer as Answer<Of>)
      },
    })
    const release = interceptBack(() => sheet.finish())
    sheets.push(sheet)
    // The controls set themselves up when they open, not when they are made.
    void nextTick(async () => {
      if (isAnswered) return removeSheet(sheet)
      sheet.open = true
      await nextTick()
      const popups = document.querySelectorAll<HTMLElement>('#app > .van-popup')
      popups[popups.length - 1]?.focus({ preventScroll: true }) // it still lies below the screen: the app would scroll there
    })
  })
}

export interface Question {
  title?: string
  text: string
  confirmText?: string
  cancelText?: string
  /** False leaves only the confirming button. */
  cancel?: boolean
  /** Beside the title, for whoever wants neither. */
  closeText?: string
}

const askUser = (question: Question) => openSheet(() => import('./sheets/ConfirmDialog.vue'), question)

/** True when confirmed; false for the other button, a tap beside it and "back". */
export const confirm = facility(async (question: Question) => await askUser(question) ?? false)

/** Something to read and to close; true when the user has closed it by its button. */
export const tellUser = (title: string, text: string) => confirm({ title, text, confirmText: '我知道了', cancel: false })

/** For two ways to go on: undefined for a tap beside the question and "back". */
export const choose = facility(askUser)

/** The index of the chosen item. */
export const actionSheet = facility((items: string[]) => openSheet(() => import('./sheets/ItemSheet.vue'), { items }))
