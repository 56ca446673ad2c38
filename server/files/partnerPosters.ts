import sharp from 'sharp'
import { inTurn } from '../limit'
import { partnerOf } from '../partners'
import type { Poster } from '../partners/posters'
import { publicFiles } from './publicFiles'

/** Drawn for whoever asks: the code leads to the host under which the request has found this machine. */
publicFiles.get('/pictures/partners/:file{(code|app|wechat)-\\d+\\.png}', async context => {
  const [poster, userId = ''] = context.req.param('file').replace('.png', '').split('-') as [Poster, string]
  if (!partnerOf(userId)) return context.notFound()
  const address = new URL(`/html/download_page.html?partner=${userId}`, context.req.url)
  const { partnerPoster } = await import('../pictures/partnerPosters')
  const picture = await inTurn('posters', () => sharp(Buffer.from(partnerPoster(poster, address.href))).flatten({ background: '#fff' }).png().toBuffer())
  return context.body(new Uint8Array(picture), 200, { 'Content-Type': 'image/png', 'Cache-Control': 'public, max-age=3600' })
})
