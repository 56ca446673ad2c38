import { pickDate } from '../../platform/datePicker'

export const minute = 60_000
export const day = 24 * 60 * minute

/** To the full minute. */
export const later = (time: Date, wait: number) => new Date(Math.floor((time.getTime() + wait) / minute) * minute)

/** Asks for a begin or an end, from now on. */
export const pickTime = (title: string, value: Date) => pickDate({ title, value, upTo: 'minute', from: new Date() })
