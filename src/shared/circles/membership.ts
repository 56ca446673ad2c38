import { onScopeDispose, type ShallowRef } from 'vue'
import { insertMember, type Circle } from '../../api/circle'
import type { Id } from '../../api/endpoint'
import { toast } from '../../platform/dialogs'
import { openPage, usePage } from '../../platform/pages'
import { isInFront } from '../../platform/pageStack'
import { ownId } from '../../platform/storage'
import { submitGuard } from '../forms/submitGuard'
import { accepted } from '../reply'

const lists = new Set<ShallowRef<Circle[]>>()

/** A list that stays as it is while other pages lie over it: its rows follow what the user joins or leaves there. */
export function followsMembership(rows: ShallowRef<Circle[]>) {
  lists.add(rows)
  onScopeDispose(() => lists.delete(rows))
}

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
  if (!await accepted(insertMember({ circleid: id, userid: ownId() }))) return false
  toast('加入成功')
  membershipChanged(id, 1)
  return true
}

/** For lists: a circle that has just been joined opens once that has been read. One at a time until the user is back. */
export function joining() {
  const page = usePage()
  return submitGuard(async ({ id }: Circle) => {
    if (!await joinCircle(id)) return
    await new Promise(resolve => setTimeout(resolve, 1500))
    if (isInFront(page)) await openPage('pageD/circle/circle', { id })
  })
}
