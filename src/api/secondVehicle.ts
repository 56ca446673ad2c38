import { post, type Id } from './endpoint'
import type { SaleTermsForm, VehicleForm } from './vehicle'

/** What the sale form leaves to a page of its own; numbers go as typed. */
export interface OtherInformation extends
  Pick<VehicleForm, 'lbVehiclePlate' | 'lbLicensePlateTime' | 'lbVehicleType' | 'lbDisplacement' | 'lbDispatchVarAddress' | 'lng' | 'lat'> {
  /** In km. */
  lbDailyLimitDistance: string
  /** Close-ups. */
  lbLocalityImage: string[]
}

/** On what terms a vehicle for sale is rented out, too. */
export interface RentalTerms extends Pick<VehicleForm, 'lbDeposit' | 'lbVehicleDailyRent' | 'lbDiscountsId' | 'lbUploadingEntrance'> {
  lbRentDay: string
  type2: string
}

/** What the seller's form sends. Without rental terms these are empty, and `lbDiscountsId` is 999. */
export interface UsedVehicleForm extends
  OtherInformation, Omit<RentalTerms, 'lbUploadingEntrance'>, Omit<SaleTermsForm, 'lbRemark'>,
  Pick<VehicleForm, 'lbUploadingUserId' | 'lbVehicleName' | 'lbVehicleImgs' | 'lbVehicleDrivingLicense'> {
  lbUploadingEntrance: number | ''
  lbVehicleCondition: string
  /** Ids of the service promises. */
  lbPromise: Id[]
  /** 1 sale only, 2 sale and rent. */
  lbIfOnlySell: number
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
