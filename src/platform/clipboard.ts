import { facility } from './facility'
import { stored } from './storage'

/**
 * What the download page copies for phones lies in this browser's own storage. All else is read only where the user has allowed it
 * before: asking would put a question over a page that merely looks.
 */
export async function readClipboard() {
  const referrer = stored('referrer')
  if (referrer) return referrer
  try {
    const name = 'clipboard-read' as PermissionName // not every browser knows it
    const permission = await navigator.permissions.query({ name }).catch(() => undefined)
    return permission?.state === 'granted' ? await navigator.clipboard.readText() : ''
  } catch {
    return ''
  }
}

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
