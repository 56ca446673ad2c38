import { CapacitorWechat } from '@capgo/capacitor-wechat'
import { answerOr } from './answerOr.phone'
import { facility } from './facility'
import type * as browser from './share.ts'

const { VITE_MINI_PROGRAM_ID, VITE_SHARE_URL } = import.meta.env

/** WeChat refuses cards with a large picture. */
const small = (picture: string) => picture.includes('?') ? picture : `${picture}?x-oss-process=style/thumbnail_244x208`

export const share: typeof browser.share = facility(card => {
  const { title } = card
  const picture = small(card.imageUrl)
  const sent = CapacitorWechat.share(card.to === 'chat' ? {
    type: 'miniprogram', scene: 0, title, imageUrl: picture,
    miniProgramUsername: VITE_MINI_PROGRAM_ID, miniProgramPath: card.path, miniProgramType: 0, miniProgramWebPageUrl: VITE_SHARE_URL,
  } : { type: 'link', scene: 1, title, thumbUrl: picture, link: card.href })
  // Also cancelled is a card that the next one takes the place of.
  const isCancelled = (error: unknown) => /cancel|supersed/i.test(String(error))
  return answerOr(sent.then(() => 'sent' as const, (error: unknown) => isCancelled(error) ? undefined : 'failed' as const), undefined)
})
