import { desc } from 'drizzle-orm'
import { deleteArticleGlikeInfo, selectBeArticleLikeList } from '../../../src/api/user'
import { answer } from '../../answer'
import { db } from '../../database'
import { countsAsPraise, praiseOf, removeLike } from '../../opinions'
import { peopleInRows } from '../../people/accounts'
import { isOneOf, page } from '../../rows'
import { likes, posts } from '../../tables'

/** Who likes somebody's articles. */

countsAsPraise('article')

answer(selectBeArticleLikeList, ({ userid, page: number, size }, asker) => {
  const { list, ...counts } = page(
    db.select().from(likes).where(praiseOf('article', asker.sender(userid).id)).orderBy(desc(likes.createTime), desc(likes.id)),
    number, size, 0)
  // Only for the rows of the page: joined, they would be looked up for each like that is counted.
  const personBy = peopleInRows(list.map(({ userid }) => userid))
  const articles = new Map(db.select().from(posts).where(isOneOf(posts.id, list.map(({ recordId }) => recordId))).all().map(post => [post.id, post]))
  return {
    ...counts,
    list: list.map(({ id, userid, recordId, createTime }) => {
      const { content: title = '', othertext: imagesarr = null } = articles.get(recordId) ?? {}
      return { id, ...personBy(userid), create_time: createTime, title, imagesarr }
    }),
  }
})

answer(deleteArticleGlikeInfo, ({ id }, asker) => removeLike('article', id, asker.sender()))
