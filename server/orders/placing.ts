import type { generateOrder } from '../../src/api/order'
import { wholeFen } from '../../src/shared/money'
import { newDate } from '../../src/shared/newDate'
import { beginsToday, bookingBill, type Insurance } from '../../src/shared/orders/rentalPrice'
import type { Sent } from '../answer'
import { dailyLimit } from '../limit'
import { refuse } from '../refusal'
import { earnedBy } from '../merchants'
import type { User } from '../tables'
import { now, stamp } from '../time'
import { checkCovered, insuranceColumns, insuranceNames } from './insurances'
import { bookingData, rentableBy } from './offer'
import { checkFree, longRentOf, timeIn } from './periods'

/** Of rentals, purchases and the mall together. */
export const countOrder = dailyLimit(200, '提交的订单')

export const wayOf = (type?: string) => type === '2' ? 2 : type === '3' ? 3 : refuse('请选择支付方式')

type Ordered = Sent<typeof generateOrder>

/** What somebody orders, and what it costs. */
export function contentsOf(tenant: User, ordered: Ordered) {
  const vehicle = rentableBy(tenant.id, ordered.vehicleId)
  const [lbCollectionTime, lbReturnTime] = [timeIn(ordered.collectionTime), timeIn(ordered.returnTime)]
  if (lbCollectionTime < stamp()) refuse('取车时间不能早于当前时间')
  if (lbReturnTime < lbCollectionTime) refuse('结束时间应大于开始时间')
  const [begin, end] = [newDate(lbCollectionTime), newDate(lbReturnTime)]

  const offer = bookingData(vehicle, tenant.id)
  const copies = Object.fromEntries(insuranceNames.filter(name => ordered[name] === '2').map(name => {
    const number = Number(ordered[`${name}Num`])
    if (number !== 1 && number !== 2) refuse('每种保险只能购买1份或2份')
    return [name, number]
  })) as Partial<Record<Insurance, number>>
  if (beginsToday(begin, now()) && (copies.ifRidingInsurance || copies.ifCarDamageInsurance)) refuse('当天起租，不允许选择任何保险')
  checkCovered(vehicle.id, name => name in copies, lbReturnTime)
  const gear = [...new Set(ordered.ridingEquipmentids?.split(','))].filter(Boolean)
    .map(id => offer.equipmentList.find(item => item.id === id) ?? refuse('所选骑行装备不属于该车辆'))

  const bill = bookingBill(offer, { begin, end, gear, copies })
  if (bill.duration.days < (vehicle.lbRentDay ?? 1)) refuse('您选择的租期低于车主设置的起租天数', 1234)
  checkFree(vehicle.id, { begin: lbCollectionTime, end: lbReturnTime })

  return {
    lbTenantId: tenant.id,
    lbOwnerId: vehicle.lbUploadingUserId,
    lbUploadPeopleId: vehicle.lbUploadingUserId,
    ...earnedBy(vehicle),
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
    longRent: longRentOf(vehicle.id, { begin: lbCollectionTime, end: lbReturnTime }),
    lbVehicleServiceCharge: offer.vehicleServiceCharge,
    lbPracticalMoney: bill.toPay,
    lbVehicleCarDeposit: offer.vehicleDeposit,
    lbVehicleIllegalDeposit: offer.vehicleIllegalDeposit,
    lbVehicleRealityPayDeposit: wholeFen(offer.vehicleDeposit + offer.vehicleIllegalDeposit - offer.userDeposit),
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
