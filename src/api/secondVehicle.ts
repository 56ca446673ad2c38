import { post, type Id } from './endpoint'
import type { VehicleForm } from './vehicle'

/** What the seller's form sends; the rental terms are empty when it has none, `lbDiscountsId` is 999 then. */
export interface UsedVehicleForm extends Omit<VehicleForm, 'lbVehicleImg' | 'lbIfRentableVendibility' | 'lbRemark'> {
  lbVehicleCondition: string
  /** Ids of the service promises. */
  lbPromise: Id[]
  /** 1 sale only, 2 sale and rent. */
  lbIfOnlySell: number
  lbDailyLimitDistance: string | number
  lbLocalityImage: string[]
  lbRentDay: string | number
  type2: string
}

export const insertSecondVehicle = post<UsedVehicleForm, { id: Id }>('/lbVehicle/insertSecondVehicle')
export const updateSecondVehicle = post<UsedVehicleForm & { id: Id }>('/lbVehicle/updateSecondVehicle')
export const selectPromiseList = post<void, { id: Id; promisename: string }[]>('/lbVehicle/selectPromiseList')
/** Replaces all of a vehicle's configuration items; the three lists run in parallel. */
export const insertAllocationInfo = post<{
  vehicleid: Id
  allocalname: string[]
  allocaldetails: string[]
  customstate: number[]
}>('/lbVehicle/insertAllocationInfo')
