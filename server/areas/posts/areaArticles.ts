/*
 * Serves an area article with its content blocks and takes likes and comments on it. Reading and
 * opinions share articleBy, so a deleted article is refused alike in both. Likes go through the
 * common opinions module under the name areaArticle, which must be the same in each call for the
 * counts to match.
 */
import { eq } from 'drizzle-orm'
import { delAreaArticleGiveLike, insertAreaArticleGiveLike, selectByIdAreaArticle } from '../../../src/api/partner'
import { answer } from '../../answer'
import { blocksOf, withAuthors } from '../../circles/posts'
import { countView } from '../../circles/views'
import { db } from '../../database'
import { commentsOn, like, likedBy, likesOf, takesOpinions, unlike } from '../../opinions'
import { refuse } from '../../refusal'
import { areaArticles } from '../../tables'

const articleBy = (id = '') => db.select().from(areaArticles).where(eq(areaArticles.id, id)).get() ?? refuse('该内容已被删除')

// Tells the opinions module whose article it is and what to show of it, with the columns renamed
// to the names used there.
takesOpinions('areaArticle', articleId => {
  const { id, userid: author, title: text, imagesarr: pictures, createTime: time } = articleBy(articleId)
  return { id, author, shown: { text, pictures, time } }
})

answer(selectByIdAreaArticle, ({ id: articleId }, asker) => {
  const { id } = articleBy(articleId)
  // Runs before the row is read, so that viewsnum can already include this view.
  countView(areaArticles, id, asker)
  const [areaArticle] = withAuthors(db.select({
    id: areaArticles.id,
    userid: areaArticles.userid,
    title: areaArticles.title,
    imagesarr: areaArticles.imagesarr,
    location: areaArticles.location,
    viewsnum: areaArticles.viewsnum,
    create_time: areaArticles.createTime,
    likenum: likesOf('areaArticle', areaArticles.id),
    givelikeNum: likedBy(asker.user?.id, 'areaArticle', areaArticles.id),
    countNum: commentsOn('areaArticle', areaArticles.id),
  }).from(areaArticles).where(eq(areaArticles.id, id)).all())
  // The row exists, since articleBy has just found it under the same id.
  return { areaArticle: areaArticle!, detailsList: blocksOf(id) }
})

answer(insertAreaArticleGiveLike, ({ articleid, userid }, asker) => like('areaArticle', articleid, asker.sender(userid)))
answer(delAreaArticleGiveLike, ({ articleid, userid }, asker) => unlike('areaArticle', articleid, asker.sender(userid)))
