import { onScopeDispose, reactive, watch, type Ref } from 'vue'
import { addressOf } from '../../platform/stack/browserHistory'
import { usePage } from '../../platform/pages'
import { ownStored, store, stored } from '../../platform/storage'

const typed = () => ownStored('typed')?.fields ?? {}
const write = (fields: object) => store('typed', { userId: stored('userId'), fields: { ...fields } })

/** Pages of different records have different addresses. None holds a space. */
const keyOf = (page: Parameters<typeof addressOf>[0], name = '') => `${addressOf(page)} ${name}`

/**
 * For what is being typed or chosen on a page, by name: phones reload the app when the camera or another app needs the memory. True
 * when it has just come back. Gone as soon as it has been sent or the page is left. Passwords, codes and ID numbers don't belong here.
 */
export function outlastReload(fields: Record<string, Ref>) {
  const page = usePage()
  const form = reactive<Record<string, unknown>>(Object.fromEntries(Object.entries(fields).map(([name, field]) => [keyOf(page, name), field])))
  const before = page.isReopened ? typed() : {}
  const back = Object.keys(form).filter(key => key in before)
  for (const key of back) form[key] = before[key]

  const drop = () => write({ ...typed(), ...Object.fromEntries(Object.keys(form).map(key => [key, undefined])) })
  if (!back.length) drop() // left over where the app ended on the page
  watch(form, () => write({ ...typed(), ...form }))
  onScopeDispose(drop)
  return back.length > 0
}

/** For a page whose form has been sent. */
export function forgetTyped(page: Parameters<typeof addressOf>[0]) {
  write(Object.fromEntries(Object.entries(typed()).filter(([key]) => !key.startsWith(keyOf(page)))))
}
