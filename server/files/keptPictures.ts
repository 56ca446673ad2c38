import { existsSync } from 'node:fs'
import { mkdir, rename } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import type { Context } from 'hono'
import sharp from 'sharp'
import type { Env } from '../answer'
import { inTurn } from '../limit'
import { settings } from '../settings'

const making = new Map<string, Promise<void>>()
let made = 0

interface Made {
  toFile: (path: string) => Promise<unknown>
  metadata?: () => Promise<{ pages?: number }>
}

/**
 * Makes a picture on its first request and keeps it. Two at a time: Node has four workers, and who signs in needs one, too.
 * Animations take a hundred times as long, so they wait for each other alone.
 */
export async function keep(path: string, make: () => Made) {
  if (existsSync(path)) return
  const work = making.get(path) ?? (async () => {
    const picture = make()
    const { pages = 1 } = await picture.metadata?.() ?? {}
    await inTurn(pages > 1 ? 'kept animations' : `kept pictures ${made++ % 2}`, async () => {
      await mkdir(dirname(path), { recursive: true })
      await picture.toFile(`${path}.part`)
      await rename(`${path}.part`, path)
    })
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

/** A picture in the size that `?x-oss-process=` asks for; undefined when it stays as it is. */
export async function resized(context: Context, name: string, source: string | Buffer) {
  const size = wanted(context.req.query('x-oss-process'))
  if (!size) return undefined
  const path = join(settings.dataFolder, 'resized', `${name}-${size.width}.webp`)
  await keep(path, () => sharp(source, { animated: true }).resize(size).webp())
  return path
}

/** Serves a stored picture or video, whole or in ranges. It never changes; a private one is not kept by the browser. */
export async function serveFile(context: Context<Env, string>, path: string, isPrivate = false) {
  const onFound = () => context.header('Cache-Control', isPrivate ? 'private, no-store' : 'public, max-age=31536000, immutable')
  return await serveStatic({ path, onFound })(context, async () => {}) ?? context.notFound()
}
