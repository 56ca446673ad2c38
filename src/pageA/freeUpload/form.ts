import type { GarageVehicle } from '../../api/myCar'
import type { SaleTermsForm, VehicleForm } from '../../api/vehicle'
import { day, picturesIn, typed } from '../../shared/display'
import { draftNames } from '../../shared/forms/keptDraft'

/** What the form holds besides the sale terms. */
export type VehicleFields = Omit<VehicleForm, keyof SaleTermsForm | 'lbUploadingUserId' | 'lbVehicleImg'>

export const emptyFields = (port: number): VehicleFields => ({
  lbIfRentableVendibility: 1,
  lbVehicleName: '',
  lbVehicleType: '',
  lbDeposit: '',
  lbDisplacement: '',
  lbVehiclePlate: '',
  lbLicensePlateTime: '',
  lbVehicleDailyRent: '',
  lbDispatchVarAddress: '',
  lng: '',
  lat: '',
  lbVehicleImgs: [],
  lbVehicleDrivingLicense: '',
  lbUploadingEntrance: port,
})

export const fieldsOf = (row: GarageVehicle): VehicleFields => ({
  lbIfRentableVendibility: row.lb_if_rentable_vendibility,
  lbVehicleName: typed(row.lb_vehicle_name),
  lbVehicleType: typed(row.lb_vehicle_type),
  lbDeposit: typed(row.lb_deposit),
  lbDisplacement: typed(row.lb_displacement),
  lbVehiclePlate: typed(row.lb_vehicle_plate),
  lbLicensePlateTime: day(row.lb_license_plate_time),
  lbVehicleDailyRent: typed(row.lb_vehicle_daily_rent),
  lbDispatchVarAddress: typed(row.lb_dispatch_var_address),
  lng: row.lng ?? '',
  lat: row.lat ?? '',
  lbVehicleImgs: picturesIn(row.lb_vehicle_imgs),
  lbVehicleDrivingLicense: typed(row.lb_vehicle_driving_license),
  lbUploadingEntrance: row.lb_uploading_entrance,
})

export const { toDraft, fromDraft } = draftNames<VehicleFields>({
  lbIfRentableVendibility: 'index',
  lbVehicleName: 'carName',
  lbVehicleType: 'carTypeId',
  lbDeposit: 'carCash',
  lbDisplacement: 'carDisplacement',
  lbVehiclePlate: 'carNumber',
  lbLicensePlateTime: 'registeredDate',
  lbVehicleDailyRent: 'carRent',
  lbDispatchVarAddress: 'dispatchVarAddress',
  lng: 'dispatchVarlng',
  lat: 'dispatchVarlat',
  lbVehicleImgs: 'carPicList',
  lbVehicleDrivingLicense: 'checked',
  lbUploadingEntrance: 'uploadingEntrance',
})
