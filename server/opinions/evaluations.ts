import { and, count, desc, eq, getTableColumns, isNotNull, isNull, sql, type SQL, type SQLWrapper } from 'drizzle-orm'
import { db } from '../database'
import { storedPictures } from '../files/uploads'
import type { Given } from '../moves'
import { facesOf } from '../people/faces'
import { checkWords } from '../published'
import { refuse } from '../refusal'
import { page } from '../rows'
import { evaluationClass, type productReviews, type vehicleEvaluations } from '../tables'
import { likedBy, likesOf } from '.'

/**
 * What riders say of motorcycles and buyers of products. What the staff write for the platform stands below all of it, in no
 * score, in no class and not on the page of the motorcycle or product itself.
 */

type Evaluations = typeof vehicleEvaluations | typeof productReviews

/** Average stars, with one decimal as they are shown; 0 before the first. Stars that somebody hasn't given enter none. */
export function scoresOf({ lbBasicsCarCondition: basics, lbDriveExperience: drive, lbOwnerAttitude: attitude, orderId }: Evaluations) {
  const average = (stars: SQLWrapper) => sql<number>`coalesce(round(avg(${stars}) FILTER (WHERE ${isNotNull(orderId)}), 1), 0)`
  const all = [basics, drive, attitude]
  const sum = sql.join(all.map(stars => sql`ifnull(${stars}, 0)`), sql` + `)
  const given = sql.join(all.map(stars => sql`(${stars} IS NOT NULL)`), sql` + `)
  return {
    totalEvaluate: average(sql`1.0 * (${sum}) / nullif(${given}, 0)`),
    basicsEvaluate: average(basics),
    driveEvaluate: average(drive),
    attitudeEvaluate: average(attitude),
  }
}

const star = (text?: string) => !text ? null : /^[1-5]$/.test(text) ? Number(text) : refuse('请选择1到5星')

/** What somebody says with the order that it is about, or why it can't be said. */
export function saidIn(given: Given) {
  const lbCount = given.lbCount?.trim() || refuse('请填写评价内容')
  if ([...lbCount].length > 200) refuse('评价内容不能超过200字')
  checkWords(lbCount)
  const [lbBasicsCarCondition, lbDriveExperience, lbOwnerAttitude] =
    [star(given.lbBasicsCarCondition), star(given.lbDriveExperience), star(given.lbOwnerAttitude)] as const
  return {
    lbCount, lbEvaluateUrl: storedPictures(given.lbEvaluateUrl).slice(0, 3).join(), lbBasicsCarCondition, lbDriveExperience, lbOwnerAttitude,
    type: evaluationClass(lbBasicsCarCondition, lbDriveExperience, lbOwnerAttitude),
  }
}

interface Asked {
  /** 1 good, 2 medium, 3 poor; anything else is for all */
  type?: string
  /** 1 for the subject's own page */
  status?: string
  number?: string
  size?: string
}

/** A page of the evaluations of one subject, with its scores. `kind` is that of their likes. */
export function evaluationsOf(table: Evaluations, kind: string, ofSubject: SQL, viewerId: string | undefined, asked: Asked) {
  const countOf = (type: number) => sql<number>`count(*) FILTER (WHERE ${eq(table.type, type)})`
  const shown = and(ofSubject, asked.status === '1' ? isNotNull(table.orderId) : undefined)
  const type = [1, 2, 3].find(type => type === Number(asked.type))
  const summary = db.select({ ...scoresOf(table), totalNum: count(), goodNum: countOf(1), middleNum: countOf(2), poorNum: countOf(3) })
    .from(table).where(shown).get()!
  const { list, ...counts } = page(
    db.select({ ...getTableColumns(table), likeTotalNum: likesOf(kind, table.id), giveLikeNum: likedBy(viewerId, kind, table.id) })
      .from(table).where(and(shown, type ? eq(table.type, type) : undefined))
      .orderBy(isNull(table.orderId), desc(table.lbEvaluateTime), desc(table.id)),
    asked.number, asked.size)
  const faceOf = facesOf(list.map(({ lbUserId }) => lbUserId))
  return {
    ...summary,
    pageInfo: {
      ...counts,
      list: list.map(({ id, lbUserId, lbUserName, lbUserHeadportrait, lbCount, lbEvaluateUrl, lbEvaluateTime, likeTotalNum, giveLikeNum }) => {
        const { username, headportrait } = lbUserName ? { username: lbUserName, headportrait: lbUserHeadportrait } : faceOf(lbUserId)
        return {
          id, likeTotalNum, giveLikeNum, lb_user_name: username, lb_user_headportrait: headportrait,
          lb_count: lbCount, lb_evaluate_url: lbEvaluateUrl, lb_evaluate_time: lbEvaluateTime, createTime: lbEvaluateTime,
        }
      }),
    },
  }
}
