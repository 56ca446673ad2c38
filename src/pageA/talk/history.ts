import { ref, shallowRef } from 'vue'
import type { TalkItem } from '../../platform/storage'
import { readContent, writeContent } from '../../shared/chat/chatFrames'

const pageSize = 5
/** So many messages are read at once, */
const stretch = 20
/** and at most so many that have come since. */
const far = 60

export function itemOf(message: Pick<TalkItem, 'id' | 'userId' | 'headImg' | 'state'>, content?: string | null): TalkItem {
  const said = readContent(content)
  return { ...message, key: `${Date.now()} ${Math.random()}`, text: said ? writeContent(said) : content ?? '', said, since: Date.now() }
}

/** Some services put stars in the place of words. */
function isMasked(text: string, meant: string) {
  const parts = text.split('*')
  return parts.length > 1 && meant.startsWith(parts[0]!) && meant.endsWith(parts.at(-1)!)
}

/** Is a row of the history, or a frame, the message that is here? Numbers tell; not every history has them. */
export const isSame = (here: TalkItem, row: TalkItem) => here.id !== undefined && row.id !== undefined ? here.id === row.id
  : here.userId === row.userId && (here.text === row.text || isMasked(row.text, here.text))

/**
 * A room's history, as far as it has been read. Each page tells how many messages there are, and begins with the newest: so each
 * message has its place, the room's first one 1, and pages fit together whenever they were read. All up to the place `end` have
 * been handed on.
 */
export function roomHistory(getPage: (page: number) => Promise<{ total?: number; rows: TalkItem[] }>, end = 0) {
  const known = new Map<number, TalkItem>()
  /** How many there are. Where the service can't count that is the last stretch. */
  let count = 0
  let canCount = true
  /** Those before the end, back to the first that is missing. */
  const shown = shallowRef<TalkItem[]>([])
  const hasOlder = ref(true)

  function show() {
    const rows = []
    for (let place = end; known.has(place); place--) rows.push(known.get(place)!)
    shown.value = rows.reverse()
    hasOlder.value = end > rows.length
  }

  async function read(pages: Iterable<number>): Promise<void> {
    const replies = await Promise.all([...pages].map(async page => ({ page, ...await getPage(page) })))
    for (const { page, total, rows } of replies) {
      if (canCount) count = total ?? count // some tell it on the first page alone
      const newest = count - (page - 1) * pageSize
      const isOther = rows.some((row, n) => canCount && newest <= n || !isSame(known.get(newest - n) ?? row, row))
      if (isOther || page === 1 && count < end) { // the service has deleted something, or can't count: the room begins anew
        canCount &&= page === 1 && newest >= rows.length
        if (!canCount) count = stretch
        known.clear()
        end = 0
        return read([1, 2, 3, 4])
      }
      for (const [n, row] of rows.entries()) if (!known.has(newest - n)) known.set(newest - n, row)
    }
  }

  /** Reads what is missing between two places, as far as the service has it. */
  async function fill(from: number, to: number) {
    const pages = new Set<number>()
    for (let place = Math.max(from, to - far, 1); place <= to; place++) {
      const page = Math.floor(Math.max(count - place, 0) / pageSize) + 1
      if (!known.has(place)) pages.add(page).add(page + 1).add(page + 2) // new messages push it on meanwhile
    }
    const { size } = known
    await read(pages)
    if (known.size > size) await fill(from, to)
  }

  /** Hands on what has come, in order, up to a place or the first message that is missing. */
  async function readOn(to: number, arrives: (row: TalkItem) => void) {
    await fill(end + 1, to)
    while (known.has(end + 1)) arrives(known.get(++end)!)
  }

  /** Reads what has come since. Answers whether nothing is missing. */
  async function readNew(isOwnSought: boolean, arrives: (row: TalkItem) => void) {
    await read(known.size ? [1] : [1, 2, 3, 4])
    const last = Math.max(end, ...known.keys())
    const isFar = () => !known.has(end) || last - end > far
    // After a long absence own messages may stand where they were sent. Of all others the last ones are enough.
    if (end && isOwnSought && isFar()) await readOn(Math.min(end + far, last), arrives)
    if (isFar()) {
      await fill(last + 1 - stretch, last)
      for (end = last; known.has(end);) end--
    }
    await readOn(last, arrives)
    show()
    return end >= last
  }

  async function readOlder() {
    const { length } = shown.value
    await fill(end - length + 1 - stretch, end - length)
    show()
    if (shown.value.length === length) hasOlder.value = false
  }

  return { shown, hasOlder, end: () => end, readNew, readOlder }
}
