import { and, desc, eq, sql } from 'drizzle-orm'
import {
  delArticleGiveLike, delDynamicGiveLike, deleteArticleInfo, delVideoGiveLike, insertArticleGiveLike, insertArticleReport,
  insertDynamicGiveLike, insertDynamicReport, insertVideoGiveLike, insertVideoReport, selectBoutiqueArticle, selectCircleMgrList,
  selectContentTypeList, selectHotCircleTopic, selectPlacedtopArticle, updateArticleBoutique, updateArticlePlacedtop,
} from '../../../src/api/circle'
import { isStaff } from '../../../src/shared/people/staff'
import { answer } from '../../answer'
import { circleBy, nameOfCircle, noteLook, visibleCircle } from '../../circles'
import { removePost } from '../../circles/posting'
import { mixedPosts, newest, postBy, withAuthors } from '../../circles/posts'
import { db, together } from '../../database'
import { tell } from '../../events'
import { like, report, takesOpinions, unlike } from '../../opinions'
import { mapRows } from '../../rows'
import type { Asker } from '../../session'
import { posts, topics } from '../../tables'

const captions = { article: '文章', dynamic: '动态', video: '视频' }
const newsTypes = { article: 26, dynamic: 27, video: 28 } as const

for (const kind of ['article', 'dynamic', 'video'] as const) {
  takesOpinions(kind, recordId => {
    const { id, userid: author, content: text, othertext: pictures, createTime: time } = postBy(kind, recordId)
    return {
      id, author, shown: { text, pictures, time },
      news: isReply => isReply ? undefined : { type: newsTypes[kind], title: '新的评论', text: `评论了您的${captions[kind]}` },
    }
  }, (id, likenum) => db.update(posts).set({ likenum }).where(eq(posts.id, id)).run())
}

answer(selectContentTypeList, ({ circleid, sortstate, ...paging }, { user }) => {
  const { id } = visibleCircle(circleid, user?.id)
  if (user && !Number(paging.page)) noteLook(id, user.id)
  return mixedPosts(eq(posts.circleid, id), user?.id, paging, ...sortstate === '2' ? [desc(posts.likenum)] : [])
})

answer(selectBoutiqueArticle, ({ circleid, ...paging }, { user }) => mapRows(
  mixedPosts(and(eq(posts.circleid, visibleCircle(circleid, user?.id).id), eq(posts.boutique, 1)), user?.id, paging),
  article => ({ ...article, title: article.content, imagesarr: article.othertext })))

answer(selectPlacedtopArticle, ({ circleid }, { user }) =>
  db.select({ id: posts.id, title: posts.content, contenttype: sql<number>`1` }).from(posts)
    .where(and(eq(posts.circleid, visibleCircle(circleid, user?.id).id), eq(posts.placedtop, 1))).orderBy(...newest).all())

answer(selectHotCircleTopic, ({ circleid }, { user }) => withAuthors(
  db.select({ id: topics.id, userid: topics.userid, topicname: topics.topicname }).from(topics)
    .where(eq(topics.circleid, visibleCircle(circleid, user?.id).id)).orderBy(desc(topics.createTime), desc(topics.id)).limit(10).all()))

answer(selectCircleMgrList, ({ userid, circletype, ...paging }, asker) =>
  mixedPosts(eq(posts.circletype, Number(circletype)), asker.staff(userid).id, paging))

const mark = (what: 'placedtop' | 'boutique', id: string | undefined, sent: string | undefined, asker: Asker) => {
  const article = postBy('article', id)
  asker.party(circleBy(article.circleid).userid)
  db.update(posts).set({ [what]: sent === '1' ? 1 : 2 }).where(eq(posts.id, article.id)).run()
}

answer(updateArticlePlacedtop, ({ id, placedtop }, asker) => mark('placedtop', id, placedtop, asker))
answer(updateArticleBoutique, ({ id, boutique }, asker) => mark('boutique', id, boutique, asker))

answer(deleteArticleInfo, ({ id, contenttype }, asker) => {
  const user = asker.sender()
  const post = postBy(contenttype === '1' ? 'article' : contenttype === '2' ? 'dynamic' : 'video', id)
  const circle = circleBy(post.circleid)
  if (!isStaff(user)) asker.party(post.userid, circle.userid)
  together(() => {
    removePost(post)
    if (post.userid === user.id) return
    const [what, who] = [captions[post.kind], circle.userid === user.id ? '圈主' : '平台']
    const text = post.content.length > 20 ? `${[...post.content].slice(0, 20).join('')}…` : post.content
    tell(post.userid, { type: 16, title: `${what}已被删除`, text: `您在“${nameOfCircle(circle.id)}”圈子发布的${what}${text && `“${text}”`}已被${who}删除。` })
  })
})

answer(insertArticleGiveLike, ({ articleid, userid }, asker) => like('article', articleid, asker.sender(userid)))
answer(delArticleGiveLike, ({ articleid, userid }, asker) => unlike('article', articleid, asker.sender(userid)))
answer(insertDynamicGiveLike, ({ dynamicid, userid }, asker) => like('dynamic', dynamicid, asker.sender(userid)))
answer(delDynamicGiveLike, ({ dynamicid, userid }, asker) => unlike('dynamic', dynamicid, asker.sender(userid)))
answer(insertVideoGiveLike, ({ videoid, userid }, asker) => like('video', videoid, asker.sender(userid)))
answer(delVideoGiveLike, ({ videoid, userid }, asker) => unlike('video', videoid, asker.sender(userid)))

answer(insertArticleReport, ({ articleid, userid, reportid }, asker) => report('article', articleid, asker.sender(userid), reportid))
answer(insertDynamicReport, ({ dynamicid, userid, reportid }, asker) => report('dynamic', dynamicid, asker.sender(userid), reportid))
answer(insertVideoReport, ({ videoid, userid, reportid }, asker) => report('video', videoid, asker.sender(userid), reportid))
