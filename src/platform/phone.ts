import { facility } from './facility'

/** Hands a number over to the phone's dialler. */
export const call = facility((number: string) => {
  location.href = `tel:${encodeURIComponent(number)}`
})
