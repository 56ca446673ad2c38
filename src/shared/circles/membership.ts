import { onScopeDispose, type ShallowRef } from 'vue'
import { insertMember, type Circle } from '../../api/circle'
import type { Id } from '../../api/endpoint'
import { toast } from '../../platform/dialogs'
import { isInFront, openPage, usePage } from '../../platform/pages'
import { submitGuard } from '../forms/submitGuard'
import { actingUser } from '../people/actingUser'
import { accepted } from '../reply'

/** The rows of all lists that riders can join circles in. */
const lists = new Set<ShallowRef<Circle[]>>()

/** Tells all lists; `memberNum` 1 = the user is now a member. */
export function membershipChanged(id: Id, memberNum: 0 | 1) {
  for (const rows of lists) {
    rows.value = rows.value.map(circle => circle.id === id && circle.memberNum !== memberNum
      ? { ...circle, memberNum, countNum: circle.countNum + (memberNum ? 1 : -1) }
      : circle)
  }
}

/** False when the user has not become a member, and knows it by then. */
export async function joinCircle(id: Id) {
  const userid = actingUser()
  if (!userid || !await accepted(insertMember({ circleid: id, userid }))) return false
  toast('加入成功')
  membershipChanged(id, 1)
  return true
}

/**
 * The join button of a page with these lists: the circle opens once the success has been read. One at a time until the user
 * is back. The rows follow what the user joins or leaves on other pages, too.
 */
export function joining(...rows: ShallowRef<Circle[]>[]) {
  const page = usePage()
  for (const list of rows) lists.add(list)
  onScopeDispose(() => rows.forEach(list => lists.delete(list)))
  return submitGuard(async ({ id }: Circle) => {
    if (!await joinCircle(id)) return
    await new Promise(resolve => setTimeout(resolve, 1500))
    if (isInFront(page)) await openPage('pageD/circle/circle', { id })
  })
}
