import { and, eq, lte } from 'drizzle-orm'
import { insertCircleApply, insertFriendsCircle, selectSalesBusinessList, updateFriendsCircle } from '../../../src/api/circle'
import { sentFields, unfinished, type Kind } from '../../../src/pageB/CreateCircle/rules'
import { circleProvinces, circleRegion } from '../../../src/shared/circles/circleRegions'
import { nameOf } from '../../../src/shared/people/person'
import { answer, type Sent } from '../../answer'
import { moment, regularly } from '../../chores'
import { circleBy, join, nameOfCircle, visibleCircle } from '../../circles'
import { db, together } from '../../database'
import { tell } from '../../events'
import { onlyStored } from '../../files/uploads'
import { businesses, businessesIn } from '../../people/businesses'
import { checkPublished, checkWords } from '../../published'
import { refuse } from '../../refusal'
import { byId } from '../../rows'
import { settings } from '../../settings'
import { circleApplications, circles, users, vehicleBrands, vehicleTypes, type CircleRecord, type User } from '../../tables'
import { fromNow, stamp } from '../../time'

// --- new circles, and changes of them ------------------------------------------------------------

const regions = new Set(circleProvinces.flatMap(({ name, cities }) => cities.map(city => circleRegion(name, city).areaid)))

/** Names stand in one line of a list. */
const longest = (key: string) => /^circle(content|interest)$/.test(key) ? 5000 : 100

/** What is sent of the fields that a circle of this kind has. Pages that show only some leave the others as they are. */
function checked(sent: Sent<typeof updateFriendsCircle>, kind: Kind, user: User, isNew = false) {
  const own = Object.keys(sentFields({}, kind))
  const texts = Object.entries(sent).flatMap(([key, text]) => own.includes(key) ? [[key, text.trim()] as const] : [])
  const form: Partial<Record<string, string>> = Object.fromEntries(texts)
  const lacking = unfinished({ ...!isNew && Object.fromEntries(own.map(key => [key, 'as it is'])), ...form }, kind)
  if (lacking) refuse(lacking)
  if (texts.some(([key, text]) => text.length > longest(key))) refuse('内容过长，请精简后再提交')
  const { areaid, brandid, modelsid, coverpicture } = form
  if (areaid && !regions.has(areaid)) refuse('请选择地区')
  if (brandid && !byId(vehicleBrands, brandid)) refuse('未查询到该品牌请重新输入')
  if (modelsid && !byId(vehicleTypes, modelsid)) refuse('请选择车型')
  onlyStored(coverpicture)
  checkPublished(user, ...texts.map(([, text]) => text))
  return form
}

answer(insertFriendsCircle, (sent, asker) => {
  const user = asker.sender(sent.userid)
  const circletype = ([1, 2, 3] as const).find(kind => String(kind) === sent.circletype) ?? refuse('请选择圈子类型')
  const { coverpicture = '', ...form } = checked(sent, circletype, user, true)
  together(() => {
    const { id } = db.insert(circles).values({ ...form, coverpicture, circletype, userid: user.id, reviewSince: stamp() }).returning().get()
    join(id, user.id)
  })
})

/** A refused circle goes to the staff again. */
answer(updateFriendsCircle, (sent, asker) => {
  const user = asker.sender(sent.userid)
  const circle = circleBy(sent.id)
  asker.party(circle.userid)
  const form = checked(sent, circle.circletype as Kind, user)
  // With its own `audit` there is something to write even when nothing has changed.
  db.update(circles).set({ audit: circle.audit, ...form, ...circle.audit === 3 && { audit: 1, reviewSince: stamp() } }).where(eq(circles.id, circle.id)).run()
})

const isRefused = () => settings.circleReview === 'refused'

function review({ id, userid }: CircleRecord) {
  db.update(circles).set({ audit: isRefused() ? 3 : 2, reviewSince: null }).where(eq(circles.id, id)).run()
  const name = `“${nameOfCircle(id)}”圈子`
  tell(userid!, isRefused()
    ? { type: 16, title: '圈子审核未通过', text: `您创建的${name}未通过审核，请在“我创建的”圈子里修改后再次提交。` }
    : { type: 16, title: '圈子审核通过', text: `您创建的${name}已通过审核，快邀请骑友加入吧！` })
}

regularly(() => db.select().from(circles).where(lte(circles.reviewSince, fromNow(-moment))).all(), review)

// --- who wants to own a circle without an owner --------------------------------------------------

answer(selectSalesBusinessList, () => businesses.map(({ id, name: salesbusinessname }) => ({ id, salesbusinessname })))

const waits = eq(circleApplications.audit, 1)

answer(insertCircleApply, ({ circleid, userid, locationcity, professional, education, mgrsuffer, businessid, reason }, asker) => {
  const user = asker.sender(userid)
  const circle = visibleCircle(circleid)
  if (circle.userid) refuse('该圈子已有圈主')
  const own = and(waits, eq(circleApplications.circleid, circle.id), eq(circleApplications.userid, user.id))
  if (db.select().from(circleApplications).where(own).get()) refuse('您的申请正在审核中，请耐心等待')
  checkWords(locationcity, professional, education, reason)
  db.insert(circleApplications).values({
    circleid: circle.id, userid: user.id, locationcity, professional, education, mgrsuffer: Number(mgrsuffer) === 2 ? 2 : 1, reason,
    businessid: businessesIn(businessid),
  }).run()
})

/** The first who has applied becomes the owner. */
function decide({ id, circleid, userid }: typeof circleApplications.$inferSelect) {
  const isOwned = Boolean(circleBy(circleid).userid)
  const isGranted = !isOwned && !isRefused()
  db.update(circleApplications).set({ audit: isGranted ? 2 : 3 }).where(eq(circleApplications.id, id)).run()
  if (isGranted) {
    const user = byId(users, userid)!
    db.update(circles).set({ userid, circlemain: nameOf(user) }).where(eq(circles.id, circleid)).run()
    join(circleid, userid)
  }
  const name = `“${nameOfCircle(circleid)}”圈子`
  tell(userid, isGranted
    ? { type: 16, title: '圈主申请通过', text: `您已成为${name}的圈主，可以在“我创建的”圈子里管理它。` }
    : { type: 16, title: '圈主申请未通过', text: isOwned ? `${name}已有圈主，感谢您的支持。` : `您成为${name}圈主的申请未通过审核。` })
}

regularly(
  () => db.select().from(circleApplications).where(and(waits, lte(circleApplications.createTime, fromNow(-moment)))).orderBy(circleApplications.id).all(),
  decide)
