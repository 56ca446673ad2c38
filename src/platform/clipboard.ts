import { facility } from './facility'

/** Reads only where the user has allowed it before: asking would put a question over a page that merely looks. */
export const readClipboard = facility(async () => {
  try {
    const { state } = await navigator.permissions.query({ name: 'clipboard-read' as PermissionName })
    return state === 'granted' ? await navigator.clipboard.readText() : undefined
  } catch {
    return undefined // not every browser knows this permission
  }
})

export const writeClipboard = facility(async (text: string) => {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copySelected(text)
  }
})

/** The old way: the only one for a page without HTTPS, as on a phone that tries the app out over the local network. */
function copySelected(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}
