import { reactive } from 'vue'
import type { Id } from '../../api/endpoint'
import { throttle } from '../common'
import { actingUser } from '../people/actingUser'
import { accepted } from '../reply'
import type { LikedKind } from './postKinds'

export interface Likes {
  /** 0 = the user has not liked it. */
  givelikeNum: number
  likenum: number
}
type Liked = Likes & { id: Id }

/** One for the whole app: a post may stand on several pages at once, and what has been read last holds on all of them. */
const all = reactive(new Map<string, Likes>())
const known = new WeakSet<Liked>()
const sending = new Set<string>()
/** Those and what is being read again since. */
const resting = new Set<string>()

const keyOf = ({ name }: LikedKind, { id }: Liked) => `${name} ${id}`

/** Takes over what a record tells, once: it may be drawn again long after it has come. */
export function readLikes(kind: LikedKind, record: Liked) {
  if (known.has(record)) return
  known.add(record)
  const key = keyOf(kind, record)
  // What was asked for before a tap doesn't know of it.
  if (!sending.has(key)) all.set(key, { givelikeNum: record.givelikeNum || 0, likenum: record.likenum || 0 })
}

export const likesOf = (kind: LikedKind, record: Liked): Likes => all.get(keyOf(kind, record)) ?? record

/**
 * Likes it, or takes that back. Further taps do nothing until `reread` has brought what came of it; nor, unless it is
 * `free`, do those within three seconds after another heart.
 */
export function changeLike(kind: LikedKind, record: Liked, reread?: () => unknown, free = false) {
  const userid = actingUser()
  if (!userid) return
  const key = keyOf(kind, record)
  const change = async () => {
    if (resting.has(key)) return
    resting.add(key)
    const before = likesOf(kind, record)
    const isNew = !before.givelikeNum
    sending.add(key)
    all.set(key, { givelikeNum: Number(isNew), likenum: before.likenum + (isNew ? 1 : -1) })
    if (!await accepted((isNew ? kind.like : kind.unlike)(record.id, userid))) all.set(key, before)
    sending.delete(key)
    await reread?.()
    resting.delete(key)
  }
  if (free) void change()
  else throttle(change)
}
