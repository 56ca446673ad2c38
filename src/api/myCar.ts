import { post, type Id, type Page } from './endpoint'
import type { PersonInRow } from './user'
import type { OrNull, Vehicle } from './vehicle'

export { insertNewVehicle as addmycarelist } from './user'

/** What a sale form may have left out. */
type Optional = 'lb_vehicle_type' | 'lb_displacement' | 'lb_vehicle_plate' | 'lb_license_plate_time' | 'lb_vehicle_daily_rent'
  | 'lb_dispatch_var_address' | 'lng' | 'lat' | 'lb_vehicle_imgs' | 'lb_vehicle_img'

/** A vehicle in its owner's garage. Names and avatars are those of the employee who published it. */
export interface GarageVehicle extends Omit<Vehicle, Optional>, OrNull<Pick<Vehicle, Optional>>, PersonInRow {
  lb_vehicle_driving_license: string | null
  vehicle_type_name: string | null
  /** 1 = the configuration is set. */
  peizhi: number
  /** 1 = the insurances are not set. */
  baoxian: number
  /** 1 = the riding gear is not set; a store's list may not tell. */
  zhuangbei?: number
  /** What it earns, or who has it: a text to show as it comes. */
  status: string
  create_time: string
  /** 1 = was a gift. */
  donation: number
  /** 1 = somebody offers it to this user, under the id `transfer_id`. */
  transferState: number
  transfer_id: Id | null
  transfer_wechat_name: string | null
  transfer_alipay_name: string | null
  transfer_name: string | null
  /** 2 = published by a merchant's employee. */
  lb_personal_car: number
  /** 1 sale only, 2 sale and rent. */
  lb_if_only_sell: number | null
}

/** The receiver must be told by name, ID number and phone together. */
interface Transfer {
  lb_name: string
  lb_id_card: string
  lb_mobile: string
  userid: Id
  vehicleId: Id
}
interface TransferAnswer {
  transfeerId: Id
  vehicleId: Id
}

/** `type` 1 for rent, 2 for sale; pages count from 1. */
export const mycarelist = post<
  { userId: Id; pageNo: number; pageSize: number; type: number },
  Page<GarageVehicle>
>('/lbVehicle/selectmycar')
export const upmycarelist = post<{ vehicleId: Id }>('/lbVehicle/vehicleshelves')
export const dupmycarelist = post<{ vehicleId: Id }>('/lbVehicle/carshelf')
export const delmycarelist = post<{ vehicleId: Id }>('/lbVehicle/deleteVehicle')
export const updateCarEntrance = post<{ id: Id; uploadingEntrance: number }>('/lbVehicle/updateCarEntrance')

// Giving a vehicle to another user, from the own garage and from a merchant's
export const vehicleTransfer = post<Transfer>('/lbVehicle/vehicleTransfer')
export const agreeTransfer = post<TransferAnswer>('/lbVehicle/agreeTransfer')
export const refuseTransfer = post<TransferAnswer>('/lbVehicle/refuseTransfer')
export const merchantTransfer = post<Transfer>('/lbVehicle/merchantTransfer')
export const merchantAgreeFer = post<TransferAnswer>('/lbVehicle/merchantAgreeFer')
export const merchantRefuseFer = post<TransferAnswer>('/lbVehicle/merchantRefuseFer')
