import type { Id } from '../../api/endpoint'
import { config } from '../../config'
import { share } from '../../platform/share'
import { ownId } from '../../platform/storage'
import { accepted } from '../reply'
import type { Shared, Sharing } from './contentKinds'
import { downloadPage, feedPicture, olderDownloadPage } from './shareSettings'

const query = (id: Id, tellsSharer?: true) => `?id=${id}${tellsSharer ? `&userId=${ownId()}` : ''}`

const count = ({ count }: Sharing, id: Id) => count && void accepted(count({ id }), { quiet: true })

/** A card that opens the content in the mini-program. What could not be sent is tried once more, with a picture that WeChat surely takes. */
export async function shareToChat(sharing: Sharing, content: Shared) {
  const { pages: [first, second = first], picture, keepsPicture, tellsSharer, countsFirst } = sharing
  const own = picture?.(content) ?? config.sharePicture
  const send = (imageUrl: string, page: string) =>
    share({ to: 'chat', title: sharing.title(content), imageUrl, path: page + query(content.id, tellsSharer) })
  const outcome = await send(own, first)
  if (outcome === 'sent' || outcome === 'failed' && await send(keepsPicture ? own : config.sharePicture, second) === 'sent' && !countsFirst) count(sharing, content.id)
}

/** A link to the app's download. */
export async function shareToMoments(sharing: Sharing, content: Shared) {
  const href = sharing.older ? olderDownloadPage : downloadPage
  const imageUrl = !sharing.plainLinks && sharing.picture?.(content) || config.sharePicture
  if (await share({ to: 'moments', title: sharing.title(content), imageUrl, href }) === 'sent') count(sharing, content.id)
}

/** What the mini-program edition asks for when its own menu shares the page; nothing here calls it. It counts before it is known whether anything is sent. */
export function menuShare(to: 'chat' | 'moments', sharing: Sharing, content: Shared) {
  const { page, card = page, cardPicture, momentsPicture = config.sharePicture, title = sharing.title(content) }: NonNullable<Sharing['menu']> =
    sharing.menu ?? { page: `/${sharing.pages[0]}` }
  const more = query(content.id, sharing.tellsSharer)
  count(sharing, content.id)
  return to === 'chat' ? { title, path: card + more, imageUrl: cardPicture?.(content) ?? '' } : { title, query: page + more, imageUrl: momentsPicture }
}

/** The same for the community's feed, to a chat and to the moments. */
export const menuShareFeed = () => ({ title: 'Quelmar-摩托租赁平台', imageUrl: feedPicture })
