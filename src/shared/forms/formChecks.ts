import { newDate } from '../newDate'

/** What the rules of forms have in common. The forms ask them before they send, the back end before it stores. */

/** Fields as a form holds them, or as they come over the wire or out of the database. */
export type Given<Form> = { [Key in keyof Form]?: Form[Key] | string | number | null }

export const textsOf = <Form>(form: Given<Form>) => (key: keyof Form) => String(form[key] ?? '').trim()

/** The first thing that is missing or wrong, or nothing. */
export const firstRefused = (checks: [passed: unknown, refusal: string][]) => checks.find(([passed]) => !passed)?.[1]

export const isPast = (time: string) => newDate(time) <= new Date()

const isDegrees = (text: string, most: number) => text !== '' && Math.abs(Number(text)) <= most
export const isPlace = (address: string, lng: string, lat: string) => address !== '' && isDegrees(lng, 180) && isDegrees(lat, 90)
