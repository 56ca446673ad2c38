/** Merchants with their stores, staff, services and introduction. A branch is a merchant too. Pages count from 0. */
import type { OwnerEarning } from './earnings'
import { get, post, type Id, type Page } from './endpoint'
import type { GarageVehicle } from './myCar'
import type { UserProfile } from './user'

export interface Merchant {
  id: Id
  merchant_name: string
  owner_name: string
  /** The owner; of a branch the one who runs it. */
  user_id: Id
  /** 0, or the head store of a branch. */
  merchant_id: Id
  /** 1 single store, 2 several stores. */
  merchant_type: number
  /** 1 A, 2 B, else C. */
  merchant_grade: number
  shop_photo: string
}

export interface Branch extends Merchant {
  user_mobile: string
  employeeCount: number
  carCount: number
  profitCount: number
}

export interface Employee {
  id: Id
  user_id: Id
  user_name: string
  user_mobile: string
  user_card: string
  wechat_url: string | null
  alipay_url: string | null
  head_url: string | null
  merchant_name: string
  /** 1 = runs the store. */
  employee_type: number
  carCount: number
  profitCount: number
}

interface Paging {
  pageNo: number
  pageSize: number
}

// The user's merchant

/** `isMerchant` 1 = the user has none. */
export const selectByUserId =
  get<{ userId: Id }, { isMerchant: number; merchant?: Pick<Merchant, 'id' | 'merchant_type'> | null }>(
    '/lbMerchant/selectByUserId')
/** The store that a user (`id`) works in, null when there is none. */
export const selectDetailsById = post<{ id: Id }, {
  merchant_id: Id
  branchName: string
  /** 1 = runs the store. */
  employee_type: number
  branchEmpCount: number
  branchCarCount: number
  branchProfitCount: number
  meCarCount: number
  meProfitCount: number
  merchantName: string
  lbWechatUrl: string | null
  lbAlipayUrl: string | null
  lbHeadUrl: string | null
  /** 3 = area partner. */
  lbIfMerchant: number
  lbMerchantGrade: number
  merchantCarCount: number
  rentCount: number
  evaluate: number
  serviceCount: number
  sectionList: IntroductionBlock[]
  serviceList: Pick<MerchantService, 'service_name' | 'service_introduce'>[]
} | null>('/lbMerchant/selectDetailsById')
export const selectById = get<{ id: Id }, {
  lbMerchant: {
    id: Id
    merchantName: string
    ownerName: string
    merchantNumber: string
    shopPhoto: string
    businessLicense: string
  }
  merchantGrade: number
  /** 3 = area partner. */
  isMerchant: number
  /** 2 = the owner is one. */
  isAreaPartner: number
}>('/lbMerchant/selectById')

// Creating and joining

export const addMerchant = post<{
  merchantName: string
  ownerName: string
  /** 0: a head store. */
  merchantId: Id | number
  merchantType: string | number
  shopPhoto: string
  businessLicense: string
  userId: Id
}>('/lbMerchant/addMerchant')
/** The merchant with the number that it gives its staff, or null. */
export const selectMerchantNumber = get<{ merchantNumber: string }, Merchant | null>('/lbMerchant/selectMerchantNumber')
export const joinMerchant = post<{ merchantNumber: string; userId: Id }>('/lbMerchantEmployee/joinMerchant')
/** Turns a single store into a merchant with several. */
export const updateMerchantType =
  post<{ id: Id; merchantName: string; ownerName: string; userId: Id }>('/lbMerchant/updateMerchantType')

// Branches; `merchantId` is the head store

interface BranchForm {
  merchantId: Id
  merchantName: string
  ownerName: string
  userId: Id
}

export const selectBranch =
  get<Paging & { merchantId: Id }, { merchantName: string; merchantList: Page<Branch> }>('/lbMerchant/selectBranch')
export const selectBranchNoPage =
  post<{ merchantId: Id }, Pick<Merchant, 'id' | 'merchant_name'>[]>('/lbMerchant/selectBranchNoPage')
export const addBranch = post<BranchForm>('/lbMerchant/addBranch')
export const updateBranch = post<BranchForm & { id: Id }>('/lbMerchant/updateBranch')

// Staff

export const selectByMerchantId =
  get<Paging & { merchantId: Id }, { employeeCount: number; employeeList: Page<Employee> }>(
    '/lbMerchantEmployee/selectByMerchantId')
/** Of the head store and all its branches. */
export const selectByAllMerchantId =
  post<Paging & { merchantId: Id }, Page<Employee>>('/lbMerchantEmployee/selectByAllMerchantId')
export const selectByUserIdEmployee = post('/lbMerchantEmployee/selectByUserId')
export const selectUserNameAndMobile = get<{ name: string; mobile: string }, { id: Id }>('/lbUser/selectUserNameAndMobile')
export const selectUserNameAndMobileAndCard =
  get<{ name: string; mobile: string; card: string }, { id: Id }>('/lbUser/selectUserNameAndMobileAndCard')
export const addEmployee = post<{ userId: Id; merchantId: Id }>('/lbMerchantEmployee/addEmployee')
/** `id` is the row's, not the user's. */
export const deleteEmployee = post<{ id: Id }>('/lbMerchantEmployee/deleteEmployee')

// Introduction and services; what is saved goes as JSON

export interface IntroductionBlock {
  /** 1 text, 2 heading, 3 picture, 4 video. */
  section_type: number
  section_content: string
}

interface MerchantService {
  service_name: string
  service_introduce: string
  /** 1 fixed, 2 the merchant's own. */
  service_type: number
  /** 1 offered, 2 not. */
  del_flag: number
}

/** One of the merchant's own. */
export type OwnService = Omit<MerchantService, 'service_type'>

interface IntroductionForm {
  /** { id when it is updated, articleContent: the title, userId, merchantId }. */
  article: string
  /** [{ sectionContent, sectionPosition from 1, sectionType }]. */
  mapList: string
}

interface ServicesForm {
  merchantId: Id
  /** [{ serviceName, serviceType, servicecIntroduce, delFlag }]. */
  mapList: string
}

export const selectMerchantArticle =
  get<{ merchantId: Id }, { id: Id; /** The title. */ article_content: string; section: IntroductionBlock[] } | null>(
    '/lbMerchantArticle/selectMerchantArticle')
export const addMerchantArticle = post<IntroductionForm>('/lbMerchantArticle/addMerchantArticle')
export const updateMerchantArticle = post<IntroductionForm>('/lbMerchantArticle/updateMerchantArticle')
export const selectByMerchantIdService = get<{ merchantId: Id }, MerchantService[]>('/lbMerchantService/selectByMerchantId')
export const addService = post<ServicesForm>('/lbMerchantService/addService')
export const updateService = post<ServicesForm>('/lbMerchantService/updateService')

// Vehicles and income, of a store and of one of its people

/** What isn't set is an empty text: the configuration, and the price of each insurance a day. */
export interface StoreVehicle extends Omit<GarageVehicle, 'peizhi' | 'baoxian'>, Partial<Pick<GarageVehicle, 'peizhi' | 'baoxian'>> {
  /** 1 = has long-rent discounts. */
  isProporttion: number
  lb_dao_qiang: string
  lb_car_damage_insurance: string
  lb_tertium_quid: string
  lb_riding_accident: string
}
export type StoreEarning = Omit<OwnerEarning, 'createTime'> & { create_time: string }

export const selectMerchantByLeaseVehicle = get<Paging & { merchantId: Id; userId: Id }, {
  vehicleCount: number
  /** With the employee who published it. */
  vehicleList: Page<StoreVehicle & Pick<UserProfile, 'lbWechatUrl' | 'lbAlipayUrl' | 'lbHeadUrl' | 'lbName'>>
}>('/lbMerchant/selectMerchantByLeaseVehicle')
export const selectEmployeeByLeaseVehicle =
  post<Paging & { userId: Id }, { vehicleCount: number; vehicleList: Page<StoreVehicle> }>(
    '/lbVehicle/selectEmployeeByLeaseVehicle')
/** Everything at once, without pages. */
export const selectMerchantByLeaseProfit =
  post<{ merchantId: Id; beginTime: string; endTime: string }, { profitRevenue: number; profitList: StoreEarning[] }>(
    '/lbMerchant/selectMerchantByLeaseProfit')
/** `profitCount` is the number of earnings on all pages. */
export const selectEmployeeByLeaseProfit =
  post<Paging & { userId: Id; beginTime: string; endTime: string },
    { profitRevenue: number; profitCount: number; profitList: StoreEarning[] }>('/lbOwnerEarnings/selectEmployeeByLeaseProfit')
export const selectMerchantBySellVehicle = get('/lbMerchant/selectMerchantBySellVehicle')
export const selectMerchantBySellProfit = post('/lbMerchant/selectMerchantBySellProfit')
export const selectEmployeeBySellVehicle = post('/lbVehicle/selectEmployeeBySellVehicle')
export const selectEmployeeBySellProfit = post('/lbOwnerEarnings/selectEmployeeBySellProfit')
