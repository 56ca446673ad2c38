import { and, desc, eq, type SQL } from 'drizzle-orm'
import {
  delAreaArticleGiveLike, delAreaDynamicGiveLike, delAreaVideoGiveLike, deleteAreaArticleInfo, insertAreaArticle, insertAreaArticleGiveLike,
  insertAreaDynamic, insertAreaDynamicGiveLike, insertAreaVideo, insertAreaVideoGiveLike, selectByIdAreaArticle, selectByIdAreaDynamic,
  selectByIdAreaVideo, selectDetailsInfoList, selectUserAreaArticle,
} from '../../../src/api/partner'
import { answer, type Sent } from '../../answer'
import { writeBlocks } from '../../circles/posting'
import { blocksOf, withAuthors } from '../../circles/posts'
import { articleIn, dynamicIn, textsIn, videoIn, type PostContent } from '../../circles/sentPosts'
import { db, together } from '../../database'
import { countView } from '../../looks'
import { commentsOn, like, likedBy, likesOf, removeOpinions, takesOpinions, unlike } from '../../opinions'
import { partnerAsking } from '../../partners'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { page } from '../../rows'
import type { Asker } from '../../session'
import { areaPosts, articleBlocks, type AreaPostKind } from '../../tables'

/** What partners publish for their area. Everybody may read it and say something; the lists are for partners. */

const contentTypes = { areaArticle: 1, areaDynamic: 2, areaVideo: 3 } as const satisfies Record<AreaPostKind, number>
const kinds = { article: 'areaArticle', dynamic: 'areaDynamic', video: 'areaVideo' } as const satisfies Record<PostContent['kind'], AreaPostKind>

const postBy = (kind: AreaPostKind, id = '') =>
  db.select().from(areaPosts).where(and(eq(areaPosts.id, id), eq(areaPosts.kind, kind))).get() ?? refuse('该内容已被删除')

for (const kind of Object.values(kinds)) {
  takesOpinions(kind, recordId => {
    const { id, userid: author, content: text, othertext: pictures, createTime: time } = postBy(kind, recordId)
    return { id, author, shown: { text, pictures, time } }
  })
}

const inRow = (viewerId: string | undefined) => ({
  id: areaPosts.id,
  kind: areaPosts.kind,
  userid: areaPosts.userid,
  content: areaPosts.content,
  othertext: areaPosts.othertext,
  videolink: areaPosts.videolink,
  location: areaPosts.location,
  viewsnum: areaPosts.viewsnum,
  create_time: areaPosts.createTime,
  likenum: likesOf(areaPosts.kind, areaPosts.id),
  givelikeNum: likedBy(viewerId, areaPosts.kind, areaPosts.id),
  countNum: commentsOn(areaPosts.kind, areaPosts.id),
})

// --- one post ------------------------------------------------------------------------------------

function readPost(wanted: AreaPostKind, postId: string | undefined, asker: Asker) {
  const { id } = postBy(wanted, postId)
  countView(areaPosts, id, asker)
  const [post] = withAuthors(db.select(inRow(asker.user?.id)).from(areaPosts).where(eq(areaPosts.id, id)).all())
  return post!
}

answer(selectByIdAreaArticle, ({ id }, asker) => {
  const { content: title, othertext: imagesarr, ...post } = readPost('areaArticle', id, asker)
  return { areaArticle: { ...post, title, imagesarr }, detailsList: blocksOf(post.id) }
})

answer(selectByIdAreaDynamic, ({ id }, asker) => {
  const { content: dynamiccontent, othertext: picture, ...post } = readPost('areaDynamic', id, asker)
  return { ...post, dynamiccontent, picture }
})

answer(selectByIdAreaVideo, ({ id }, asker) => {
  const { othertext, videolink, ...post } = readPost('areaVideo', id, asker)
  return { ...post, surfaceplot: othertext ?? '', videolink: videolink ?? '' }
})

answer(insertAreaArticleGiveLike, ({ articleid, userid }, asker) => like('areaArticle', articleid, asker.sender(userid)))
answer(delAreaArticleGiveLike, ({ articleid, userid }, asker) => unlike('areaArticle', articleid, asker.sender(userid)))
answer(insertAreaDynamicGiveLike, ({ dynamicid, userid }, asker) => like('areaDynamic', dynamicid, asker.sender(userid)))
answer(delAreaDynamicGiveLike, ({ dynamicid, userid }, asker) => unlike('areaDynamic', dynamicid, asker.sender(userid)))
answer(insertAreaVideoGiveLike, ({ videoid, userid }, asker) => like('areaVideo', videoid, asker.sender(userid)))
answer(delAreaVideoGiveLike, ({ videoid, userid }, asker) => unlike('areaVideo', videoid, asker.sender(userid)))

// --- for partners --------------------------------------------------------------------------------

/** The acting user, in a session that has signed in to a partner account: whose it is makes no difference. */
function publisher(userid: string | undefined, asker: Asker) {
  const user = asker.sender(userid)
  partnerAsking(asker)
  return user
}

function listed(which: SQL | undefined, viewerId: string, { page: number, size }: { page?: string; size?: string }) {
  const newest = [desc(areaPosts.createTime), desc(areaPosts.id)]
  const { list, ...counts } = page(db.select(inRow(viewerId)).from(areaPosts).where(which).orderBy(...newest), number, size)
  return {
    ...counts,
    list: withAuthors(list).map(({ kind, create_time: createtime, videolink: standby, ...post }) =>
      ({ ...post, contenttype: contentTypes[kind], createtime, standby, detailsList: kind === 'areaArticle' ? blocksOf(post.id) : null })),
  }
}

answer(selectDetailsInfoList, ({ userid, ...paging }, asker) => listed(eq(areaPosts.detailslibrary, 2), publisher(userid, asker).id, paging))

answer(selectUserAreaArticle, ({ userid, ...paging }, asker) => {
  const { id } = publisher(userid, asker)
  return listed(eq(areaPosts.userid, id), id, paging)
})

function publish({ userid, detailslibrary }: Sent<typeof insertAreaDynamic>, asker: Asker, read: () => PostContent) {
  const user = publisher(userid, asker)
  const { kind, pictures, blocks = [], ...post } = read()
  checkPublished(user, post.content, ...textsIn(blocks))
  together(() => {
    const { id } = db.insert(areaPosts).values({
      ...post, kind: kinds[kind], userid: user.id, othertext: pictures.join() || null, detailslibrary: detailslibrary === '2' ? 2 : 1,
    }).returning().get()
    writeBlocks(id, blocks)
  })
}

answer(insertAreaArticle, (sent, asker) => publish(sent, asker, () => articleIn(sent)))
answer(insertAreaDynamic, (sent, asker) => publish(sent, asker, () => dynamicIn(sent)))
answer(insertAreaVideo, (sent, asker) => publish(sent, asker, () => videoIn(sent)))

answer(deleteAreaArticleInfo, ({ id, contenttype }, asker) => {
  publisher(undefined, asker)
  const post = postBy(contenttype === '1' ? 'areaArticle' : contenttype === '2' ? 'areaDynamic' : 'areaVideo', id)
  asker.party(post.userid)
  together(() => {
    db.delete(areaPosts).where(eq(areaPosts.id, post.id)).run()
    db.delete(articleBlocks).where(eq(articleBlocks.articleid, post.id)).run()
    removeOpinions(post.kind, [post.id])
  })
})
