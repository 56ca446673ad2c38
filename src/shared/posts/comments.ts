import type { Comment, CommentReply, NewReply, ReplyNode } from '../../api/circle'
import type { Id } from '../../api/endpoint'
import type { Account } from '../../api/user'
import { ownId } from '../../platform/storage'
import { pagedList } from '../pagedList'
import { isFilled } from '../people/person'
import { accepted } from '../reply'
import type { ThreadKind } from './contentKinds'

const signatures = [['lbWechatNickname', 'lbWechatUrl'], ['lbAlipayNickname', 'lbAlipayUrl'], ['lbNickname', 'lbHeadUrl']] as const

/** Under which name somebody writes, with the picture from where that is from, even if there is none. */
export function signatureOf(user: Partial<Account> = {}) {
  const [name, picture] = signatures.find(([name]) => isFilled(user[name])) ?? signatures[2]
  return { username: user[name] ?? '', headportrait: user[picture] ?? '' }
}

type ShownReply = CommentReply & { replies: ShownReply[] }
export type ShownComment = Comment & { givelikeNum: number; replies: ShownReply[] }

/** What somebody is about to answer. */
export type Answered = 'content' | Pick<NewReply, 'commentbackid' | 'commentbackstatus' | 'becommentname'>

const repliesIn = (wire: string, nodes: ReplyNode<string>[] | null): ShownReply[] =>
  (nodes ?? []).map(node => ({ ...node[`${wire}Reply`]!, replies: repliesIn(wire, node.replyNodes) }))

/** The comments on a post, under one set of keys. Most kinds have a single page. */
export const threadOf = ({ wire, first, size, read }: ThreadKind, recordId: Id) => pagedList<ShownComment>({
  first,
  async load(page) {
    const reply = await accepted(read(recordId, { userid: ownId(), page, size }), { quiet: true })
    if (!reply) return undefined
    const { list, total = 0 } = Array.isArray(reply.result) ? { list: reply.result } : reply.result ?? { list: [] }
    return { total, list: list.map(node => {
      const comment = node[`${wire}Comment`]!
      return { ...comment, givelikeNum: comment.givelikenum, replies: repliesIn(wire, node.replyNodes) }
    }) }
  },
  ended: ({ rows, result: { total = 0 } }) => rows.length >= total,
  key: ({ id }) => id,
})

export type Thread = ReturnType<typeof threadOf>
