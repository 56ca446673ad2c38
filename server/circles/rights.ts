import { isStaff } from '../../src/shared/people/staff'
import { refuse } from '../refusal'
import type { CircleRecord, PostRecord, User } from '../tables'

/** Who may do what to a circle and to the posts in it. */
const rights = {
  change: ['owner'],
  pin: ['owner'],
  mark: ['owner'],
  delete: ['author', 'owner', 'staff'],
} as const

export function checkMay(deed: keyof typeof rights, user: User, circle: CircleRecord, post?: PostRecord) {
  const is = { owner: circle.userid === user.id, author: post?.userid === user.id, staff: isStaff(user) }
  if (!rights[deed].some(role => is[role])) refuse('无权查看或操作')
}
