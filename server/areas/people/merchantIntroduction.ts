import { and, eq, inArray } from 'drizzle-orm'
import { merchantIntroduce } from '../../../src/api/vehicle'
import { finished } from '../../orders/statuses'
import { answer } from '../../answer'
import { db } from '../../database'
import { introductionOf, offeredCount } from '../../merchants/promotion'
import { refuse } from '../../refusal'
import { merchants, orders, users, vehicleEvaluations, vehicles } from '../../tables'
import { scores } from '../../vehicles/scores'
import { shown } from '../../vehicles/vehicleSearch'

answer(merchantIntroduce, ({ merchantId = '' }) => {
  const ofOwner = eq(vehicles.lbUploadingUserId, merchants.userId)
  const { owner, grade, ...counts } = db.select({
    owner: users,
    merchant_name: merchants.merchantName,
    grade: merchants.merchantGrade,
    vehicleNum: db.$count(vehicles, and(ofOwner, shown)),
    rentCount: db.$count(orders, and(eq(orders.lbOwnerId, merchants.userId), inArray(orders.lbStatus, finished))),
    serviceNum: offeredCount(merchants.id),
  }).from(merchants).innerJoin(users, eq(users.id, merchants.userId)).where(eq(merchants.id, merchantId)).get() ?? refuse('该商家不存在')
  return {
    ...counts,
    ...db.select({ totalEvaluate: scores.totalEvaluate }).from(vehicleEvaluations).innerJoin(vehicles, eq(vehicles.id, vehicleEvaluations.lbVehicleId))
      .where(eq(vehicles.lbUploadingUserId, owner.id)).get()!,
    lb_wechat_url: owner.lbWechatUrl || owner.lbAlipayUrl || owner.lbHeadUrl,
    lb_merchant_grade: owner.lbMerchantGrade ?? grade,
    section: introductionOf(merchantId),
  }
})
