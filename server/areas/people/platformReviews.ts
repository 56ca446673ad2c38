/*
 * Lets staff publish reviews of motorcycles and products under names other than their own. A super
 * admin sets or clears evaluationManage on a user's row, while a staff member keeps a personal set
 * of identities, each a name with a picture. The two review handlers receive name and picture as
 * text instead of an identity's id, pass them through platformReview, then look up the target and
 * insert one row. Closing an account takes away both the flag and the identities.
 */
import { and, desc, eq, inArray, isNull, like } from 'drizzle-orm'
import {
  deleteEvaluationManage, deleteEvaluationRobot, insertEvaluationManage, insertEvaluationRobot, insertVehicleEvaluate, selectEvaluationManage,
  selectEvtionRobotList, selectOtherCar, selectUserCarList,
} from '../../../src/api/evaluate'
import { robotProductEvaluate, selectProductNameOne } from '../../../src/api/mall'
import { longest } from '../../../src/pageD/personal/rules'
import { nameOf, pictureOf } from '../../../src/shared/people/person'
import { isSuperAdmin, platformName, withoutMark } from '../../../src/shared/people/staff'
import { answer } from '../../answer'
import { db } from '../../database'
import { storedPictures } from '../../files/uploads'
import type { Given } from '../../moves'
import { saidIn } from '../../opinions/evaluations'
import { maskedIdCard } from '../../people/accounts'
import { onClosing } from '../../people/closing'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import { byId, mapRows, page, paging } from '../../rows'
import type { Asker } from '../../session'
import { productReviews, products, reviewerIdentities as identities, users, vehicleEvaluations, vehicles, type User } from '../../tables'

/** What the staff say of motorcycles and products for the platform, under which names, and who of them may. */

// ---------------------------------------------------------------- managers

const checkSuperAdmin = (asker: Asker) => void (isSuperAdmin(asker.sender()) || refuse('无权查看或操作'))

answer(selectEvaluationManage, ({ page: number, size }, asker) => {
  checkSuperAdmin(asker)
  return mapRows(
    page(db.select({ user: users, idcard: maskedIdCard }).from(users).where(eq(users.evaluationManage, 1)).orderBy(desc(users.id)), number, size),
    ({ user, idcard }) => ({ id: user.id, headportrait: pictureOf(user), username: nameOf(user), phone: user.lbMobile, idcard }))
})

answer(insertEvaluationManage, ({ phone = '' }, asker) => {
  checkSuperAdmin(asker)
  // Spaces around a pasted number are trimmed before the lookup. A number without an account ends
  // the call here, so the flag can only be set on an existing user.
  const user = db.select().from(users).where(eq(users.lbMobile, phone.trim())).get() ?? refuse('该手机号尚未注册')
  if (user.evaluationManage === 1) refuse('该用户已是管理员')
  db.update(users).set({ evaluationManage: 1 }).where(eq(users.id, user.id)).run()
})

answer(deleteEvaluationManage, ({ id = '' }, asker) => {
  checkSuperAdmin(asker)
  // The condition asks for the flag as well as the id, so an unknown id and a user who is no
  // manager both give zero changes and the same refusal. Only the flag is cleared; the user's
  // identities stay in their table.
  const { changes } = db.update(users).set({ evaluationManage: 0 }).where(and(eq(users.id, id), eq(users.evaluationManage, 1))).run()
  if (!changes) refuse('该管理员不存在')
})

// ---------------------------------------------------------------- identities

answer(selectEvtionRobotList, ({ page: number, size, manageid }, asker) =>
  page(db.select().from(identities).where(eq(identities.manageid, asker.staff(manageid).id)).orderBy(desc(identities.id)), number, size))

answer(insertEvaluationRobot, ({ headportrait, username: typed = '', manageid }, asker) => {
  const user = asker.staff(manageid)
  // The default is evaluated only when storedPictures gives an empty list, so the refusal comes
  // exactly when no usable picture was sent. Further pictures are ignored.
  const [picture = refuse('头像必传')] = storedPictures(headportrait)
  // The mark is taken off before the checks, so a name that consists of nothing else counts as
  // empty, and the length is measured without it.
  const username = withoutMark(typed) || refuse('昵称必填')
  if (username.length > longest.name) refuse(`昵称不能超过${longest.name}字`)
  checkWords(username)
  db.insert(identities).values({ headportrait: picture, username, manageid: user.id }).run()
})

answer(deleteEvaluationRobot, ({ id = '' }, asker) => {
  // Matching on manageid too means that somebody else's identity is reported just like a missing
  // one and can't be deleted.
  const { changes } = db.delete(identities).where(and(eq(identities.id, id), eq(identities.manageid, asker.staff().id))).run()
  if (!changes) refuse('该身份不存在')
})

onClosing({
  // The flag and the identities hang on the user's id and have to go together. Published reviews
  // hold their own copy of name and picture and are left alone here.
  removes({ id }) {
    db.update(users).set({ evaluationManage: 0 }).where(eq(users.id, id)).run()
    db.delete(identities).where(eq(identities.manageid, id)).run()
  },
})

// ---------------------------------------------------------------- what is reviewed

const reviewed = { id: vehicles.id, lbVehicleName: vehicles.lbVehicleName, lbVehiclePlate: vehicles.lbVehiclePlate }

answer(selectUserCarList, ({ userid, page: number, size }, asker) => {
  const { limit, offset } = paging(number, size)
  return db.select(reviewed).from(vehicles).where(and(eq(vehicles.lbUploadingUserId, asker.staff(userid).id), isNull(vehicles.deletedTime)))
    .orderBy(desc(vehicles.createTime)).limit(limit).offset(offset).all()
})

/** A plate may be typed without its dot. One that two forms have published is that of the approved one. */
answer(selectOtherCar, ({ lbVehiclePlate = '', lbUserId }, asker) => {
  asker.staff(lbUserId)
  // Spaces and dots are dropped and letters raised, then both spellings are searched: "川a 12345"
  // becomes 川A12345 and is looked up as 川A12345 and 川A·12345.
  const plate = lbVehiclePlate.replace(/[\s·]/g, '').toUpperCase()
  // The comparison with audit state 2 yields 1 or 0, so in descending order such a row comes
  // first, and among equals the newest wins.
  return db.select(reviewed).from(vehicles)
    .where(and(inArray(vehicles.lbVehiclePlate, [plate, `${plate.slice(0, 2)}·${plate.slice(2)}`]), isNull(vehicles.deletedTime)))
    .orderBy(desc(eq(vehicles.lbVehicleAudit, 2)), desc(vehicles.createTime)).get() ?? refuse('该车辆不存在')
})

/** The name may be a part of the product's: the page shows what has been found. */
answer(selectProductNameOne, ({ productName = '' }, asker) => {
  asker.staff()
  // The signs % and _ are wildcards in LIKE. Without this step a lone "%" would match every
  // product; now it leaves an empty name and the answer is null.
  const name = productName.replace(/[%_]/g, '').trim().slice(0, 100)
  if (!name) return null
  // A product with exactly this name goes before those that merely contain it, and the lowest id
  // decides the rest.
  return db.select({ id: products.id, lbProductName: products.lbProductName }).from(products)
    .where(like(products.lbProductName, `%${name}%`))
    .orderBy(desc(eq(products.lbProductName, name)), products.id).get() ?? null
})

// ---------------------------------------------------------------- reviews

interface Signed {
  name?: string
  picture?: string
  time?: string
}

const mostPictures = 100

/** Without an order and a class it enters no score. Its name and picture outlive the identity. */
function platformReview(user: User, { name = '', picture, time = '' }: Signed, said: Given) {
  // The pattern fixes the form and Date.parse the value: "2024-13-01 10:00" has the right form but
  // no such month, so it is refused.
  if (!/^\d{4}-\d\d-\d\d \d\d:\d\d$/.test(time) || Number.isNaN(Date.parse(time))) refuse('请设置评价时间')
  if (!name) refuse('请选择身份')
  // The allowance is the length platformName gives to an empty name, so a name that already
  // carries that addition isn't refused for it.
  if (name.length > longest.name + platformName('').length) refuse(`昵称不能超过${longest.name}字`)
  checkWords(name)
  const pictures = storedPictures(said.lbEvaluateUrl)
  if (pictures.length > mostPictures) refuse(`最多只能上传${mostPictures}张图片`)
  // The fields after saidIn replace any of the same name it returned. Pictures share one column,
  // joined by commas.
  return {
    ...saidIn(said), type: null, lbEvaluateUrl: pictures.join(), lbEvaluateTime: time,
    lbUserId: user.id, lbUserName: platformName(name), lbUserHeadportrait: storedPictures(picture)[0],
  }
}

answer(insertVehicleEvaluate, ({ lbVehicleId = '', evaluationUserId, lbUserName: name, lbUserHeadportrait: picture, lbEvaluateTime: time, ...said }, asker) => {
  // The review is checked before the vehicle is looked up, so a bad time or name is reported
  // first, and nothing is written until both have passed.
  const review = platformReview(asker.staff(evaluationUserId), { name, picture, time }, said)
  const vehicle = db.select(reviewed).from(vehicles).where(and(eq(vehicles.id, lbVehicleId), isNull(vehicles.deletedTime))).get() ?? refuse('该车辆不存在')
  db.insert(vehicleEvaluations).values({ ...review, lbVehicleId: vehicle.id }).run()
})

answer(robotProductEvaluate, (given, asker) => {
  // The product form has its own field names. They are mapped to those of the vehicle form, for
  // instance lbExpressWrap to lbDriveExperience, so that both kinds pass the same checks.
  const review = platformReview(
    asker.staff(given.lbUserId), { name: given.lbCommentName, picture: given.lbCommentHeadPortrait, time: given.LbEvaluateTime },
    {
      lbCount: given.lbCommentContent, lbEvaluateUrl: given.lbCommentImgs,
      lbBasicsCarCondition: given.lbProductEvaluate, lbDriveExperience: given.lbExpressWrap, lbOwnerAttitude: given.lbDeliveryVelocity,
    })
  const product = byId(products, given.lbProductId) ?? refuse('该商品不存在')
  db.insert(productReviews).values({ ...review, lbProductId: product.id }).run()
})
