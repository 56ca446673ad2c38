import { desc, eq } from 'drizzle-orm'
import { deleteArticleGlikeInfo, selectBeArticleLikeList } from '../../../src/api/user'
import { answer } from '../../answer'
import { db } from '../../database'
import { countsAsPraise, praiseOf, removeLike } from '../../opinions'
import { personInRow } from '../../people/accounts'
import { page } from '../../rows'
import { likes, posts, users } from '../../tables'

/** Who likes somebody's articles. */

countsAsPraise('article')

answer(selectBeArticleLikeList, ({ userid, page: number, size }, asker) => page(
  db.select({ id: likes.id, ...personInRow, create_time: likes.createTime, title: posts.content, imagesarr: posts.othertext }).from(likes)
    .innerJoin(users, eq(users.id, likes.userid)).innerJoin(posts, eq(posts.id, likes.recordId))
    .where(praiseOf('article', asker.sender(userid).id)).orderBy(desc(likes.createTime), desc(likes.id)),
  number, size))

answer(deleteArticleGlikeInfo, ({ id }, asker) => removeLike('article', id, asker.sender()))
