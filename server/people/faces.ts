import { nameInRow, pictureInRow } from '../../src/shared/people/person'
import { peopleInRows } from './accounts'

/** Under which name and picture those who wrote something are shown today: `facesOf(ids)(id)`. */
export function facesOf(ids: string[]) {
  const personOf = peopleInRows(ids)
  return (id: string) => ({ username: nameInRow(personOf(id)), headportrait: pictureInRow(personOf(id)) })
}
