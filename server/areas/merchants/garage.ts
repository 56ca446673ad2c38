/*
 * Shows people in a store their place there, the vehicles one person has published and the
 * vehicles of the whole store. Each handler first settles which store is meant and whether the
 * asker may see it, then collects figures or rows for it. Both lists go through `garagePage` and
 * `storeVehicle`, so their rows have the same keys. Gifts still to be answered are added only for
 * whoever could accept them there.
 */
import { and, eq } from 'drizzle-orm'
import { selectDetailsById, selectEmployeeByLeaseVehicle, selectMerchantByLeaseVehicle } from '../../../src/api/merchant'
import { policies } from '../../../src/shared/vehicles/policies'
import { answer } from '../../answer'
import { storeOf } from '../../merchants'
import { figuresOf, figuresOfPerson, figuresOfStore } from '../../merchants/figures'
import { introductionOf, offeredServices } from '../../merchants/promotion'
import { answersFor, checkMaySeePerson, checkMaySeeStore } from '../../merchants/rights'
import { nameOfStore } from '../../merchants/staff'
import { inStore, isForRent, isMerchants } from '../../merchants/vehicles'
import { byId, paging } from '../../rows'
import { users, vehicles } from '../../tables'
import { garagePage, garageRow, isOfferedTo } from '../../vehicles/garageRows'
import { policiesFor } from '../../vehicles/terms'

/** A store as those who work there see it. */

answer(selectDetailsById, ({ id }, asker) => {
  const user = asker.sender(id)
  const place = storeOf(user.id)
  if (!place) return null
  const { storeId, headId, ownerId, employeeType } = place
  // The branch's profit is worked out for everybody but passed on only to those who answer for the
  // store; others get 0.
  const [branch, own] = [figuresOfStore(place), figuresOfPerson(user.id, place)]
  // The pictures and the grade are the owner's, whoever is asking. A grade that isn't set is sent
  // as 3.
  const { lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbIfMerchant, lbMerchantGrade } = byId(users, ownerId)!
  const { vehicleNum, rentCount, totalEvaluate, serviceNum } = figuresOf(place)
  return {
    merchant_id: storeId,
    branchName: nameOfStore(storeId),
    employee_type: employeeType,
    branchEmpCount: branch.employeeCount,
    branchCarCount: branch.carCount,
    branchProfitCount: answersFor(user.id, place) ? branch.profitCount : 0,
    meCarCount: own.carCount,
    meProfitCount: own.profitCount,
    merchantName: nameOfStore(headId),
    lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbIfMerchant,
    lbMerchantGrade: lbMerchantGrade ?? 3,
    merchantCarCount: vehicleNum,
    rentCount,
    evaluate: totalEvaluate,
    serviceCount: serviceNum,
    sectionList: introductionOf(headId),
    serviceList: offeredServices(headId),
  }
})

/** A garage row under the keys of a store's lists, where a text that is empty means "not set". */
function storeVehicle(id: string, viewerId: string) {
  const row = garageRow(id, viewerId)
  const held = policiesFor(id)
  // The four names are filled by position, so their order has to match that of `policies`. A
  // policy with flag 2 gives its price as text; any other flag, a missing price or no policies at
  // all gives an empty text.
  const [lb_dao_qiang, lb_car_damage_insurance, lb_tertium_quid, lb_riding_accident] =
    policies.map(({ flag, price }) => held?.[flag] === 2 ? String(held[price] ?? '') : '') as [string, string, string, string]
  // The row's own keys come first, so those below replace them. Discounts are recoded: 2 becomes
  // 1, anything else 0.
  return {
    ...row,
    lb_vehicle_configuration: row.lb_vehicle_configuration ?? '',
    lb_vehicle_other_configuration: row.lb_vehicle_other_configuration ?? '',
    isProporttion: row.lb_if_discounts === 2 ? 1 : 0,
    lb_dao_qiang, lb_car_damage_insurance, lb_tertium_quid, lb_riding_accident,
  }
}

/** What may become the store's */
const offeredTo = (userId: string) => and(isOfferedTo(userId), isForRent)

answer(selectEmployeeByLeaseVehicle, ({ userId = '', pageNo, pageSize }, asker) => {
  const place = checkMaySeePerson(asker, userId)
  const me = asker.sender().id
  if (!place) return { vehicleCount: 0, vehicleList: { list: [], total: 0, pages: 0 } }
  // Both conditions are needed: the person's private vehicles fail the second, those of colleagues
  // the first.
  const theirs = and(eq(vehicles.lbUploadingUserId, userId), isMerchants(place.ownerId))
  // Offers are added only when people look at their own list. An owner or principal who opens
  // somebody else's doesn't see them.
  return garagePage(theirs, userId === me ? offeredTo(me) : undefined, paging(pageNo, pageSize), id => storeVehicle(id, me))
})

/** `userId` is the store's principal or who asks: neither says more than the session. */
answer(selectMerchantByLeaseVehicle, ({ merchantId, pageNo, pageSize }, asker) => {
  const store = checkMaySeeStore(asker, merchantId)
  const me = asker.sender().id
  // Compared by store, not by merchant: somebody from another store of the same merchant may get
  // the list, but without their offers.
  const worksThere = storeOf(me)?.storeId === store.storeId
  return garagePage(inStore(store), worksThere ? offeredTo(me) : undefined, paging(pageNo, pageSize), id => {
    const vehicle = storeVehicle(id, me)
    // These are the details of whoever published the vehicle, not of the asker, so they are looked
    // up for each row.
    const { lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbName } = byId(users, vehicle.lb_uploading_user_id)!
    return { ...vehicle, lbWechatUrl, lbAlipayUrl, lbHeadUrl, lbName }
  })
})
