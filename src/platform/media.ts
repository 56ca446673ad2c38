import { longestSide } from '../shared/forms/longestSide'
import { download } from './app'
import { chooseFiles } from './chooseFiles'
import { openSheet, toast } from './dialogs'
import { facility } from './facility'

/** A phone's camera takes pictures several times as large as anybody will see them here. */
export async function scaledDown(file: File, usualSide: number) {
  if (!file.type.startsWith('image/') || file.type === 'image/gif') return file
  try {
    const picture = await createImageBitmap(file)
    const scale = longestSide(picture, usualSide) / Math.max(picture.width, picture.height)
    if (scale >= 1) return file
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(picture.width * scale)
    canvas.height = Math.round(picture.height * scale)
    canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
    picture.close()
    const type = file.type === 'image/png' ? file.type : 'image/jpeg'
    const smaller = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, 0.85))
    return smaller && smaller.size < file.size ? new File([smaller], file.name, { type }) : file
  } catch {
    return file // the browser can't read it; the back end may
  }
}

/** Whatever is asked for, browsers offer all files. What has no type is for the back end to judge. */
async function chooseOnly(kind: 'image' | 'video', multiple = false) {
  const files = await chooseFiles({ accept: `${kind}/*`, multiple })
  const fitting = files.filter(({ type }) => !type || type.startsWith(`${kind}/`))
  if (fitting.length < files.length) toast(kind === 'image' ? '请选择图片' : '请选择视频')
  return fitting
}

/** From the album or the camera, as the user likes. */
export const choosePictures = facility(async ({ count }: { count: number }): Promise<File[] | undefined> => {
  const files = await chooseOnly('image', count > 1)
  if (!files.length) return undefined
  if (files.length > count) toast(`最多选择${count}张图片`)
  return files.slice(0, count)
})

function secondsOf(video: File) {
  return new Promise<number>(resolve => {
    const player = document.createElement('video')
    const told = () => {
      URL.revokeObjectURL(player.src)
      resolve(Number.isFinite(player.duration) ? player.duration : 0)
    }
    player.onloadedmetadata = player.onerror = told
    player.preload = 'metadata'
    player.src = URL.createObjectURL(video)
  })
}

/** A picture's own width and height; undefined when it doesn't arrive. */
export const measurePicture = facility(async (address: string) => {
  const picture = Object.assign(new Image(), { src: address })
  try {
    await picture.decode()
    return { width: picture.naturalWidth, height: picture.naturalHeight }
  } catch {
    return undefined
  }
})

export const chooseVideo = facility(async ({ maxSeconds = Infinity }: { maxSeconds?: number } = {}) => {
  const [video] = await chooseOnly('video')
  if (!video) return undefined
  if (Math.floor(await secondsOf(video)) <= maxSeconds) return video
  toast(`视频不能超过${maxSeconds}秒`)
  return undefined
})

/** Full screen, one at a time, round and round. */
export const viewPictures = facility((images: string[], startPosition?: number) =>
  openSheet(() => import('./sheets/PictureViewer.vue'), { images, startPosition }))

/** Lets the browser keep a file where the user finds it. */
function hand(file: Blob, name: string) {
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** Puts a picture into the phone's album; false when it doesn't arrive. */
export const savePicture = facility(async (url: string) => {
  const picture = await download(url)
  // Some storages don't say what it is.
  if (picture) hand(picture, `${Date.now()}.${/^image\/(\w+)/.exec(picture.type)?.[1] ?? 'jpg'}`)
  return picture !== undefined
})
