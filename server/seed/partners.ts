import { inArray } from 'drizzle-orm'
import { db } from '../database'
import { partners, users } from '../tables'
import { passwordHash, people } from './people'
import { day, insert } from './tools'

/** The record of the partner of 杭州, who signs in to the partner account with 13900000006 and everybody's password; that of 成都 does with 13900000005. */
export const partnerId = '1501'

/** Whom the partner has brought: owners and tenants in three cities, one of them without a verified name. */
const invited = [people.teacher, people.collector, people.courier, people.student, people.paperless, people.unverified]

export function seedPartners() {
  insert(partners, [{
    id: partnerId, lbUserId: people.partner, lbAccountNumber: '13900000006', passwordHash,
    lbProvince: '浙江省', lbCity: '杭州市', lbBusiness: '1,6', lbOther: '西湖边有一间店，可以做取还车点。', audit: 2, createTime: day(-500),
  }, {
    id: '1502', lbUserId: people.merchantC, lbAccountNumber: '13900000005', passwordHash,
    lbProvince: '四川省', lbCity: '成都市', lbBusiness: '1', audit: 2, createTime: day(-200),
  }])
  db.update(users).set({ lbSuperiorId: people.partner }).where(inArray(users.id, invited)).run()
}
