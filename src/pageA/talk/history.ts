import { selRoomMessageHistory } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import type { TalkItem } from '../../platform/storage'
import { readContent, writeContent } from '../../shared/chat/chatFrames'
import { arrived } from '../../shared/reply'

const pageSize = 5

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
 * Reads a room's history into an array, each message at its place: 1 is the room's first one, `total` its last. So pages fit
 * together whenever they were read.
 */
export class History {
  total = 0
  /** The place of the first one that the service still has. */
  oldest = 1
  constructor(private readonly homeNum: Id, private readonly own: string, private readonly isGroup: boolean) {}

  /** Answers the service's code: 0 when the page has come. */
  async readPage(page: number, rows: TalkItem[]) {
    const reply = (await arrived(selRoomMessageHistory(this.homeNum, page, { UUID: this.own })))?.data
    if (reply?.code !== 0) return reply?.code
    const list = reply.data?._result?.list ?? []
    const total = reply.data?._result?.total
    if (total || page === 1) this.total = Number(total || list.length) // some count for the first page alone
    let place = this.total - (page - 1) * pageSize
    for (const row of list) {
      const [userId, content] = this.isGroup ? [row.chatRoomMessagePrototypeFrom, row.chatRoomMessagePrototypeContent]
        : [row.chatRoomMessageSingFrom, row.chatRoomMessageSingContent]
      rows[place--] ??= itemOf({ id: row.chatRoomMessageSingId, userId: userId ?? '', headImg: row.chatUserImg }, content)
    }
    if (list.length < pageSize) this.oldest = Math.max(this.oldest, place + 1)
    return 0
  }

  /** Reads what is missing between two places. New messages push some on to the next page meanwhile: they are asked for again. */
  async fill(rows: TalkItem[], from: number, to: number): Promise<boolean> {
    const pages = new Set<number>()
    for (let place = Math.max(from, this.oldest); place <= to; place++) {
      if (!rows[place]) pages.add(Math.floor((this.total - place) / pageSize) + 1)
    }
    if (!pages.size) return true
    const codes = await Promise.all([...pages].map(page => this.readPage(page, rows)))
    return codes.every(code => code === 0) && to <= this.total && this.fill(rows, from, to)
  }
}
