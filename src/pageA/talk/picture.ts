import { screenWide } from '../../shared/display'
import { placeIn } from '../../shared/chat/chatFrames'

/** In the size of the screen; a map is small as it is. */
export const smallPicture = (address: string) => placeIn(address) ? address : screenWide(address)

/** Fits a picture into a square of `box` pixels. */
export function setPicSize({ width, height }: { width: number; height: number }, box: number) {
  const scale = Math.min(box / Math.max(width, height, 1), 1)
  return { width: `${width * scale}px`, height: `${height * scale}px` }
}
