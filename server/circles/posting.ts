import { eq } from 'drizzle-orm'
import { db, together } from '../database'
import { removeOpinions } from '../opinions'
import { cityNamedIn } from '../places'
import { articleBlocks, newId, posts, type CircleRecord, type PostKind, type PostRecord } from '../tables'

/** The city that a place names, without its "市". A post from elsewhere, or from nowhere, is for all cities. */
export const cityIn = (location: string) => /^(.+)市$/.exec(cityNamedIn(location) ?? '')?.[1]

export interface NewPost {
  kind: PostKind
  userid: string
  /** A text, or an article's title */
  content: string
  /** A video's is its cover */
  pictures: string[]
  videolink?: string
  location: string
  /** An article's texts and addresses of pictures, in reading order */
  blocks?: string[]
  /** For the platform: under which of the `identities` */
  robotid?: string
}

export const writeBlocks = (articleid: string, blocks: string[]) =>
  blocks.forEach((content, paragraph) => db.insert(articleBlocks).values({ articleid, paragraph, content }).run())

/** Writes a post, one record for each circle. */
export const writePost = ({ pictures, blocks = [], ...post }: NewPost, ...circles: CircleRecord[]) => together(() => {
  const ids = circles.map(newId)
  const common = { ...post, othertext: pictures.join() || null, city: cityIn(post.location), batchid: circles.length > 1 ? ids[0] : null }
  circles.forEach(({ id: circleid, circletype }, n) => {
    const { id: articleid } = db.insert(posts).values({ ...common, id: ids[n], circleid, circletype }).returning().get()
    writeBlocks(articleid, blocks)
  })
})

/** A post goes with all opinions about it. For one of several copies the feed shows the next. */
export const removePost = ({ id, kind }: PostRecord) => together(() => {
  db.delete(posts).where(eq(posts.id, id)).run()
  db.delete(articleBlocks).where(eq(articleBlocks.articleid, id)).run()
  removeOpinions(kind, [id])
  const copies = eq(posts.batchid, id)
  const next = db.select({ batchid: posts.id }).from(posts).where(copies).get()
  if (next) db.update(posts).set(next).where(copies).run()
})
