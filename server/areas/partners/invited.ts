import { and, desc, eq, isNull, ne, or, sql, type SQL, type SQLWrapper } from 'drizzle-orm'
import {
  delPartCar, delPartUser, insertPartCar, insertPartUser, selectCarNumList, selectInviteUserCarList, selectInviteUserList, selectPartCarList,
  selectPartnerById, selectPartUserList, selectUserNumList,
} from '../../../src/api/partner'
import { answer } from '../../answer'
import { db, together } from '../../database'
import { figuresOf, partnerAsking } from '../../partners'
import { inPeriod } from '../../partners/filter'
import { posterOf } from '../../partners/posters'
import { maskedIdCard } from '../../people/accounts'
import { countOf, numberOf, page, wordsIn } from '../../rows'
import { areaPosts, partnerSearches, users, vehicles, type Partner } from '../../tables'

/** Whom a partner has brought, and their motorcycles. */

const invitedBy = ({ lbUserId }: Partner) => and(eq(users.lbSuperiorId, lbUserId), ne(users.ifUserLogout, 2))

/** Whoever has no verified name yet goes by the one that riders see. */
const name = sql<string | null>`coalesce(${users.lbName}, nullif(${users.lbWechatNickname}, ''), nullif(${users.lbNickname}, ''), ${users.lbAlipayNickname})`

const usersWhere = (...those: (SQL | undefined)[]) => db.select({
  lbName: name,
  status: sql<string>`iif(${users.lbAuthStatus} = 2, '已认证', '未认证')`,
  createTime: users.createTime,
  lbIdCard: maskedIdCard,
  lbCity: users.lbCity,
  lbMobile: users.lbMobile,
}).from(users).where(and(...those)).orderBy(desc(users.createTime), desc(users.id))

const vehiclesWhere = (...those: (SQL | undefined)[]) => db.select({
  lb_vehicle_img: sql<string>`coalesce(${vehicles.lbVehicleImg}, '')`,
  lb_vehicle_name: vehicles.lbVehicleName,
  lb_vehicle_plate: sql<string>`coalesce(${vehicles.lbVehiclePlate}, '')`,
  lb_name: sql<string>`coalesce(${name}, '')`,
  create_time: vehicles.createTime,
}).from(vehicles).innerJoin(users, eq(users.id, vehicles.lbUploadingUserId))
  .where(and(isNull(vehicles.deletedTime), ...those)).orderBy(desc(vehicles.createTime), desc(vehicles.id))

answer(selectPartnerById, ({ id }, asker) => {
  const partner = partnerAsking(asker, { id })
  const { lbAccountNumber, lbUserId } = partner
  return {
    lbAreaPartner: { lbAccountNumber, lbUserId, lbAppCode: posterOf(partner, 'app'), lbAppletCode: posterOf(partner, 'wechat') },
    userNum: countOf(usersWhere(invitedBy(partner))),
    vehicleNum: countOf(vehiclesWhere(invitedBy(partner))),
    userAreaNum: numberOf(areaPosts, eq(areaPosts.userid, lbUserId)),
    ...figuresOf(partner),
  }
})

answer(selectInviteUserList, ({ id: lbUserId, page: number, size, cityName, ...period }, asker) => {
  const those = and(invitedBy(partnerAsking(asker, { lbUserId })), inPeriod(users.createTime, period), cityName ? eq(users.lbCity, cityName) : undefined)
  const pageInfo = page(usersWhere(those), number, size)
  return { pageInfo, userNum: pageInfo.total, userAuthNum: countOf(usersWhere(those, eq(users.lbAuthStatus, 2))) }
})

answer(selectInviteUserCarList, ({ id: lbUserId, page: number, size, cityName, ...period }, asker) => page(vehiclesWhere(
  invitedBy(partnerAsking(asker, { lbUserId })), inPeriod(vehicles.createTime, period), cityName ? eq(vehicles.lbCity, cityName) : undefined,
), number, size))

// --- searches ------------------------------------------------------------------------------------

const has = (column: SQLWrapper, word: string) => sql`instr(lower(${column}), lower(${word}))`

answer(selectUserNumList, ({ id: lbUserId, page: number, size, infoName }, asker) => page(usersWhere(
  invitedBy(partnerAsking(asker, { lbUserId })),
  // An ID number is found by whoever knows it, and can't be guessed sign by sign.
  ...wordsIn(infoName).map(word => or(has(name, word), has(users.lbMobile, word), eq(users.lbIdCard, word.toUpperCase()))),
), number, size, 1))

answer(selectCarNumList, ({ id: lbUserId, page: number, size, infoName }, asker) => page(vehiclesWhere(
  invitedBy(partnerAsking(asker, { lbUserId })),
  ...wordsIn(infoName).map(word => or(has(vehicles.lbVehiclePlate, word), has(vehicles.lbVehicleName, word), has(name, word))),
), number, size, 1))

const most = 20

/** Of a partner's searches in one of the lists the latest ones are kept, each once. */
function searches(list: typeof partnerSearches.$inferSelect.list, id: string | undefined, asker: Parameters<typeof partnerAsking>[0]) {
  const { id: partnerId } = partnerAsking(asker, { id })
  const own = and(eq(partnerSearches.partnerId, partnerId), eq(partnerSearches.list, list))
  const all = () => db.select().from(partnerSearches).where(own).orderBy(desc(partnerSearches.id)).all()
  const drop = (...those: SQL[]) => db.delete(partnerSearches).where(and(own, ...those)).run()
  return {
    all,
    clear: () => void drop(),
    add: (typed = '') => together(() => {
      const keyword = typed.trim().slice(0, 100)
      if (!keyword) return
      drop(eq(partnerSearches.keyword, keyword))
      db.insert(partnerSearches).values({ partnerId, list, keyword }).run()
      for (const { id } of all().slice(most)) drop(eq(partnerSearches.id, id))
    }),
  }
}

answer(selectPartUserList, ({ partnerid }, asker) => searches('users', partnerid, asker).all().map(({ keyword: historyname }) => ({ historyname })))
answer(insertPartUser, ({ partnerid, historyname }, asker) => searches('users', partnerid, asker).add(historyname))
answer(delPartUser, ({ partnerid }, asker) => searches('users', partnerid, asker).clear())
answer(selectPartCarList, ({ partnerid }, asker) => searches('vehicles', partnerid, asker).all().map(({ keyword: historycar }) => ({ historycar })))
answer(insertPartCar, ({ partnerid, historycar }, asker) => searches('vehicles', partnerid, asker).add(historycar))
answer(delPartCar, ({ partnerid }, asker) => searches('vehicles', partnerid, asker).clear())
