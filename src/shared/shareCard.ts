import { config } from '../config'
import { share } from '../platform/share'

/** A card for a WeChat chat. A picture that WeChat can't take is the usual reason for a failure. */
export async function shareCard(title: string, picture: string | undefined, path: string) {
  const send = (imageUrl: string) => share({ to: 'chat', title, imageUrl, path })
  if (await send(picture ?? config.sharePicture) === 'failed') await send(config.sharePicture)
}
