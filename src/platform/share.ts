import { openSheet } from './dialogs'
import { facility } from './facility'

/** To a WeChat chat goes a card that opens `path` in the mini-program, to the moments a link. */
type Share = { title: string; imageUrl: string } & ({ to: 'chat'; path: string } | { to: 'moments'; href: string })

/** Undefined when the user cancels. */
export const share = facility(async (card: Share) => {
  const chosen = await openSheet(() => import('./sheets/OutcomeSheet.vue'), {
    title: card.to === 'chat' ? '分享给微信好友' : '分享到朋友圈',
    picture: card.imageUrl,
    text: card.title,
    outcomes: ['发送成功', '发送失败'],
  })
  return chosen === undefined ? undefined : (['sent', 'failed'] as const)[chosen]
})
