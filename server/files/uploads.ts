import { randomUUID } from 'node:crypto'
import { existsSync, rmSync } from 'node:fs'
import { mkdir, open, readdir, rename, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono, type Context } from 'hono'
import sharp, { type Sharp } from 'sharp'
import { config } from '../../src/config'
import { longestSide } from '../../src/shared/forms/longestSide'
import { reply, type Env } from '../answer'
import { resized, serveFile } from './keptPictures'
import { hasRentedFrom } from '../orders/rentedFrom'
import { receiveFile } from './receivedFile'
import { dailyLimit, inTurn } from '../limit'
import { refuse } from '../refusal'
import { byId } from '../rows'
import { Asker } from '../session'
import { settings } from '../settings'
import { users } from '../tables'

/**
 * Pictures and videos that users store. Those of identity papers are named `papers-<user id>-…`: nobody but that user and
 * the owners whose vehicles the user has paid for can open them. A `signature-<user id>-…` is for that user alone.
 */
export const uploads = new Hono<Env>()

const folder = join(settings.dataFolder, 'uploads')
/** What is still on its way. Of an upload that a sudden end has cut off nothing stays. */
const incoming = join(folder, 'incoming')
rmSync(incoming, { recursive: true, force: true })
// With a cache sharp keeps open what it has read, and Windows neither moves nor removes that.
sharp.cache(false)
const megabytes = 2 ** 20
const isPicture = (name: string) => /\.(jpeg|png|webp|gif)$/.test(name)

const stripes = Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" fill="none" stroke-width="2">
  <path stroke="#fff" stroke-opacity=".4" d="M-4 4 4-4M0 64 64 0M60 68l8-8"/>
  <path stroke="#000" stroke-opacity=".2" d="M0 32 32 0M32 64l32-32"/></svg>`)

/** Of a picture that users may send. A drawing (SVG) isn't one: it can keep the machine busy for minutes. */
export async function metadataOf(picture: Sharp) {
  const metadata = await picture.metadata()
  if (!isPicture(`.${metadata.format}`)) throw new Error(`a picture of the kind ${metadata.format}`)
  return metadata
}

/** All frames together, in pixels. A larger animation comes out smaller: to show it would keep others waiting for theirs. */
const mostMoving = 3e7
/** Even the smallest frame takes its time. */
const leastFrame = 1e4

/** Turns a picture upright and drops what the phone wrote into it, the place above all. */
async function cleanPicture(path: string, kind: Kind) {
  const { format, width, height, pages = 1 } = await metadataOf(sharp(path))
  const size = Math.max(width * height, leastFrame) * pages
  if (size > (pages > 1 ? 2e8 : 1.1e8)) throw new Error('a picture larger than any phone takes')
  const longest = kind === 'signature' ? 600 : longestSide({ width, height }, 2560) // signatures travel inside the profile, as texts
  const side = Math.ceil(Math.min(longest, Math.max(width, height) * Math.sqrt(mostMoving / size)))
  const picture = sharp(path, { animated: true }).autoOrient().resize(side, side, { fit: 'inside', withoutEnlargement: true })
  picture.gif({ effort: 1, force: false }) // five times as fast, and nobody sees it
  if (kind === 'papers') picture.composite([{ input: stripes, tile: true }])
  // The large ones of all users wait for each other: four at once would leave no worker to whoever signs in.
  await writeFile(path, await (size > 1e7 ? inTurn('large pictures', () => picture.toBuffer()) : picture.toBuffer()))
  return format
}

function videoType(data: Buffer) {
  if (data.readUInt32BE(0) === 0x1a45dfa3) return 'webm'
  const brand = /^ftyp(.{4})/s.exec(data.toString('latin1', 4, 12))?.[1]
  if (brand === 'qt  ') return 'mov'
  return brand && /^(iso|mp4|avc|M4V|MSNV|dash|3g)/.test(brand) ? 'mp4' : undefined
}

/** Zeroes the places that the phone wrote into a video. All lengths stay as they are. Gives the video's type, if it is one. */
async function cleanVideo(path: string) {
  const file = await open(path, 'r+')
  const part = Buffer.alloc(megabytes)
  try {
    await file.read(part, 0, 16, 0)
    const type = videoType(part)
    if (!type) return undefined
    // Each part begins within the one before: a place may lie across its end.
    for (let at = 0, length = part.length; length === part.length; at += length - 100) {
      length = (await file.read(part, 0, part.length, at)).bytesRead
      const text = part.toString('latin1', 0, length)
      const clean = text.replace(/[+-]\d\d\.\d+[+-]\d{3}\.\d+([+-]\d+(\.\d+)?)?/g, place => place.replace(/\d/g, '0'))
      if (clean !== text) await file.write(clean, at, 'latin1')
    }
    return type
  } finally {
    await file.close()
  }
}

type Kind = 'public' | 'signature' | 'papers'

const countFile = dailyLimit(1000, '上传的文件')
const countSpace = dailyLimit(1024 * megabytes, '上传的文件')

async function store(context: Context<Env>, kind: Kind) {
  const asker = new Asker(context)
  const user = asker.sender()
  const counted = [countFile(user.id)]
  await mkdir(incoming, { recursive: true })
  const name = `${kind === 'public' ? '' : `${kind}-${user.id}-`}${randomUUID()}`
  const received = join(incoming, name)
  try {
    // Counted as it comes: many at once would fill the disk before the first has been looked at.
    await receiveFile(context.req.raw, received, length => counted.push(countSpace(user.id, length)))
    const { size } = await stat(received)
    if (size < 16) refuse('请选择文件')
    let type = kind === 'public' ? await cleanVideo(received) : undefined
    if (!type && size > 20 * megabytes) refuse('图片不能超过20M')
    type ??= await inTurn(`pictures of ${user.id}`, () => cleanPicture(received, kind)).catch((error: NodeJS.ErrnoException) => {
      if (error.code) throw error // the disk's fault, not the picture's
      return refuse('不支持该文件格式')
    })
    // Whoever has closed the account meanwhile leaves nothing behind.
    asker.sender(user.id)
    await rename(received, join(folder, `${name}.${type}`))
    return reply(context, 200, '上传成功', `/uploads/${name}.${type}`)
  } catch (error) {
    for (const forgive of counted) forgive()
    throw error
  } finally {
    await rm(received, { force: true })
  }
}

const base = `/${config.contextPath}/App/UploadFile`
uploads.post(`${base}/uploadFile`, context => store(context, 'public'))
uploads.post(`${base}/uploadFileXinqQian`, context => store(context, 'signature'))
uploads.post(`${base}/uploadFileWatermark`, context => store(context, 'papers'))

/** Of the addresses joined by "," those that files have here: one from elsewhere would tell its host who looks at it. They end by what the file is. */
const storedFiles = (joined: string) => joined.split(',').filter(address => /^\/(uploads|pictures)\/[\w-]{1,100}\.\w{1,5}$/.test(address))
export const storedPictures = (joined = '') => storedFiles(joined).filter(isPicture)
export const storedVideos = (joined = '') => storedFiles(joined).filter(address => !isPicture(address))

/** What a post can't do without: refuses any from elsewhere, and a picture in place of a video. */
export function onlyStored(joined = '', those = storedPictures) {
  const stored = those(joined)
  return stored.length === joined.split(',').filter(Boolean).length ? stored : refuse('请重新上传图片或视频')
}

/** Whose a private picture is, by its name. */
function privacyOf(name: string) {
  const [, kind, owner] = /^(papers|signature)-(\w+)-/.exec(name) ?? []
  return { kind, owner }
}

/** Whether an address is that of a picture of papers which the user has stored here. */
export function isPaperOf(userId: string, address: string) {
  const [, name] = /^\/uploads\/([\w-]+\.\w+)$/.exec(address) ?? []
  return name !== undefined && name.startsWith(`papers-${userId}-`) && existsSync(join(folder, name))
}

/** Removes the pictures of papers and signatures that a user has stored, except those that the account shows. */
export async function deletePapers(userId: string) {
  const names = await readdir(folder).catch(() => [])
  const { lbIdCardUrl, lbDrivingLicenceImg } = byId(users, userId)!
  const old = names.filter(name => privacyOf(name).owner === userId && ![lbIdCardUrl, lbDrivingLicenceImg].includes(`/uploads/${name}`))
  await Promise.all(old.map(name => rm(join(folder, name), { force: true })))
}

uploads.get('/uploads/:name{[\\w-]+\\.\\w+}', async context => {
  const name = context.req.param('name')
  const path = join(folder, name)
  if (!existsSync(path)) return context.notFound()
  const { kind, owner } = privacyOf(name)
  if (!owner) return serveFile(context, isPicture(name) && await resized(context, name, path) || path)
  const user = new Asker(context).user
  if (!user || (user.id !== owner && !(kind === 'papers' && hasRentedFrom(owner, user.id)))) return context.notFound()
  // In its own size only: no copies of papers lie about.
  return serveFile(context, path, true)
})
