import { inArray } from 'drizzle-orm'
import { db } from '../database'
import { settle } from '../ledger'
import { moneyOf, sharesOf } from '../orders/money'
import { channelOf } from '../provider'
import { stamp } from '../time'
import { evaluationClass, orders, ridingEquipment, vehicleEvaluations, vehicles, type AskedPeriod, type Vehicle } from '../tables'
import { evaluatedRides, rideId } from './opinions'
import { face, people, type Person } from './people'
import { day, insert, pictures } from './tools'

interface Rental {
  status: number
  tenant: Person
  vehicle: string
  /** First day, counted from today, and length; under seven days, so that no long-rent discount applies */
  from: number
  days: number
  /** Pieces of the vehicle's riding gear */
  gear?: number
  insured?: true
  /** Days that a relet adds, or that a changed period has in all */
  asked?: number
  said?: string
}

const rentals: Rental[] = [
  { status: 1, tenant: 'rider', vehicle: '2003', from: 2, days: 2 },
  { status: 2, tenant: 'rider', vehicle: '2009', from: 5, days: 3 },
  { status: 3, tenant: 'rider', vehicle: '2014', from: 6, days: 2 },
  { status: 4, tenant: 'courier', vehicle: '2010', from: 3, days: 1 },
  { status: 5, tenant: 'rider', vehicle: '2016', from: -3, days: 4, insured: true, asked: 2 },
  { status: 6, tenant: 'student', vehicle: '2401', from: -5, days: 6 },
  { status: 7, tenant: 'photographer', vehicle: '2302', from: -2, days: 3 },
  { status: 8, tenant: 'rider', vehicle: '2011', from: 1, days: 2, gear: 2, insured: true },
  { status: 9, tenant: 'rider', vehicle: '2022', from: -1, days: 3 },
  { status: 10, tenant: 'rider', vehicle: '2002', from: -4, days: 4, gear: 1 },
  { status: 11, tenant: 'rider', vehicle: '2003', from: -26, days: 3, said: '爬坡有劲，载着行李也稳。老陈人很实在。' },
  { status: 11, tenant: 'rider', vehicle: '2010', from: -48, days: 1 },
  { status: 11, tenant: 'rider', vehicle: '2301', from: -90, days: 6, insured: true, said: '骑完川西小环线，这台车陪我看了三次日出。' },
  { status: 11, tenant: 'courier', vehicle: '2009', from: -18, days: 2 },
  { status: 11, tenant: 'nurse', vehicle: '2203', from: -12, days: 2 },
  { status: 12, tenant: 'rider', vehicle: '2005', from: -9, days: 2 },
  { status: 13, tenant: 'unsigned', vehicle: '2009', from: -6, days: 1 },
  { status: 14, tenant: 'rider', vehicle: '2007', from: 4, days: 1 },
  { status: 14, tenant: 'nurse', vehicle: '2010', from: 8, days: 2 },
  { status: 15, tenant: 'rider', vehicle: '2018', from: -14, days: 1 },
  { status: 16, tenant: 'rider', vehicle: '2004', from: -8, days: 2 },
  { status: 17, tenant: 'rider', vehicle: '2014', from: -11, days: 3 },
  { status: 18, tenant: 'courier', vehicle: '2014', from: 1, days: 2 },
  { status: 19, tenant: 'student', vehicle: '2405', from: 0, days: 2 },
  { status: 20, tenant: 'rider', vehicle: '2006', from: -3, days: 2 },
  { status: 21, tenant: 'nurse', vehicle: '2102', from: -4, days: 2 },
  { status: 22, tenant: 'photographer', vehicle: '2303', from: -5, days: 3 },
  { status: 23, tenant: 'nurse', vehicle: '2003', from: 10, days: 3, asked: 2 },
  { status: 24, tenant: 'rider', vehicle: '2203', from: 12, days: 2 },
  { status: 25, tenant: 'rider', vehicle: '2017', from: 15, days: 2 },
]

/** Waits for a payment or an answer, and would time out if it were old. */
const urgent = [1, 2, 3, 4, 14]
const cancelled = [12, 13, 15]
const withTenant = [5, 6, 7, 9, 10]
const returned = [11, 16, 17, 20, 21, 22]

const violationDeposit = 1500

function order(rental: Rental, n: number, vehicle: Vehicle | undefined, offered: (typeof ridingEquipment.$inferSelect)[]) {
  const { status, tenant, from, days, insured, asked } = rental
  if (!vehicle?.lbVehicleDailyRent) throw new Error(`not for rent: ${rental.vehicle}`)
  const rent = vehicle.lbVehicleDailyRent
  const gear = offered.filter(item => item.lbVehicleId === vehicle.id).slice(0, rental.gear ?? 0)
  const equipments = gear.map(item => ({
    id: item.id, lb_riding_equipment_name: item.lbRidingEquipmentName, lb_riding_equipment_rent: item.lbRidingEquipmentRent,
    lb_equipment_money: item.lbRidingEquipmentRent * days,
  }))

  const sumRent = rent * days
  const deposit = vehicle.lbDeposit ?? 0
  // Every calendar date counts, the first and the last included.
  const premium = insured ? 10 * (days + 1) : 0
  const total = sumRent + equipments.reduce((sum, item) => sum + item.lb_equipment_money, 0) + deposit + violationDeposit + premium

  const start = day(from, '09:30')
  const end = day(from + days, '09:30')
  const relet = status === 5
  const more = asked ? rent * (relet ? asked : asked - days) : 0
  const askedPeriod: AskedPeriod | null = asked ? {
    no: String(n),
    bill: { rent: more, gear: equipments.map(() => 0), insurances: [0, 0, 0, 0], total: more },
    lbStartTime: relet ? end : start,
    lbEndTime: day(from + (relet ? days : 0) + asked, '09:30'),
    lbUpdateTime: `${asked}天`,
    lbType: relet || asked > days ? 2 : 1,
    lbMoney: Math.abs(more),
  } : null
  const pickedUp = withTenant.includes(status) || returned.includes(status)
  const mileage = 6200 + n * 431

  return {
    id: n === 8 ? '1523409871236546561' : String(3001 + n),
    createTime: urgent.includes(status)
      ? stamp(new Date(Date.now() - (n + 1) * 30_000))
      : day(Math.min(from, 0) - 1 - n % 3, '20:10'),
    lbOrderNo: `${start.slice(0, 10).replaceAll('-', '')}${String(800123 + n * 7919)}`,
    lbStatus: status,
    lbTenantId: people[tenant],
    lbOwnerId: vehicle.lbUploadingUserId,
    lbUploadPeopleId: vehicle.lbUploadingUserId,
    lbVehicleId: vehicle.id,
    lbVehicleName: vehicle.lbVehicleName,
    lbVehicleImg: vehicle.lbVehicleImg ?? '',
    lbVehiclePlate: vehicle.lbVehiclePlate ?? '',
    lbIfRentableVendibility: vehicle.lbIfRentableVendibility,
    lbCollectionTime: start,
    lbReturnTime: end,
    askedPeriod,

    lbPayType: n % 2 ? 3 : 2,
    lbVehicleRent: rent,
    lbVehicleSumRent: sumRent,
    lbVehicleServiceCharge: 0,
    lbVehicleCarDeposit: deposit,
    lbVehicleIllegalDeposit: violationDeposit,
    lbVehicleRealityPayDeposit: deposit + violationDeposit,
    lbPracticalMoney: total,
    ...status === 3 && { lbVehicleSumRent: sumRent * 0.8, lbPracticalMoney: total - sumRent * 0.2, lbChangePriceBefore: total },

    lbIllegalDepositIf: 2,
    lbIllegalDepositType: status === 11 || cancelled.includes(status) ? 2 : 1,
    lbIfDepositRefund: deposit ? 1 : 2,
    lbDeposit: deposit,
    lbIllegalDeposit: violationDeposit,
    ...(status === 12 || status === 15) && { lbTenantRefund: total },
    ...status === 18 && { penalty: rent * 0.5 },
    ...insured && {
      lbIfRidingInsurance: 2, lbIfRidingInsuranceNum: 1, lbIfRidingInsuranceUnitPrice: 10, lbIfRidingInsuranceMoney: premium,
    },
    ...gear.length && { lbIfRidingEquipment: 2, equipments },

    ...pickedUp && { lbRenterVehicleMileage: mileage, lbRenterMileageImg: pictures('scene-4') },
    ...returned.includes(status) && {
      lbOwnerRealityReturnTime: day(from + days, '09:50'),
      lbOwnerVehicleMileage: mileage + days * 140,
      lbOwnerMileageImg: pictures('scene-4', 'scene-6'),
      lbVehicleStatus: vehicle.lbIfRentableVendibility === 2 ? 2 + n % 2 : null,
      lbDiscount: vehicle.lbDiscountsId ? (Number(vehicle.lbDiscountsId) - 1) * 10 : null,
    },
    ...(status === 20 || status === 21) && {
      lbIfOvertimeOutrange: 2, lbIfOvertimeOutrangeMoney: rent / 2, lbIfOvertimeNum: '3小时', lbIfOvertimePrice: rent / 6,
      lbRepairType: 1, lbRepairPayMoney: status === 20 ? rent / 2 : 0, lbRepairOrderNo: `B${800123 + n * 7919}`,
    },
    lbIfComment: rental.said ? 2 : 1,
  } satisfies typeof orders.$inferInsert
}

export function seedOrders() {
  const fleet = db.select().from(vehicles).all()
  const gear = db.select().from(ridingEquipment).all()
  const placed = rentals.map((rental, n) => order(rental, n, fleet.find(({ id }) => id === rental.vehicle), gear))
  insert(orders, placed)
  // Their riders say what they think of them in `seedOpinions`.
  insert(orders, evaluatedRides.map(({ vehicle, who, daysAgo, opinion: [said] }, n) => ({
    ...order({ status: 11, tenant: who, vehicle, from: -daysAgo - 1, days: 1, said }, 100 + n, fleet.find(({ id }) => id === vehicle), gear),
    id: rideId(n),
  })))
  for (const order of db.select().from(orders).all()) {
    settle(moneyOf(order), { wallet: order.lbTenantId, channel: channelOf(order.lbPayType) }, sharesOf(order),
      sharesOf(order).reduce((sum, { amount }) => sum + amount, 0))
  }
  const out = placed.filter(({ lbStatus }) => withTenant.includes(lbStatus)).map(({ lbVehicleId }) => lbVehicleId)
  db.update(vehicles).set({ lbIfRent: 2 }).where(inArray(vehicles.id, out)).run()

  insert(vehicleEvaluations, rentals.flatMap(({ said, tenant, from, days }, n) => said ? [{
    lbVehicleId: placed[n]!.lbVehicleId, orderId: placed[n]!.id,
    lbUserId: people[tenant], lbUserName: face(tenant).name, lbUserHeadportrait: face(tenant).picture,
    lbCount: said, lbEvaluateUrl: pictures('scene-2', 'scene-8'), lbEvaluateTime: day(from + days, '21:15'),
    lbBasicsCarCondition: 5, lbDriveExperience: 5, lbOwnerAttitude: 5, type: evaluationClass(5, 5, 5),
  }] : []))
  return placed
}
