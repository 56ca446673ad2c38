import { Media } from '@capacitor-community/media'
import { facility } from './facility'
import type * as browser from './media.ts'
import { platform } from './system'

export * from './media.ts'

const album = 'Quelmar'

/** Android puts a picture into albums only. */
async function albumOnAndroid() {
  await Media.createAlbum({ name: album }).catch(() => {}) // it is there already
  return `${(await Media.getAlbumsPath()).path}/${album}`
}

export const savePicture: typeof browser.savePicture = facility(async path => {
  try {
    await Media.savePhoto({ path, albumIdentifier: platform === 'android' ? await albumOnAndroid() : undefined })
    return true
  } catch (error) {
    console.warn('picture not saved', error)
    return false
  }
})
