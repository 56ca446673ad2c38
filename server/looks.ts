import type { Asker } from './session'
import { stamp } from './time'

let today = { day: '', looks: new Set<string>() }

/** A reader's looks of one day count once. Visitors are told apart by their network. */
export function isFirstLook(what: string, id: string, { user, network }: Asker) {
  const day = stamp().slice(0, 10)
  if (day !== today.day) today = { day, looks: new Set() }
  const look = [what, id, user?.id ?? network].join(' ')
  return !today.looks.has(look) && Boolean(today.looks.add(look))
}
