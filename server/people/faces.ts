import { nameOf, pictureOf } from '../../src/shared/people/person'
import { db } from '../database'
import { isOneOf } from '../rows'
import { users } from '../tables'

/** Under which name and picture those who wrote something are shown today: `facesOf(ids)(id)`. */
export function facesOf(ids: string[]) {
  const known = new Map(db.select().from(users).where(isOneOf(users.id, [...new Set(ids)])).all().map(user => [user.id, user]))
  return (id: string) => {
    const person = known.get(id) ?? {}
    return { username: nameOf(person), headportrait: pictureOf(person) }
  }
}
