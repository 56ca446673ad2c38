import { existsSync } from 'node:fs'
import { mkdir, rename } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import type { Context } from 'hono'
import sharp, { type Sharp } from 'sharp'
import type { Env } from './answer'
import { settings } from './settings'

const making = new Map<string, Promise<void>>()

/** Makes a picture on its first request and keeps it. */
export async function keep(path: string, make: () => Sharp) {
  if (existsSync(path)) return
  const work = making.get(path) ?? (async () => {
    await mkdir(dirname(path), { recursive: true })
    await make().toFile(`${path}.part`)
    await rename(`${path}.part`, path)
  })().finally(() => making.delete(path))
  making.set(path, work)
  await work
}

/** The sizes that pictures are kept in: any other is rounded up, so that nobody can fill the disk with sizes. */
const sizes = [60, 120, 240, 430, 800, 1200]

/** Reads the picture instructions of the object storage. Those it doesn't know leave the picture as it is. */
function wanted(instructions = '') {
  if (instructions === 'style/thumbnail_244x208') return { width: 488, height: 416, fit: 'cover' } as const
  if (!instructions.startsWith('image/resize,')) return undefined
  const asked = Math.max(...Array.from(instructions.matchAll(/,[wh]_(\d+)/g), ([, size]) => Number(size)))
  const width = sizes.find(size => size >= asked)
  return width && asked > 0 ? { width, withoutEnlargement: true } : undefined
}

/** Serves a stored picture or video, whole or in ranges, and a picture in the size that `?x-oss-process=` asks for. */
export async function serveFile(context: Context<Env, string>, path: string, cacheControl = 'public, max-age=31536000, immutable') {
  const size = wanted(context.req.query('x-oss-process'))
  let served = path
  if (size && /\.(webp|jpeg|png|gif)$/.test(path) && existsSync(path)) {
    served = join(settings.dataFolder, 'resized', `${basename(path)}-${size.width}.webp`)
    await keep(served, () => sharp(path, { animated: true }).resize(size).webp())
  }
  const onFound = () => context.header('Cache-Control', cacheControl)
  return await serveStatic({ path: served, onFound })(context, async () => {}) ?? context.notFound()
}
