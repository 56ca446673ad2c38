import { config } from '../config'
import { post, talk, type AnyParams, type Id, type Page } from './endpoint'
import type { Account, PersonInRow, UserProfile } from './user'

/** What the payment call needs: a set for WeChat, one for WeChat's mini-program, or the one text for Alipay. */
export interface Payment {
  appid?: string
  noncestr?: string
  package?: string
  partnerid?: string
  prepayid?: string
  timestamp?: string
  sign?: string
  mchId?: string
  timeStamp?: string
  nonceStr?: string
  signType?: string
  paySign?: string
  orderInfo?: string
}

/** A piece of riding gear that the owner rents out with a vehicle. */
export interface RidingGear {
  id: Id
  /** Joined by ",". */
  lb_riding_equipment_img: string
  lb_riding_equipment_name: string
  lb_riding_equipment_brand: string
  lb_riding_equipment_size: string
  /** Per day. */
  lb_riding_equipment_rent: number
}

/** What a rider must know to book a vehicle. Money in yuan, shares as fractions. */
export interface BookingData {
  /** Why the user who asks can't rent it. */
  refusal?: string | null
  vehicleImg: string
  vehicleName: string
  vehiclePlate: string
  vehicleDailyRent: number
  vehicleDeposit: number
  vehicleIllegalDeposit: number
  vehicleServiceCharge: number
  /** 2 = the long-rent tiers apply. */
  lbIfDiscounts: number
  lbVehicleProportions: { lbProportion: number }[]
  /** Not 0 = the user's violation deposit from an earlier order is still held. */
  userDeposit: number
  /** 1 = riding gear is offered. */
  equipmentState: number
  equipmentList: RidingGear[]
  /** Insurances: accident, damage, third party, theft. Per copy and day, 0 = not offered. */
  vehicleAccident: number
  vehicleInsurance: number
  vehicleQuid: number
  vehicleQiang: number
  /** Whose policy: 2 the owner's, otherwise the platform's. */
  ifRidingAccident: number
  ifCarDamageInsurance: number
  ifTertiumQuid: number
  ifDaoQiang: number
  /** In units of 10,000 yuan. */
  lbRidingAccidentCoverage: number
  /** Deductible in yuan, unlike its namesake for theft. */
  lbRidingAccidentProportion: number
  lbCarDamageInsuranceCover: number
  lbCarDamageInsurancePropor: number
  lbCarDamageInsuranceDeduc: number
  /** The operator's back end tells neither. */
  lbTertiumQuidCoverage?: number
  lbTertiumQuidRatio?: number
  lbDaoQiangCoverage: number
  lbDaoQiangProportion: number
}

/** A rental order as a row of the lists. */
export interface RentalOrder extends PersonInRow {
  id: Id
  lb_order_no: string
  /** 1 to 25. */
  lb_status: number
  /** 1 WeChat mini-program, 2 Alipay, 3 WeChat. */
  lb_pay_type: number
  lb_vehicle_id: Id
  lb_vehicle_name: string
  lb_vehicle_img: string
  lb_vehicle_plate: string
  lb_tenant_id: Id
  /** Who published the vehicle. */
  lb_upload_people_id: Id
  lb_owner_id: Id
  lb_collection_time: string
  lb_return_time: string
  /** Per day. */
  lb_vehicle_rent: number
  /** For the whole period. */
  lb_vehicle_sum_rent: number
  lb_vehicle_reality_pay_deposit: number
  /** Paid or to be paid. */
  lb_practical_money: number
  /** The same before the owner changed the price. */
  lb_change_price_before: number | null
  /** Vehicle deposit refunded. */
  lb_deposit: number | null
  /** Went back when the order came to nothing; none = it had never been paid. */
  lb_tenant_refund: number | null
  /** Violation deposit: 1 taken over from an earlier order, 2 paid with this one. */
  lb_illegal_deposit_if: number | null
  /** 2 = refunded. */
  lb_illegal_deposit_type: number | null
  /** The later order that it serves for now. */
  deposit_to?: Id | null
  /** 1 = holds a vehicle deposit that is refunded through the order. */
  lb_if_deposit_refund: number
  /** 2 = riding gear was rented. */
  lb_if_riding_equipment: number
  /** 1 = the tenant may act on the unpaid order. */
  lb_renter_type: number
  /** 1 not evaluated yet, 2 evaluated. */
  lb_if_comment: number
  /** 2 = the vehicle is for sale too. */
  lb_if_rentable_vendibility: number
  /** 0 = not sold to this tenant. */
  lb_vehicle_sale: number
  /** 2 the tenant may buy the vehicle, 3 the owner has offered it. */
  lb_vehicle_status: number | null
  /** Per cent of the rent that a tenant who buys still pays. */
  lb_discount: number | null
  /** Why more is owed after the return: 1 overtime, 2 over-mileage. */
  lb_repair_type: number | null
  lb_if_overtime_outrange_money: number | null
  lb_repair_pay_money: number | null
  lb_repair_order_no: string | null
  /** A relet that was asked for: its period and amount. */
  lb_relet_time: string | null
  lb_sum_money: number | null
  /** A change of period that was asked for; `lbType` 1 = `lbMoney` goes back to the tenant. */
  updateTimeOrder: {
    lbStartTime: string
    lbEndTime: string
    lbUpdateTime: string
    lbType: number
    lbMoney: number
  } | null
}

/** Riding gear as an order has rented it. */
interface OrderedGear {
  id: Id
  lb_riding_equipment_name: string
  /** Per day. */
  lb_riding_equipment_rent: number
  /** Paid for the whole period. */
  lb_equipment_money: number
}

/** A rental order by itself. Times go to the minute; pictures are joined by ",". */
export interface OrderEntity {
  lbStatus: number
  lbOrderNo: string
  lbVehiclePlate: string
  createTime: string
  lbPayType: number
  lbCollectionTime: string
  lbReturnTime: string
  lbVehicleRent: number
  lbVehicleSumRent: number
  lbVehicleCarDeposit: number
  lbVehicleIllegalDeposit: number
  lbIllegalDepositIf: number | null
  /** 1 = not refunded yet. */
  lbIllegalDepositType: number | null
  depositTo?: Id | null
  lbIfDepositRefund: number
  /** The deposits to be refunded. */
  lbDeposit: number | null
  lbIllegalDeposit: number | null
  /** Refunded at the cancellation. */
  lbTenantRefund: number | null
  /** Insurances: 2 = bought; then copies, price per copy and day, premium. */
  lbIfRidingInsurance: number
  lbIfRidingInsuranceNum: number
  lbIfRidingInsuranceUnitPrice: number
  lbIfRidingInsuranceMoney: number
  lbIfCarDamageInsurance: number
  lbIfCarDamageInsuranceNum: number
  lbIfCarDamageUnitPrice: number
  lbIfCarDamageInsuranceMoney: number
  lbIfThreeInsurance: number
  lbIfThreeInsuranceNum: number
  lbIfThreeUnitPrice: number
  lbIfThreeInsuranceMoney: number
  lbIfDaoqiangInsurance: number
  lbIfDaoqiangInsuranceNum: number
  lbIfDaoqiangUnitPrice: number
  lbIfDaoqiangInsuranceMoney: number
  /** Charged at the return: 2 overtime, 3 over-mileage; then amount, excess and unit price. */
  lbIfOvertimeOutrange: number | null
  lbIfOvertimeOutrangeMoney: number | null
  lbIfOvertimeNum: string | null
  lbIfOvertimePrice: number | null
  /** At the pick-up. */
  lbRenterVehicleMileage: number | null
  lbRenterMileageImg: string | null
  lbRenterCarDamageImg: string | null
  lbRenterEquipmentImg: string | null
  /** At the return. */
  lbOwnerVehicleMileage: number | null
  lbOwnerMileageImg: string | null
  lbOwnerCarDamageImg: string | null
  lbOwnerEquipmentImg: string | null
}

export interface OrderDetail {
  order: OrderEntity
  /** `lbVehicleSale` 1 = sold to this tenant. */
  vehicle: { id: Id; lbVehicleServiceCharge: number; lbIfRentableVendibility: number; lbVehicleSale: number }
  /** The tenant. */
  user: Account
  equipments: OrderedGear[]
  lbCollectionTime: string
  lbReturnTime: string
  lbOwnerRealityReturnTime: string | null
}

/** What a relet is computed from. It begins at `endTime`. */
export interface ReletTerms {
  endTime: string
  lbVehicleRent: number
  /** Length of the order until now. */
  day: number
  hour: number
  /** Four tiers, or none where the vehicle gives no long-rent discount. */
  vehicleProportions: { lb_proportion: number }[]
  lbRidingEquipment: OrderedGear[]
  /** Flags: 2 = bought; then copies, price per copy and day. */
  insurances: null | {
    lb_if_riding_insurance: number
    lb_if_riding_insurance_num: number
    lb_if_riding_insurance_unit_price: number
    lb_if_three_insurance: number
    lb_if_three_insurance_num: number
    lb_if_three_unit_price: number
    lb_if_car_damage_insurance: number
    lb_if_car_damage_insurance_num: number
    lb_if_car_damage_unit_price: number
    lb_if_daoqiang_insurance: number
    lb_if_daoqiang_insurance_num: number
    lb_if_daoqiang_unit_price: number
  }
  /** 1 and 3 WeChat, 2 Alipay. */
  payType: number
}

/** What a change of period is computed from. */
export interface PeriodTerms {
  lbOrder: OrderEntity
  /** 2 = the long-rent tiers apply. */
  lbIfDiscounts: number
  lbVehicleProportions: { lbProportion: number }[]
  lbOrderRidingEquipments: OrderedGear[]
}

interface OrderId {
  orderId: Id
}
interface OrderAndUser extends OrderId {
  userId: Id
}
/** What the owner records at the return. */
interface Return extends OrderAndUser {
  lbOwnerMileageImg?: string
  returnMileageNum?: string
  lbOwnerCarDamageImg?: string[]
  lbOwnerEquipmentImg?: string[]
}

// Placing and paying. Of the codes, 506 means that the order has moved on meanwhile, 789 that the period is not for rent.
export const selectAffirmOrder = post<{ id: Id; userId: Id }, BookingData>('/lbVehicle/selectAffirmOrder')
/** Flags: 2 = bought or chosen, 1 = not. The `Platform` keys return the booking data's policy holders. */
export const generateOrder = post<{
  vehicleId: Id
  userId: Id
  /** The same for every attempt at one order. */
  orderKey: string
  type: number
  collectionTime: string
  returnTime: string
  practicalMoney: string
  ifCarDamageInsurance: number
  ifCarDamageInsuranceNum: number
  ifRidingInsurance: number
  ifRidingInsuranceNum: number
  ifThreeInsurance: number
  ifThreeInsuranceNum: number
  ifDaoqiangInsurance: number
  ifDaoqiangInsuranceNum: number
  ifRidingEquipment: number
  ridingEquipmentids: Id[]
  ifThreeInsurancePlatform: number
  ifCarDamageInsurancePlatform: number
  ifRidingInsurancePlatform: number
  ifDaoqiangInsurancePlatform: number
}, Payment & OrderId>('/lbOrder/generateOrder')
export const againPay = post<OrderAndUser & { type: number; lbOrderNo: string }, Payment>('/lbOrder/againPay')
/** For Alipay (`type` 2) the result itself is the order text. */
export const makeUpMoney = post<{ userId: Id; type: number; repairOrderNo: string }, Payment | string>('/lbOrder/makeUpMoney')
/** Answers what is handed to Alipay to hold the amount. */
export const fundAuthOrderAppFreeze = post<{ aliUserId: string; price: string }, Payment>('/lbOrder/fundAuthOrderAppFreeze')
export const alipayFundAuthOrderUnfreezePay = post('/lbOrder/alipayFundAuthOrderUnfreezePay')

// Reading orders; `lb_status` is a code of the lists' filter, and pages count from 0
export const selectTenantOrderInfo = post<
  { lb_tenant_id: Id; lb_status: string | number; pageNum: number; pageSize: number },
  Page<RentalOrder>
>('/lbOrder/selectTenantOrderInfo')
export const selectPeopleOrderInfo = post<
  { lb_upload_people_id: Id; lb_status: string | number; pageNum: number; pageSize: number },
  Page<RentalOrder>
>('/lbOrder/selectPeopleOrderInfo')
export const getOrderInfo = post<OrderId, OrderDetail>('/lbOrder/getOrderInfo')
export const selUserInfo = post<{ userId: Id; vehicleId: Id }, {
  user: UserProfile
  /** Null before the first rental. */
  pingjunfen: { rentCount: number; carNum: number; pingjunzhi: number; fuwu: number } | null
  vehicle: { lbVehicleDrivingLicense: string | null }
}>('/lbUser/selUserInfo')
/** The page of the order's policy is in `data`; `result` is "SUCCESS", or `msg` tells why not. */
export const insurance = talk<AnyParams, { result: string; data: string; msg: string }>(
  'POST', `/${config.contextPath}/v3/customer/insurance/order`,
)

// The owner's decision, and another price before paying
export const consentOrder = post<OrderId>('/lbOrder/consentOrder')
export const refuseOrder = post<OrderId>('/lbOrder/refuseOrder')
export const proposerChangePrice = post<OrderId>('/lbOrder/proposerChangePrice')
export const consentChangePrice = post<OrderId & { rentMoney: string }>('/lbOrder/consentChangePrice')
export const repulseChangePrice = post<OrderId>('/lbOrder/repulseChangePrice')

// Cancelling
/** `ifGather` 1 = free, 2 = costs `money`. */
export const cancelOrderVerify = post<OrderId, { ifGather: number; money: number }>('/lbOrder/cancelOrderVerify')
/** `type` 1 = the owner keeps the penalty. */
export const rentVehicleCance = post<OrderId & { type?: number }>('/lbOrder/rentVehicleCance')
export const cancelOrderWithholdDetails = post<OrderId, Pick<RentalOrder,
  'lb_vehicle_img' | 'lb_vehicle_name' | 'lb_vehicle_plate' | 'lb_collection_time' | 'lb_return_time' |
  'lb_vehicle_sum_rent' | 'lb_vehicle_reality_pay_deposit' | 'lb_practical_money' | 'lb_owner_id'
> & {
  /** Premiums, which a late cancellation doesn't give back. */
  lb_insurance_money: number
}>('/lbOrder/cancelOrderWithholdDetails')
export const tenantCancelOrderGiveCarOwne = post<OrderId>('/lbOrder/tenantCancelOrderGiveCarOwne')

// Pick-up and return
export const takeVehicleConfirmorderId = post<OrderId & {
  oldMileageNum: number
  oldMileageNumImg: string
  renterCarDamageImg?: string[]
  renterEquipmentImg?: string[]
}>('/lbOrder/takeVehicleConfirm')
export const tenantReturnVehicle = post<OrderAndUser>('/lbOrder/tenantReturnVehicle')
export const warnMessage = post<{
  from: Id
  to: Id
  title: string
  msg: string
  msgtype: number
  cmd: string
}>('/lbOrder/warnMessage')
/** `type` is there only when a fee arises: 1 overtime, otherwise over-mileage; `liyou` tells by how much. */
export const overtimeAndOutrange =
  post<Return, { type?: number; liyou?: string; money?: number }>('/lbOrder/overtimeAndOutrange')
/** `status` 0 charges the fee, 1 waives it; `type` 1 keeps the deposit for now. Code 1478: the tenant must pay first. */
export const ownerConsentReturnVehicle =
  post<Return & { status: number; type?: number }>('/lbOrder/ownerConsentReturnVehicle')
export const refuseCars = post('/lbOrder/ownerRefuseReturnVehicle')

// Deposits
export const ownerDepositRefundVehicle = post<OrderAndUser>('/lbOrder/ownerDepositRefundVehicle')
export const proposerIllegalDeposit = post<OrderAndUser>('/lbOrder/proposerIllegalDeposit')
export const retreatIllegalDeposit = post<OrderAndUser>('/lbOrder/retreatIllegalDeposit')

// Relet, and the owner's answer to a change of period
export const applyForRelet = post<OrderId, ReletTerms>('/lbOrder/applyForRelet')
export const applyForReletMakeUpMoney = post<
  OrderId & { lbReturnTime: string; practicalMoney: string; type?: number },
  Payment
>('/lbOrder/applyForReletMakeUpMoney')
export const carOwnerQueryOrderOrderRelet =
  post<OrderId, { lbStartTime: string; lbEndTime: string }>('/lbOrder/carOwnerQueryOrderOrderRelet')
export const carOwnerConsentRelet = post<OrderId>('/lbOrder/carOwnerConsentRelet')
export const carOwnerRefuseRelet = post<OrderId>('/lbOrder/carOwnerRefuseRelet')
export const ownerConsentUpdateTime = post<OrderId>('/lbOrder/ownerConsentUpdateTime')
export const ownerRefuseUpdateTime = post<OrderId>('/lbOrder/ownerRefuseUpdateTime')

// Selling the rented vehicle to its tenant
export const sellCar = post<OrderId>('/lbOrder/sellCar')
/** `lbDiscountId` 1 = all rent is returned, n = the rent is charged at n − 1 tenths. */
export const twoCarBuy =
  post<{ id: Id }, { lbDiscountId: number; buyCarReturnMoney: number }>('/lbOrderBuyCar/twoCarBuy')
export const twoCarIfPayAndBuy = post<OrderAndUser>('/lbOrderBuyCar/twoCarIfPayAndBuy')
