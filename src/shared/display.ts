import { isFilled } from './people/person'

/** How values of the back end are shown. */

/** A stored value as the user would type it; what was left out is null. */
export const typed = (value: string | number | null | undefined) => value == null ? '' : String(value)

/** The day of a time text. */
export const day = (time: string | null | undefined) => time?.slice(0, 10) ?? ''

/** Pictures of a record, whose addresses are joined by ",". */
export const picturesIn = (joined: string | null | undefined) => isFilled(joined) ? joined.split(',').filter(Boolean) : []

/** As wide as the screen; on a large one the app stands in a frame. */
const width = Math.floor(Math.min(globalThis.screen?.width ?? 480, 480))

/** A picture's address, at the size in which it is shown. */
export const screenWide = (picture: string | null | undefined) => sized(picture, `image/resize,w_${width},m_lfit`)
/** Filling the screen, and as sharp as it can show. */
export const fullSharpness = (picture: string | null | undefined) =>
  sized(picture, `image/resize,w_${width * Math.min(Math.ceil(globalThis.devicePixelRatio ?? 1), 2)},m_lfit`)
export const thumbnail = (picture: string | null | undefined) => sized(picture, 'style/thumbnail_244x208')

const sized = (picture: string | null | undefined, process: string) => picture ? `${picture}?x-oss-process=${process}` : undefined
