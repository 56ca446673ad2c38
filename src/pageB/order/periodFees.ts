import type { PeriodTerms, ReletTerms } from '../../api/order'
import { newDate } from '../../shared/newDate'
import { changeBill, reletBill } from '../../shared/orders/rentalPrice'

/** What tenants see of the price of a relet or of another period. */

export type Fee = [label: string, yuan: number]

export function reletFees({ insurances: bought, ...terms }: ReletTerms, end: Date) {
  const of = bought ?? {} as NonNullable<typeof bought>
  const gear = terms.lbRidingEquipment
  const insurances = ([
    ['骑行意外险:', of.lb_if_riding_insurance, of.lb_if_riding_insurance_num * of.lb_if_riding_insurance_unit_price],
    ['第三者险:', of.lb_if_three_insurance, of.lb_if_three_insurance_num * of.lb_if_three_unit_price],
    ['车损险:', of.lb_if_car_damage_insurance, of.lb_if_car_damage_insurance_num * of.lb_if_car_damage_unit_price],
    ['盗抢险:', of.lb_if_daoqiang_insurance, of.lb_if_daoqiang_insurance_num * of.lb_if_daoqiang_unit_price],
  ] as const).filter(([, flag]) => flag === 2)
  const perDay = {
    rent: terms.lbVehicleRent,
    gear: gear.map(item => item.lb_riding_equipment_rent),
    insurances: insurances.map(([, , price]) => price),
  }
  const tiers = terms.vehicleProportions.map(({ lb_proportion }) => lb_proportion)
  const bill = reletBill(perDay, { begin: newDate(terms.endTime), end }, tiers, terms)
  const fees: Fee[] = [
    ['车辆租金:', bill.rent],
    ...bill.moreInsuredDays ? insurances.map(([label], n): Fee => [label, bill.insurances[n]!]) : [],
    ...gear.map((item, n): Fee => [item.lb_riding_equipment_name, bill.gear[n]!]),
  ]
  return { ...bill, fees }
}

/** Each amount is the difference to what was paid. */
export function changeFees({ lbOrder: order, ...terms }: PeriodTerms, begin: Date, end: Date) {
  const gear = terms.lbOrderRidingEquipments
  const insurances = ([
    ['车损保障:', order.lbIfCarDamageInsurance, order.lbIfCarDamageInsuranceNum * order.lbIfCarDamageUnitPrice, order.lbIfCarDamageInsuranceMoney],
    ['骑行意外险:', order.lbIfRidingInsurance, order.lbIfRidingInsuranceNum * order.lbIfRidingInsuranceUnitPrice, order.lbIfRidingInsuranceMoney],
    ['第三者险:', order.lbIfThreeInsurance, order.lbIfThreeInsuranceNum * order.lbIfThreeUnitPrice, order.lbIfThreeInsuranceMoney],
    ['盗抢险:', order.lbIfDaoqiangInsurance, order.lbIfDaoqiangInsuranceNum * order.lbIfDaoqiangUnitPrice, order.lbIfDaoqiangInsuranceMoney],
  ] as const).filter(([, flag]) => flag !== 1)
  const perDay = {
    rent: order.lbVehicleRent,
    gear: gear.map(item => item.lb_riding_equipment_rent),
    insurances: insurances.map(([, , price]) => price),
  }
  const paid = {
    rent: order.lbVehicleSumRent,
    gear: gear.map(item => item.lb_equipment_money),
    insurances: insurances.map(([, , , premium]) => premium),
    begin: newDate(order.lbCollectionTime),
    end: newDate(order.lbReturnTime),
  }
  const tiers = terms.lbIfDiscounts === 2 ? terms.lbVehicleProportions.map(({ lbProportion }) => lbProportion) : []
  const bill = changeBill(perDay, { begin, end }, tiers, paid)
  const fees: Fee[] = [
    ['车辆租金:', bill.rent],
    ...insurances.map(([label], n): Fee => [label, bill.insurances[n]!]),
    ...gear.map((item, n): Fee => [`${item.lb_riding_equipment_name}:`, bill.gear[n]!]),
  ]
  return { total: bill.total, fees, isInsured: insurances.length > 0 }
}
