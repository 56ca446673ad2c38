import { limit } from './limit'
import { refuse } from './refusal'
import type { User } from './tables'
import { stamp } from './time'

const forbidden = /赌博|博彩|色情|裸聊|毒品|枪支|代开发票|办证刻章|高利贷|刷单/
const longest = 20_000

/** Until when the user may publish nothing. */
export const bannedUntil = ({ bannedDuration }: User) => bannedDuration && bannedDuration > stamp() ? bannedDuration : undefined

/** Refuses endless texts, and gives the whole. The staff need only this: they may name what is forbidden. */
export function checkLength(...texts: (string | undefined)[]) {
  const text = texts.join('\n')
  return [...text].length > longest ? refuse(`内容不能超过${longest}字`) : text
}

/** Refuses what nobody may publish. Reviews need only this: who has bought or rented may say how it was. */
export function checkWords(...texts: Parameters<typeof checkLength>) {
  const text = checkLength(...texts)
  const found = forbidden.exec(text)
  if (found) refuse(`内容包含敏感词“${found[0]}”，请修改后再发布`)
}

const countPublished = limit(30, '操作过于频繁，请稍后再试')

/** Refuses a user who is banned or floods the market, and texts that nobody may publish: for posts, comments, stories and their pictures. */
export function checkPublished(user: User, ...texts: Parameters<typeof checkWords>) {
  const until = bannedUntil(user)
  if (until) refuse(`您已被禁言到${until}`)
  checkWords(...texts)
  countPublished(user.id)
}
