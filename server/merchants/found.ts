import { limit } from '../limit'
import { refuse } from '../refusal'

/**
 * Ids of merchants and people are public, so an id alone brings nobody into a store: who sends one has found it by the
 * merchant's number, or by the person's name and phone number. Kept until the server starts again.
 */
const found = new Map<string, Set<string>>()

const countTry = limit(20, '查询过于频繁，请稍后再试')

/** Gives what somebody looks for. Only what isn't there counts as a try. */
export function find<Found extends { id: string }>(userId: string, look: () => Found | undefined): Found | undefined {
  const takeBack = countTry(userId)
  const record = look()
  if (!record) return undefined
  takeBack()
  found.set(userId, (found.get(userId) ?? new Set()).add(record.id))
  return record
}

export const checkFound = (userId: string, id: string, otherwise: string) => found.get(userId)?.has(id) || refuse(otherwise)
