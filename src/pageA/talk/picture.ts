import { screenWide } from '../../shared/display'
import { placeIn } from '../../shared/chat/chatFrames'

/** A picture's address ends with its size, "#700x350", so that it has its space before it arrives. */
export const withSize = (address: string, { width, height }: { width: number; height: number }) => `${address}#${width}x${height}`

const plain = (address: string) => address.replace(/#.*/, '')

/** In the size of the screen; a map is small as it is. */
export const smallPicture = (address: string) => placeIn(address) ? address : screenWide(plain(address))
export { plain as fullPicture }

/** Fits a picture into a square of `box` pixels; one without a size fills it. */
export function setPicSize(address: string, box: number) {
  const [, width = box, height = box] = /#(\d+)x(\d+)$/.exec(address)?.map(Number) ?? []
  const scale = Math.min(box / Math.max(width, height, 1), 1)
  return { width: width * scale, height: height * scale }
}
