import { confirm, showLoading } from '../../platform/dialogs'
import { choosePictures, scaledDown } from '../../platform/media'
import { topPage } from '../../platform/pages'
import { storeFile, upload } from '../../request/upload'

/** What has arrived needn't travel again when the others are tried once more. */
const arrived = new WeakMap<File, string>()

/**
 * Stores the files chosen together, all at once, and gives their addresses in the order of choice. When one of them
 * fails there are none. Taps are kept away until the last has settled. Pictures are made smaller before they travel;
 * those of papers keep what has to be read on them.
 */
export async function storeFiles(
  files: File[], { text = '上传中', url = upload, papers = url !== upload }: { text?: string; url?: string; papers?: boolean } = {},
): Promise<string[] | undefined> {
  let hideLoading = showLoading(text, { mask: true })
  let stored = files.filter(file => arrived.has(file)).length
  function tellProgress() {
    const hideBefore = hideLoading
    hideLoading = showLoading(`${text} ${++stored}/${files.length}`, { mask: true })
    hideBefore()
  }
  // Scaling takes much memory: one picture at a time, while those before it are on their way.
  let scaling = Promise.resolve<unknown>(undefined)
  const addresses = await Promise.all(files.map(async file => {
    if (arrived.has(file)) return arrived.get(file)
    const smaller = scaling.then(() => scaledDown(file, papers ? 2560 : 1600))
    scaling = smaller
    const address = await storeFile(await smaller, url)
    if (address) arrived.set(file, address)
    if (files.length > 1) tellProgress()
    return address
  }))
  hideLoading()
  return addresses.every(address => address !== undefined) ? addresses : undefined
}

/** Lets the user choose pictures and stores them, with another try as often as the user likes. */
export async function chosenPictures(count: number): Promise<string[]> {
  const page = topPage.value
  const files = await choosePictures({ count })
  if (!files) return []
  let stored
  do stored = await storeFiles(files)
  while (!stored && topPage.value === page && await confirm({ text: '图片上传失败', confirmText: '重试' }))
  return stored ?? []
}
