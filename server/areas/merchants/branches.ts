/*
 * Lists a merchant's stores, opens branches and changes a branch's name and principal. Both
 * writing handlers settle every refusal they make themselves before the write: the right to the
 * store, then the name through `nameIn`, then that a principal is chosen. Only then do they write
 * the row and hand the store to `appoint`, both steps inside one `together`. Whichever store the
 * request names, names and listings are worked out from the head store.
 */
import { and, asc, eq, ne } from 'drizzle-orm'
import { addBranch, selectBranch, selectBranchNoPage, updateBranch } from '../../../src/api/merchant'
import { answer, type Sent } from '../../answer'
import { db, together } from '../../database'
import { isOf, storeBy, storeRow, type Store } from '../../merchants'
import { figuresOfStore } from '../../merchants/figures'
import { checkFound } from '../../merchants/found'
import { checkOwnsStore } from '../../merchants/rights'
import { appoint, checkName, nameOfStore } from '../../merchants/staff'
import { refuse } from '../../refusal'
import { byId, mapRows, page } from '../../rows'
import type { Asker } from '../../session'
import { merchants, users } from '../../tables'

/** The stores of a merchant, which its owner opens and puts somebody in charge of. */

answer(selectBranch, ({ merchantId, pageNo, pageSize }, asker) => {
  const { headId, ownerId } = checkOwnsStore(asker, merchantId)
  // A left join, so that a branch without a matching user still appears; its mobile then becomes
  // an empty text below.
  const branches = page(db.select({ ...storeRow, user_mobile: users.lbMobile }).from(merchants).leftJoin(users, eq(users.id, merchants.userId))
    .where(eq(merchants.merchantId, headId)).orderBy(asc(merchants.createTime), asc(merchants.id)), pageNo, pageSize)
  return {
    merchantName: nameOfStore(headId),
    merchantList: mapRows(branches, branch =>
      ({ ...branch, user_mobile: branch.user_mobile ?? '', ...figuresOfStore({ storeId: branch.id, ownerId }) })),
  }
})

/** Begins with the head store: people work there, too. */
answer(selectBranchNoPage, ({ merchantId }, asker) => {
  const { headId, ownerId } = storeBy(merchantId) ?? refuse('查无此商户')
  const user = asker.sender()
  // Whoever isn't the owner has to pass `checkFound`, which is asked about the head store even if
  // `merchantId` names a branch.
  if (ownerId !== user.id) checkFound(user.id, headId, '请先输入商户号查找商户')
  return db.select({ id: merchants.id, merchant_name: merchants.merchantName }).from(merchants)
    .where(isOf(headId)).orderBy(merchants.merchantId, merchants.createTime, merchants.id).all()
})

/**
 * A branch's name begins with the head store's, which alone says nothing. The same name again comes from a phone that didn't
 * get the first answer: no branch can be closed.
 */
function nameIn({ id = '', merchantName = '' }: Sent<typeof addBranch> & { id?: string }, { headId }: Store) {
  // With a head store called “北川机车俱乐部”, a sent “北川机车俱乐部- ” is trimmed to the bare prefix and
  // counts as no name at all.
  const own = merchantName.trim() === `${nameOfStore(headId)}-` ? '' : merchantName
  const name = checkName(own, '请输入分店名称')
  // Names are compared across the whole merchant, head store included. The row with the same `id`
  // is left out, so a branch can be saved again under its present name.
  const other = and(isOf(headId), eq(merchants.merchantName, name), ne(merchants.id, id))
  return db.select({ id: merchants.id }).from(merchants).where(other).get() ? refuse('已有同名店铺') : name
}

answer(addBranch, (sent, asker) => {
  const head = checkOwnsStore(asker, sent.merchantId)
  const { merchantType, merchantGrade, shopPhoto } = byId(merchants, head.headId)!
  // The branch takes over type, grade and shop photo from the head store's row, so that row has to
  // be of type 2 first.
  if (merchantType !== 2) refuse('请先转为多店管理')
  const merchantName = nameIn(sent, head)
  const principal = sent.userId || refuse('请选择负责人')
  together(() => {
    const { id } = db.insert(merchants).values({ merchantId: head.headId, userId: head.ownerId, merchantName, merchantType, merchantGrade, shopPhoto }).returning().get()
    // `storeBy` reads the row just inserted, which stands under the owner until `appoint` gets the
    // chosen principal. The insert therefore has to come first.
    appoint(storeBy(id)!, principal)
  })
})

answer(updateBranch, (sent, asker) => {
  const branch = checkBranch(sent.id, asker)
  const merchantName = nameIn(sent, branch)
  const principal = sent.userId || refuse('请选择负责人')
  together(() => {
    db.update(merchants).set({ merchantName }).where(eq(merchants.id, branch.storeId)).run()
    appoint(branch, principal, 428)
  })
})

/** The head store is always its owner's. */
function checkBranch(id: string | undefined, asker: Asker) {
  // The right to the store is checked before its kind. A head store is recognised by being its own
  // head.
  const branch = checkOwnsStore(asker, id)
  return branch.storeId === branch.headId ? refuse('总店的负责人不能更换') : branch
}
