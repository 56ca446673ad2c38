import { and, asc, desc, eq, ne } from 'drizzle-orm'
import {
  addProductAdderss, deleteAdderssById, queryAdderssByUserId, queryDefaultAddressByUserId, selectGaoDeCityOrDistrict, selectProvinceAddress,
  updateAdderssById, updateAdderssDefaultById,
} from '../../../src/api/mall'
import { isMobile } from '../../../src/shared/people/accountRules'
import { provinces, type District } from '../../../src/shared/places/regionTree'
import { answer, type Sent } from '../../answer'
import { db, together } from '../../database'
import { dailyLimit } from '../../limit'
import { defaultAddressOf } from '../../mall/placing'
import { refuse } from '../../refusal'
import { byId, page } from '../../rows'
import type { Asker } from '../../session'
import { addresses } from '../../tables'

// --- regions ----------------------------------------------------------------------------------------

const regions = (list: District[]) => list.filter(({ value }) => value !== '0').map(({ label: name, value: id }) => ({ id, name }))
const below = new Map<string, District[]>([...provinces, ...provinces.flatMap(({ children }) => children)].map(({ value, children }) => [value, children]))

answer(selectProvinceAddress, () => regions(provinces))
answer(selectGaoDeCityOrDistrict, ({ id = '' }) => regions(below.get(id) ?? []))

// --- addresses --------------------------------------------------------------------------------------

/** What somebody has filled in, or why that won't do. */
function checked(form: Sent<typeof addProductAdderss>) {
  const { lbConsignee = '', lbMobile = '', lbProvince = '', lbCity = '', lbDistrict = '', lbMinuteAddress = '' } = form
  if (!lbConsignee.trim()) refuse('请填写收货人姓名')
  if (!isMobile(lbMobile)) refuse('请输入正确的手机号')
  if (!lbProvince || !lbMinuteAddress.trim()) refuse('请填写收货地址')
  const address = { lbConsignee, lbMobile, lbProvince, lbCity, lbDistrict, lbMinuteAddress }
  if (Object.values(address).some(text => text.length > 200)) refuse('收货信息不能超过200字')
  return address
}

function ownAddress(id = '', asker: Asker) {
  const address = byId(addresses, id) ?? refuse('该地址不存在')
  asker.party(address.lbUserId)
  return address
}

answer(queryAdderssByUserId, ({ lbUserId, pageNum, pageSize }, asker) => page(
  db.select().from(addresses).where(eq(addresses.lbUserId, asker.sender(lbUserId).id)).orderBy(desc(addresses.lbIfDefault), asc(addresses.id)),
  pageNum, pageSize))
answer(queryDefaultAddressByUserId, ({ userId }, asker) => defaultAddressOf(asker.sender(userId).id) ?? null)

const countAddress = dailyLimit(100, '新增的地址')

answer(addProductAdderss, ({ lbUserId, ...form }, asker) => {
  const { id } = asker.sender(lbUserId)
  countAddress(id)
  db.insert(addresses).values({ ...checked(form), lbUserId: id, lbIfDefault: defaultAddressOf(id) ? 1 : 2 }).run()
})
answer(updateAdderssById, ({ addressId, ...form }, asker) => {
  db.update(addresses).set(checked(form)).where(eq(addresses.id, ownAddress(addressId, asker).id)).run()
})
answer(updateAdderssDefaultById, ({ addressId }, asker) => together(() => {
  const { id, lbUserId } = ownAddress(addressId, asker)
  db.update(addresses).set({ lbIfDefault: 1 }).where(and(eq(addresses.lbUserId, lbUserId), ne(addresses.id, id))).run()
  db.update(addresses).set({ lbIfDefault: 2 }).where(eq(addresses.id, id)).run()
}))
answer(deleteAdderssById, ({ addressId }, asker) => {
  db.delete(addresses).where(eq(addresses.id, ownAddress(addressId, asker).id)).run()
})
