import { refuse } from '../refusal'
import type { Asker } from '../session'
import { storeBy, storeOf, type Store } from '.'

/** Who sees what of a merchant: its owner everything, a principal what belongs to the store, staff what is their own. */

/** Is somebody the store's principal or the merchant's owner? */
export const answersFor = (userId: string, { principalId, ownerId }: Store) => userId === principalId || userId === ownerId

const forbidden = () => refuse('无权查看或操作')

/** The store, for whoever answers for it. */
export function checkMaySeeStore(asker: Asker, storeId: string | undefined) {
  const user = asker.sender()
  const store = storeBy(storeId)
  return store && answersFor(user.id, store) ? store : forbidden()
}

/**
 * Where a person works, for themselves and whoever answers for that store; nothing where they work in none, or where nobody
 * was named. `userId` is no sender: a refusal mustn't lead to the sign-in page.
 */
export function checkMaySeePerson(asker: Asker, userId: string | undefined) {
  const user = asker.sender()
  const store = userId ? storeOf(userId) : undefined
  return !userId || userId === user.id || store && answersFor(user.id, store) ? store : forbidden()
}

/** The store, for the merchant's owner alone. */
export function checkOwnsStore(asker: Asker, storeId: string | undefined) {
  const user = asker.sender()
  const store = storeBy(storeId)
  return store?.ownerId === user.id ? store : forbidden()
}
