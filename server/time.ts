import { timeText } from '../src/shared/newDate'

/** Now, or another time, as the records hold it. */
export const stamp = (date = new Date()) => timeText(date)
