import type { StoreVehicle } from '../../api/merchant'
import type { Deed } from '../../shared/garage/rules'

/** A store's lists say in their own way what is set. */
export const inGarage = <Row extends StoreVehicle>(row: Row) => ({
  peizhi: row.lb_vehicle_configuration ? 1 : 2,
  baoxian: row.lb_dao_qiang || row.lb_car_damage_insurance || row.lb_tertium_quid || row.lb_riding_accident ? 2 : 1,
  ...row,
  lb_if_discounts: row.isProporttion === 1 ? 2 : 1,
})

/** What a store's people do with a motorcycle there: it is neither deleted nor does its service fee change. */
export function menuOf({ lb_is_shelf, lb_uploading_user_id }: Pick<StoreVehicle, 'lb_is_shelf' | 'lb_uploading_user_id'>, userId: string, role: number): Deed[] {
  const mayGiveAway = lb_uploading_user_id === userId || role === 2 || role === 3
  return [lb_is_shelf === 1 ? '下架' : '上架', '修改车辆', ...mayGiveAway ? ['转移车辆'] as const : []]
}
