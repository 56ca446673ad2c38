/*
 * Turns the lists of followers into rows, dated by their place in the list.
 */
import { follows } from '../tables'
import { people, type Person } from './people'
import { day, insert } from './tools'

/** Whom somebody is followed by, the latest last. */
const followers: Partial<Record<Person, Person[]>> = {
  rider: [
    'photographer', 'unsigned', 'mechanic', 'merchantB', 'phoneless', 'teacher', 'student', 'collector', 'nurse', 'guide', 'courier',
    'merchantA', 'owner',
  ],
  owner: ['guide', 'merchantA', 'collector', 'courier', 'rider'],
  merchantA: ['owner', 'courier', 'rider'],
  guide: ['photographer', 'rider'],
  nurse: ['student'],
}

export function seedFollows() {
  // Counts back from the end: the last fan came on day -4 and each one before six days earlier, so
  // the guide's two are at -10 and -4.
  insert(follows, Object.entries(followers).flatMap(([focus, fans]) => fans.map((fan, n) =>
    ({ userid: people[fan], focusid: people[focus as Person], createTime: day(-4 - 6 * (fans.length - 1 - n), '12:00') }))))
}
