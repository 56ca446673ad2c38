import { and, asc, desc, eq, gt, lte, or, sql, type SQL } from 'drizzle-orm'
import {
  selectBdCircleList, selectBrandList, selectCarModelList, selectCircleById, selectCircleMgrMsList, selectHotCircleList, selectItCircleList,
  selectMsCircleList, selectRlCircleList, selectUserApplyList, selectUserCircleList, type Circle,
} from '../../../src/api/circle'
import { answer } from '../../answer'
import { inDetail, inRow, isListed, isNamed, memberCount, postCount, visibleCircle } from '../../circles'
import { letterOf } from '../../circles/letters'
import { db } from '../../database'
import { mapRows, page, paging } from '../../rows'
import { circleMembers, circles, posts, vehicleBrands, vehicles, vehicleTypes } from '../../tables'

const hottest = [desc(memberCount), desc(circles.id)]
const ofKind = (circletype: number) => eq(circles.circletype, circletype)

const listed = (viewerId: string | undefined, where: SQL | undefined, ...order: SQL[]) =>
  db.select(inRow(viewerId)).from(circles).where(and(isListed, where)).orderBy(...order.length ? order : hottest)

answer(selectHotCircleList, ({ synthesis, city, page: number, size }, { user }) =>
  page(listed(user?.id, and(isNamed(synthesis), city ? or(sql`${circles.circletype} <> 2`, eq(circles.areaid, city)) : undefined)), number, size))

answer(selectItCircleList, ({ circlename, page: number, size }, { user }) => mapRows(
  page(listed(user?.id, and(ofKind(1), isNamed(circlename))), number, size), circle => ({ ...circle, namePinYin: letterOf(circle.circlename ?? '') })))

answer(selectRlCircleList, ({ areaid, page: number, size }, { user }) => {
  const all = listed(user?.id, and(ofKind(2), isNamed(areaid))).all()
  const { limit, offset } = paging(number, size)
  return {
    hotPageInfo: { list: all.slice(offset, offset + limit), total: all.length, pages: Math.ceil(all.length / limit) },
    sourceList: all.map(circle => ({ ...circle, cityPinYin: letterOf(circle.cityName ?? '') })),
  }
})

answer(selectMsCircleList, ({ brandid: text = '', page: number, size }, { user }) => ({
  hotPageInfo: page(listed(user?.id, and(ofKind(3), isNamed(text))), number, size),
  sourceList: db.select().from(vehicleBrands).where(sql`instr(lower(${vehicleBrands.lbName}), ${text.trim().toLowerCase()})`).all()
    .map(brand => ({ ...brand, lbImage: '', brandPinYin: letterOf(brand.lbName) })),
}))

/** Circles have no displacement: it is that of the market's motorcycles of the brand, in whose names the circle's model stands. */
function hasDisplacement(brandid: string, band = '') {
  const [from, to = 1e6] = band.match(/\d+/g)?.map(Number) ?? []
  if (from === undefined) return undefined
  const names = db.selectDistinct({ name: sql<string>`lower(${vehicles.lbVehicleName})` }).from(vehicles)
    .innerJoin(vehicleBrands, eq(vehicleBrands.lbName, vehicles.lbVehicleBrand))
    .where(and(eq(vehicleBrands.id, brandid), gt(vehicles.lbDisplacement, from), lte(vehicles.lbDisplacement, to))).all().map(({ name }) => name)
  return sql`EXISTS (SELECT 1 FROM json_each(${JSON.stringify(names)}) WHERE instr(value, lower(coalesce(${circles.vehiclename}, ''))))`
}

answer(selectBdCircleList, ({ brandid = '', modelsid, displacement, friendsNum, textNum, page: number, size }, { user }) => page(
  listed(user?.id,
    and(ofKind(3), eq(circles.brandid, brandid), Number(modelsid) ? eq(circles.modelsid, modelsid!) : undefined, hasDisplacement(brandid, displacement)),
    desc(friendsNum ? memberCount : textNum ? postCount : sql`${memberCount} + ${postCount}`), desc(circles.id)),
  number, size))

answer(selectCircleMgrMsList, ({ page: number, size }, { user }) => page(listed(user?.id, ofKind(3)), number, size))

/** What others have posted since the member last read there. */
const unread = db.$count(posts, and(
  eq(posts.circleid, circles.id), sql`${posts.createTime} > ${circleMembers.seenTime}`, sql`${posts.userid} <> ${circleMembers.userid}`))

answer(selectUserApplyList, ({ userId = '', page: number, size }, { user }) => page<Circle>(
  db.select({ ...inRow(user?.id), messageNum: unread }).from(circles)
    .innerJoin(circleMembers, and(eq(circleMembers.circleid, circles.id), eq(circleMembers.userid, userId)))
    .where(isListed).orderBy(desc(circleMembers.createTime), desc(circles.id)),
  number, size))

answer(selectUserCircleList, ({ userId = '', page: number, size }, { user }) => page(
  db.select(inRow(user?.id)).from(circles).where(and(eq(circles.userid, userId), user?.id === userId ? undefined : isListed))
    .orderBy(desc(circles.createTime), desc(circles.id)),
  number, size))

answer(selectCircleById, ({ id }, { user }) =>
  db.select(inDetail(user?.id)).from(circles).where(eq(circles.id, visibleCircle(id, user?.id).id)).get()!)

answer(selectCarModelList, () => [{ id: '0', lbName: '不限' }, ...db.select().from(vehicleTypes).orderBy(asc(sql`CAST(${vehicleTypes.id} AS INTEGER)`)).all()])
answer(selectBrandList, ({ brandname = '' }) => db.select({ id: vehicleBrands.id }).from(vehicleBrands).where(eq(vehicleBrands.lbName, brandname.trim())).all())
