import type { Id } from '../../api/endpoint'
import { openPage } from '../../platform/pages'
import type { ShownVehicle } from './rules'

/** Where the rows of a motorcycle's page lead. */

const text = (value: string | number | null | undefined) => String(value ?? '')

/** Sale terms */
export const goLookCk = ({ id }: ShownVehicle) => openPage('pageA/sellDetail/sellDetail', { id })

/** Long-rent discounts, to read only */
export const goZkDetail = ({ id }: ShownVehicle) => openPage('pageA/longRent/longRent', { id, watch: '1' })

/** The merchant's introduction. A private owner has none: the page opens without an id. */
export const goShoper = ({ merchantId }: ShownVehicle) =>
  openPage('pageE/shopIntroduce/shopIntroduce', merchantId ? { id: merchantId } : {})

export const goService = ({ vehicleServeList }: ShownVehicle) =>
  openPage('pageE/introduce/introduce', { list: JSON.stringify(vehicleServeList ?? []) })

/** The motorcycle's stories */
export const storyDetail = (carId: Id) => openPage('pageB/hisHistory/hisHistory', { carId })
export const onStory = (carId: Id) => openPage('pageA/writeStory/writeStory', { status: '0', carId })

/** The whole configuration. Its page knows the text "null" as "never set". */
export const goMore = ({ lb_vehicle_configuration, lb_vehicle_other_configuration }: ShownVehicle) =>
  openPage('pageB/carConfig/carConfig', { carSet: lb_vehicle_configuration || 'null', otherSet: lb_vehicle_other_configuration?.trim() || 'null' })

/** Rules of use */
export const gomoreInfo = ({ id, lb_daily_limit_distance, lb_vehicle_daily_rent, lb_rent_day }: ShownVehicle) =>
  openPage('pageA/useCarRules/useCarRules', {
    km: text(lb_daily_limit_distance), money: text(lb_vehicle_daily_rent), vehicleId: id, rentDay: text(lb_rent_day),
  })

/** Riding gear, to read only */
export const goGear = ({ id }: ShownVehicle) => openPage('pageA/cyclyEquipList/cyclyEquipList', { id, role: 'false' })
export const goPeriods = ({ id }: ShownVehicle) => openPage('pageE/bkzTime', { vid: id })

/** All evaluations */
export const goPages = (carId: Id) => openPage('pageA/carComment/index', { carId })
