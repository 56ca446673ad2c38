/** What owners and area partners earn and withdraw. Pages count from 0. */
import { post, type Id, type Page } from './endpoint'

export interface OwnerEarning {
  /** 1 rented out, 2 sold. */
  cartype: number
  createTime: string
  ordernum: string
  vehiclename: string
  lbVehiclePlate: string
  uploadPeopleName: string
  /** The renter or buyer. */
  lbName: string
  lbIdCard: string
  /** What the owner gets in the end. */
  totalgold: number
  servicefee: number
  // of a rental
  lbCollectionTime: string | null
  lbReturnTime: string | null
  rentgold: number
  /** Riding equipment. */
  cyclequip: number
  /** Added protection. */
  appreciation: number
  /** In tenths, 0 = none. */
  discount: number
  timeoutgold: number
  /** For too many kilometres. */
  superprocess: number
  lb_refund_money?: number | null
  // of a sale
  cargold: number
}

export const selectOwnerEarnings = post<{ userId: Id }, {
  /** Can be withdrawn. */
  earningsAchieve: number
  earningsAll: number
  /** Still frozen. */
  earningsMarch: number
}>('/lbOwnerEarnings/selectOwnerByIdInfo')
export const ownerEarningsList =
  post<{ userId: Id; pageNum: number; pageSize: number }, Page<OwnerEarning>>('/lbOwnerEarnings/ownerEarningsList')

// Withdrawals

export const canMoney =
  post<{ userId: Id }, { /** To WeChat. */ residueEarningsNum: number; /** To Alipay. */ residueEarningsNum1: number }>(
    '/lbOwnerEarnings/selectOwnerWithdrawalInfo')
/** `lb_alipay_id` is null until the user has authorised the app in Alipay. */
export const ifAlipayAuthorization = post<{ userId: Id }, { lb_alipay_id: string | null }>('/lbUser/ifAlipayAuthorization')
/** `waystate`: 2 WeChat, 3 Alipay. */
export const withdrawal =
  post<{ userId: Id; amount: string | number; waystate: number }>('/lbOwnerEarnings/insertOwnerWithdrawalInfo')
export const record = post<{ userId: Id }, {
  waystate: number
  auditstate: number
  createTime: string
  updateTime: string | null
  amount: number
}[]>('/lbOwnerEarnings/selectOwnerWithdrawalList')

// Area partners; their `userId` is the partner record's id

export const selectlbPartnerWithdrawalByUserId = post<{ userId: Id; pageNum: number; pageSize: number }, Page<{
  waystate: number
  auditstate: number
  create_time: string
  update_time: string | null
  amount: number
}>>('/lbAreaPartner/selectlbPartnerWithdrawalByUserId')
export const queryPartnerWithdrawalSumMoney =
  post<{ userId: Id }, { sumMoney: number }>('/lbAreaPartner/queryPartnerWithdrawalSumMoney')
/** By the app user's id: the partner whose code picture goes on share cards. */
export const ifArePartner = post<{ userId: Id }, { lbAppCode: string | null } | null>('/lbAreaPartner/ifArePartner')
