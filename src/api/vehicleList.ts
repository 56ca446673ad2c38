import { post, type Id, type Page } from './endpoint'
import type { Vehicle } from './vehicle'

/** How a list narrows and sorts its vehicles. The codes are the positions of the page's options, counted from 1. */
export interface VehicleFilter {
  /** From 0. */
  page: number
  size: number
  lat?: string | number
  lng?: string | number
  lb_province: string
  lb_city: string
  lb_county: string
  /** 1 newest, 2 most popular, 3 nearest, 4 unsorted. */
  type: number | ''
  /** 1 dearest first, 2 cheapest first, 4 unsorted. */
  lb_vehicle_daily_rent_type: number | ''
  lb_vehicle_daily_rent_status: number
  lb_vehicle_deposit_type: number
  lb_displacement_type: number
  lb_vehicle_roll_out_price_type: number
  /** Id of a type, 0 for all. */
  lb_vehicle_type: string | number
  /** 0 all, 1 private owners, 2 merchants. */
  carSource: number
}

export interface VehicleRow extends Pick<Vehicle,
  'id' | 'lb_vehicle_img' | 'lb_vehicle_name' | 'lb_dispatch_var_address' | 'lb_vehicle_plate' | 'lb_vehicle_type' |
  'lb_if_rentable_vendibility' | 'lb_vehicle_daily_rent'
> {
  /** Name of its type. */
  lb_name: string
  /** A text to show as it comes. */
  turnoverTime: string
}

/** The same row in the spelling of `carList`. */
export interface RentalRow {
  id: Id
  lbVehicleImg: string
  lbVehicleName: string
  lbDispatchVarAddress: string
  lbVehiclePlate: string
  lbName: string
  lbVehicleDailyRent: number
  /** 2 = for rent and for sale. */
  lbIfRentableVendibility: number
  /** 1 opens the rental detail, anything else the sale's. */
  lbIfVendibilityRentable: number
}

export interface VehicleType {
  id: Id
  lbName: string
}

/** The bands count from 0; of the four sorts only one is sent, 1 from high to low, 2 from low to high. */
export const carList = post<{
  /** From 1. */
  page: number
  size: number
  lb_province?: string
  lb_city?: string
  lb_county?: string
  lat?: string
  lng?: string
  dailyHdState?: number
  deposit?: number
  displaceMent?: number
  purchaseMoney?: number
  dailyRentType?: number
  depositType?: number
  displacementType?: number
  lb_vehicle_type?: string | number
  concentText?: string
  type?: number
}, Page<RentalRow>>('/lbVehicle/selectMoreVehicleList')
/** Pages count from 0. */
export const recommendVehicles =
  post<{ vehicleId: Id; pageNum: number; pageSize: number }, Page<VehicleRow>>('/lbVehicle/recommendVehicles')
export const selectVehicleSeries = post<void, VehicleType[]>('/lbVehicle/selectVehicleType')
export const selectVehicleBrand = post('/lbVehicle/selectVehicleBrand')
