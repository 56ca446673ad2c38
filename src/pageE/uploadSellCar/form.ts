import type { UsedVehicleForm } from '../../api/secondVehicle'
import type { UsedVehicle } from '../../api/usedCar'
import { day, picturesIn, typed } from '../../shared/display'
import { draftNames } from '../../shared/forms/keptDraft'
import type { SaleParts } from '../../shared/vehicles/saleParts'

/** What the form itself holds; the rest has pages of its own. */
type SaleFields = Pick<UsedVehicleForm, 'lbVehicleName' | 'lbVehicleMileage' | 'lbVehicleTransferNum' | 'lbVehiclePurchasePrice'
  | 'lbVehicleRollOutPrice' | 'lbVehicleCondition' | 'lbVehicleDrivingLicense' | 'lbVehicleImgs' | 'lbIfOnlySell'>

export const emptyFields = (): SaleFields => ({
  lbVehicleName: '',
  lbVehicleMileage: '',
  lbVehicleTransferNum: '',
  lbVehiclePurchasePrice: '',
  lbVehicleRollOutPrice: '',
  lbVehicleCondition: '',
  lbVehicleDrivingLicense: '',
  lbVehicleImgs: [],
  lbIfOnlySell: 1,
})

/** All of it as it is sent, whoever has asked for it. */
export const sentForm = (fields: SaleFields, { secondCarInfo: other, CarRentalInfo: terms, serviceCommitmentList }: SaleParts) => ({
  ...fields,
  lbPromise: serviceCommitmentList,
  lbVehiclePlate: other.lbVehiclePlate ?? '',
  lbLicensePlateTime: other.lbLicensePlateTime ?? '',
  lbVehicleType: other.lbVehicleType ?? '',
  lbDisplacement: other.lbDisplacement ?? '',
  lbDailyLimitDistance: other.lbDailyLimitDistance ?? '',
  lbDispatchVarAddress: other.lbDispatchVarAddress ?? '',
  lbLocalityImage: other.lbLocalityImage ?? [],
  lng: other.lng ?? '',
  lat: other.lat ?? '',
  lbDeposit: terms.lbDeposit ?? '',
  lbRentDay: terms.lbRentDay ?? '',
  lbVehicleDailyRent: terms.lbVehicleDailyRent ?? '',
  lbDiscountsId: terms.lbDiscountsId ?? '999',
  type2: terms.type2 ?? '',
  lbUploadingEntrance: terms.lbUploadingEntrance ?? '',
}) satisfies Omit<UsedVehicleForm, 'lbUploadingUserId'>

// ---------------------------------------------------------------- a published vehicle

export const fieldsOf = (vehicle: UsedVehicle): SaleFields => ({
  lbVehicleName: vehicle.lb_vehicle_name,
  lbVehicleMileage: typed(vehicle.lb_vehicle_mileage),
  lbVehicleTransferNum: typed(vehicle.lb_vehicle_transfer_num),
  lbVehiclePurchasePrice: typed(vehicle.lb_vehicle_purchase_price),
  lbVehicleRollOutPrice: typed(vehicle.lb_vehicle_roll_out_price),
  lbVehicleCondition: typed(vehicle.lb_vehicle_condition),
  lbVehicleDrivingLicense: typed(vehicle.lb_vehicle_driving_license),
  lbVehicleImgs: picturesIn(vehicle.lb_vehicle_imgs),
  lbIfOnlySell: vehicle.lb_if_only_sell ?? 1,
})

export const partsOf = (vehicle: UsedVehicle): Omit<SaleParts, 'carSetList' | 'customCarSetList'> => ({
  secondCarInfo: {
    lbVehiclePlate: typed(vehicle.lb_vehicle_plate),
    lbLicensePlateTime: day(vehicle.lb_license_plate_time),
    lbVehicleType: typed(vehicle.lb_vehicle_type),
    lbVehicleTypeName: typed(vehicle.typename),
    lbDisplacement: typed(vehicle.lb_displacement),
    lbDailyLimitDistance: typed(vehicle.lb_daily_limit_distance),
    lbDispatchVarAddress: typed(vehicle.lb_dispatch_var_address),
    lbLocalityImage: picturesIn(vehicle.lb_locality_image),
    lng: vehicle.lng ?? '',
    lat: vehicle.lat ?? '',
  },
  CarRentalInfo: vehicle.lb_if_only_sell === 1 ? {} : {
    lbRentDay: typed(vehicle.lb_rent_day),
    lbDeposit: typed(vehicle.lb_deposit),
    lbVehicleDailyRent: typed(vehicle.lb_vehicle_daily_rent),
    lbDiscountsId: typed(vehicle.lb_discounts_id),
    lbUploadingEntrance: vehicle.lb_uploading_entrance,
    type2: '',
  },
  serviceCommitmentList: vehicle.lb_promise?.split(',').filter(Boolean) ?? [],
})

// ---------------------------------------------------------------- draft

export const draftFields = draftNames<SaleFields>({
  lbVehicleName: 'carName',
  lbVehicleMileage: 'lbVehicleMileages',
  lbVehicleTransferNum: 'lbVehicleTransferNum',
  lbVehiclePurchasePrice: 'lbVehiclePurchasePrice',
  lbVehicleRollOutPrice: 'lbVehicleRollOutPrice',
  lbVehicleCondition: 'lbVehicleCondition',
  lbVehicleDrivingLicense: 'checked',
  lbVehicleImgs: 'carPicList',
  lbIfOnlySell: 'index',
})

export const draftParts = draftNames<SaleParts>({
  secondCarInfo: 'carInfo',
  CarRentalInfo: 'carRentSellInfo',
  serviceCommitmentList: 'lbPromise',
  carSetList: 'carSetList',
  customCarSetList: 'customCarSetList',
})
