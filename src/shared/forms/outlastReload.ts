import { onScopeDispose, watch, type Ref } from 'vue'
import { usePage } from '../../platform/pages'
import { store as keep, stored } from '../../platform/storage'

/**
 * For what is being typed or chosen on a page: phones reload the app when the camera or another app needs the memory. True when it has
 * just come back. Gone as soon as the page is left.
 */
export function outlastReload(form: Ref<object>) {
  const { path, query, isReopened } = usePage()
  const key = `${stored('userId')} ${path}?${new URLSearchParams(query)}`
  function drop() {
    const { [key]: _, ...others } = stored('typed') ?? {}
    keep('typed', others)
  }

  const typed = isReopened ? stored('typed')?.[key] : undefined
  if (typed) form.value = typed
  else drop() // left over where the app ended on the page
  watch(form, now => keep('typed', { ...stored('typed'), [key]: now }), { deep: true })
  onScopeDispose(drop)
  return typed !== undefined
}
