/*
 * Lists the people of a store or of a whole merchant, finds a person by their details, and adds or
 * removes staff. The lists share `staffIn`, and the caller decides by its own check whether ID
 * numbers may be in them. To add somebody, an owner first looks the person up, which yields an id,
 * and then sends that id with the store. Entering or leaving and the message about it are done
 * inside one `together`.
 */
import { asc, eq, type SQL } from 'drizzle-orm'
import {
  addEmployee, deleteEmployee, selectByAllMerchantId, selectByMerchantId, selectUserNameAndMobile, selectUserNameAndMobileAndCard,
} from '../../../src/api/merchant'
import { answer, type Sent } from '../../answer'
import { db, together } from '../../database'
import { tell } from '../../events'
import { isOf, storeBy, storeOf, type Store } from '../../merchants'
import { figuresOfPerson } from '../../merchants/figures'
import { find } from '../../merchants/found'
import { checkMaySeeStore, checkOwnsStore } from '../../merchants/rights'
import { checkMayBring, enter, join, leave, nameOfStore } from '../../merchants/staff'
import { personWith } from '../../people/accounts'
import { refuse } from '../../refusal'
import { byId, mapRows, page } from '../../rows'
import type { Asker } from '../../session'
import { merchantEmployees, merchants, users } from '../../tables'

/** The people of a merchant. */

/** Only the owner reads ID numbers. */
function staffIn(which: SQL | undefined, store: Store, { pageNo, pageSize }: { pageNo?: string; pageSize?: string }, withCards = false) {
  const found = page(db.select({
    id: merchantEmployees.id,
    user_id: users.id,
    user_name: users.lbName,
    user_mobile: users.lbMobile,
    user_card: users.lbIdCard,
    wechat_url: users.lbWechatUrl,
    alipay_url: users.lbAlipayUrl,
    head_url: users.lbHeadUrl,
    merchant_name: merchants.merchantName,
    employee_type: merchantEmployees.employeeType,
  }).from(merchantEmployees).innerJoin(users, eq(users.id, merchantEmployees.userId)).innerJoin(merchants, eq(merchants.id, merchantEmployees.merchantId))
    .where(which).orderBy(asc(merchantEmployees.createTime), asc(merchantEmployees.id)), pageNo, pageSize)
  // The number is read in either case and blanked here, so a new caller of `staffIn` gets it only
  // by asking for it. The figures are worked out person by person, for the rows of this page only.
  return mapRows(found, person => ({
    ...person,
    user_name: person.user_name ?? '',
    user_mobile: person.user_mobile ?? '',
    user_card: withCards ? person.user_card ?? '' : '',
    ...figuresOfPerson(person.user_id, store),
  }))
}

answer(selectByMerchantId, ({ merchantId, ...asked }, asker) => {
  const store = checkMaySeeStore(asker, merchantId)
  // Only those placed in this very store, unlike the list below, which takes in all stores of the
  // merchant.
  const employeeList = staffIn(eq(merchantEmployees.merchantId, store.storeId), store, asked)
  return { employeeCount: employeeList.total, employeeList }
})

answer(selectByAllMerchantId, ({ merchantId, ...asked }, asker) => {
  const store = checkOwnsStore(asker, merchantId)
  // ID numbers are switched on here because `checkOwnsStore` has let the asker through;
  // `checkMaySeeStore` above isn't enough for that.
  return staffIn(isOf(store.headId), store, asked, true)
})

// --- finding, adding, removing -------------------------------------------------------------------

type Known = Sent<typeof selectUserNameAndMobileAndCard>

/** Only for merchants' owners, and only for whoever knows all of it. */
function findPerson({ name, mobile, card }: Known, asker: Asker) {
  const { id } = asker.sender()
  // Somebody who works nowhere has no store, so the comparison fails for them as it does for staff
  // who aren't the owner.
  if (storeOf(id)?.ownerId !== id) refuse('无权查看或操作')
  // Only the id goes back. No match gives one general refusal, which doesn't say which detail was
  // wrong.
  return { id: (find(id, () => personWith(name, mobile, card)) ?? refuse('未找到该用户，请核对信息')).id }
}
answer(selectUserNameAndMobile, (known, asker) => findPerson(known, asker))
// A number left out is passed on as an empty text, so this request isn't mistaken for the one
// above, which asks without a number.
answer(selectUserNameAndMobileAndCard, ({ card = '', ...known }, asker) => findPerson({ ...known, card }, asker))

/** For whoever joins, and for the owner, who adds others. `userId` is no sender. */
answer(addEmployee, ({ userId = '', merchantId }, asker) => {
  const user = asker.sender()
  const store = storeBy(merchantId) ?? refuse('请选择店铺')
  // People who add themselves go through `join` and need no right to the store; from here on the
  // asker has to own it.
  if (userId === user.id) return join(user, store)
  const { storeId } = checkOwnsStore(asker, merchantId)
  // `checkMayBring` gives the place the person already has, if any. The same store is refused,
  // while a place in another store doesn't stop the move.
  if (checkMayBring(userId, store)?.storeId === storeId) refuse('该用户已是该店员工')
  together(() => {
    enter(userId, store)
    tell(userId, { type: 16, title: '加入商家', text: `您已成为“${nameOfStore(storeId)}”的员工。` })
  })
})

answer(deleteEmployee, ({ id = '' }, asker) => {
  // `id` is that of the staff entry, not of the person. Once the entry is gone, a second tap ends
  // here.
  const { userId, merchantId } = byId(merchantEmployees, id) ?? refuse('该员工已离开')
  // The store comes from the entry itself, not from the request, so an owner can remove only
  // people of their own stores.
  const { ownerId, headId } = checkOwnsStore(asker, merchantId)
  if (userId === ownerId) refuse('不能移除商家的拥有人')
  together(() => {
    leave(userId)
    // Names the head store, not the branch: the person leaves the merchant as a whole.
    tell(userId, { type: 16, title: '离开商家', text: `您已不再是“${nameOfStore(headId)}”的员工，您为该商家上传的车辆已归商家所有。` })
  })
})
