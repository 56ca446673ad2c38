import { and, eq } from 'drizzle-orm'
import { againPay, generateOrder, makeUpMoney, selectAffirmOrder } from '../../src/api/order'
import { queryOneByVehicleId } from '../../src/api/user'
import { newDate } from '../../src/shared/newDate'
import { orderStatus as at } from '../../src/shared/orderStatus'
import { beginsToday, bookingBill, type Insurance } from '../../src/shared/rentalPrice'
import { answer, type Received } from '../answer'
import { db } from '../database'
import { insuranceColumns, insuranceNames } from '../orders/insurances'
import { toFen } from '../orders/money'
import { bookingData, policiesOf, rentableBy } from '../orders/offer'
import { checkFree, timeIn } from '../orders/periods'
import { orderBy, pay } from '../orders/step'
import { refuse } from '../refusal'
import { orders, type User } from '../tables'
import { newId } from '../tables/columns'
import { stamp } from '../time'
import { vehicleBy } from '../vehicles'

answer(queryOneByVehicleId, ({ vehicleId }) => policiesOf(vehicleBy(vehicleId).id) ?? {})
answer(selectAffirmOrder, ({ id }, asker) => bookingData(id, asker.user?.id))

/** What the app asks for before it opens the confirmation page. */
function checkRider({ lbAuthStatus, lbMobile, lbIdCardUrl, lbDrivingLicenceImg, lbSignaTure }: User) {
  if (lbAuthStatus !== 2) refuse('请先完成实名认证')
  if (!lbMobile) refuse('请先绑定手机号')
  if (!lbIdCardUrl || !lbDrivingLicenceImg) refuse('请先上传身份证和驾驶证')
  if (!lbSignaTure) refuse('请先完成电子签名')
}

const wayOf = (type?: string) => type === '2' ? 2 : type === '3' ? 3 : refuse('请选择支付方式')

type Ordered = Received<Parameters<typeof generateOrder>[0]>

/** What somebody orders, worked out anew: the phone's amount must be the same. */
function contentsOf(tenant: User, ordered: Ordered) {
  const vehicle = rentableBy(tenant.id, ordered.vehicleId)
  const [lbCollectionTime, lbReturnTime] = [timeIn(ordered.collectionTime), timeIn(ordered.returnTime)]
  if (lbCollectionTime < stamp()) refuse('取车时间不能早于当前时间')
  if (lbReturnTime < lbCollectionTime) refuse('结束时间应大于开始时间')
  const [begin, end] = [newDate(lbCollectionTime), newDate(lbReturnTime)]

  const offer = bookingData(vehicle.id, tenant.id)
  const copies = Object.fromEntries(insuranceNames.filter(name => ordered[name] === '2').map(name => {
    const number = Number(ordered[`${name}Num`])
    if (number !== 1 && number !== 2) refuse('每种保险只能购买1份或2份')
    return [name, number]
  })) as Partial<Record<Insurance, number>>
  if (beginsToday(begin) && (copies.ifRidingInsurance || copies.ifCarDamageInsurance)) refuse('当天起租，不允许选择任何保险')
  const gear = (ordered.ridingEquipmentids ?? '').split(',').filter(Boolean)
    .map(id => offer.equipmentList.find(item => item.id === id) ?? refuse('所选骑行装备不属于该车辆'))

  const bill = bookingBill(offer, { begin, end, gear, copies })
  if (bill.duration.days < (vehicle.lbRentDay ?? 1)) refuse('您选择的租期低于车主设置的起租天数', 1234)
  checkFree(vehicle.id, { begin: lbCollectionTime, end: lbReturnTime })
  if (Number(ordered.practicalMoney || NaN) !== bill.toPay) refuse('订单金额已变更，请返回重新确认')

  return {
    lbTenantId: tenant.id,
    lbOwnerId: vehicle.lbUploadingUserId,
    lbUploadPeopleId: vehicle.lbUploadingUserId,
    lbVehicleId: vehicle.id,
    lbVehicleName: vehicle.lbVehicleName,
    lbVehicleImg: vehicle.lbVehicleImg ?? '',
    lbVehiclePlate: vehicle.lbVehiclePlate ?? '',
    lbIfRentableVendibility: vehicle.lbIfRentableVendibility,
    lbDiscount: vehicle.lbDiscountsId ? (Number(vehicle.lbDiscountsId) - 1) * 10 : null,
    lbUploadingEntrance: vehicle.lbUploadingEntrance,
    lbDailyLimitDistance: vehicle.lbDailyLimitDistance,
    lbCollectionTime,
    lbReturnTime,
    lbPayType: wayOf(ordered.type),

    lbVehicleRent: offer.vehicleDailyRent,
    lbVehicleSumRent: bill.rent,
    lbVehicleServiceCharge: offer.vehicleServiceCharge,
    lbPracticalMoney: bill.toPay,
    lbVehicleCarDeposit: offer.vehicleDeposit,
    lbVehicleIllegalDeposit: offer.vehicleIllegalDeposit,
    lbVehicleRealityPayDeposit: toFen(offer.vehicleDeposit + offer.vehicleIllegalDeposit - offer.userDeposit),
    lbIllegalDepositIf: offer.userDeposit ? 1 : 2,
    lbIllegalDepositType: 1,
    lbIfDepositRefund: offer.vehicleDeposit ? 1 : 2,
    lbDeposit: offer.vehicleDeposit,
    lbIllegalDeposit: offer.vehicleIllegalDeposit,
    ...insuranceColumns(offer, copies, bill.premiums),
    lbIfRidingEquipment: gear.length ? 2 : 1,
    equipments: gear.map(({ id, lb_riding_equipment_name, lb_riding_equipment_rent }, n) =>
      ({ id, lb_riding_equipment_name, lb_riding_equipment_rent, lb_equipment_money: bill.gear[n]! })),
  }
}

/** The same confirmation page orders once; until that is paid, its last request counts. */
answer(generateOrder, (ordered, asker) => {
  const tenant = asker.sender(ordered.userId)
  checkRider(tenant)
  const orderKey = ordered.orderKey ? `${tenant.id}:${ordered.orderKey}` : null
  const earlier = orderKey ? db.select().from(orders).where(eq(orders.orderKey, orderKey)).get() : undefined
  if (earlier && earlier.lbStatus !== at.unpaid) refuse('订单已提交，请在订单中查看')
  const contents = contentsOf(tenant, ordered)
  const order = earlier
    ? db.update(orders).set(contents).where(eq(orders.id, earlier.id)).returning().get()
    : db.insert(orders).values({ ...contents, orderKey, lbOrderNo: newId() }).returning().get()
  return { orderId: order.id, ...pay(order, againPay, wayOf(ordered.type)) }
})

answer(againPay, ({ orderId, userId, type }, asker) => {
  const order = orderBy(orderId)
  asker.sender(userId)
  asker.party(order.lbTenantId)
  return pay(order, againPay, wayOf(type))
})

answer(makeUpMoney, ({ userId, repairOrderNo = '' }, asker) => {
  const order = db.select().from(orders)
    .where(and(eq(orders.lbRepairOrderNo, repairOrderNo), eq(orders.lbTenantId, asker.sender(userId).id))).get() ?? refuse('该订单不存在')
  const payment = pay(order, makeUpMoney, order.lbPayType)
  return payment.orderInfo ?? payment
})
