import { showLoading } from '../platform/dialogs'
import { storeFile, upload } from '../request/request'

/**
 * Stores the files chosen together, all at once, and gives their addresses in the order of choice. When one of them
 * fails there are none. Taps are kept away until the last has settled.
 */
export async function storeFiles(files: File[], { text = '上传中', url = upload } = {}): Promise<string[] | undefined> {
  const hideLoading = showLoading(text, { mask: true })
  const addresses = await Promise.all(files.map(file => storeFile(file, url)))
  hideLoading()
  return addresses.every(address => address !== undefined) ? addresses : undefined
}
