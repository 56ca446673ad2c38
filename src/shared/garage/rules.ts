import type { GarageVehicle } from '../../api/myCar'
import type { PagePath } from '../../pageTable'
import { typed } from '../display'

/** What the garage says of a motorcycle, and what its owner can do with it. */

type Row = Pick<GarageVehicle, 'lb_vehicle_audit' | 'lb_is_shelf' | 'lb_if_rent' | 'lb_if_only_sell'>

export type Tab = 1 | 2

/** Why riders see it or don't. The two tabs have their own words for it. */
export function stateOf({ lb_vehicle_audit: audit, lb_is_shelf: shelf, lb_if_rent: rent }: Row, tab: Tab) {
  if (tab === 2) return shelf === 2 ? '已下架' : shelf === 1 && audit === 2 ? '已上架' : '审核中'
  if (audit !== 2) return { 1: '审核中', 3: '审核未通过' }[audit]
  return shelf === 2 ? '已下架' : shelf === 1 ? { 1: '已上架', 2: '出租中' }[rent] : undefined
}

export const feeOf = (port: number) => ['免费', '8.8%'][port] ?? '18.8%'

export type Deed = '上架' | '下架' | '转移车辆' | '修改车辆' | '修改车辆信息' | '调整服务费' | '删除车辆'

export function menuOf({ lb_is_shelf: shelf, lb_if_only_sell: onlySell }: Row, tab: Tab): Deed[] {
  const shelfDeed = shelf === 1 ? '下架' : '上架'
  if (tab === 1) return [shelfDeed, '转移车辆', '修改车辆', '调整服务费', '删除车辆']
  return [shelfDeed, ...onlySell === 1 ? [] : ['转移车辆', '调整服务费'] as const, '删除车辆', '修改车辆信息']
}

/** A setting's page reads what it needs from its query. */
interface Setting {
  name: string
  value: string
  path: PagePath
  query: Record<string, string>
}

export const notSet = '未设置'
const whether = (isSet: boolean) => isSet ? '已设置' : notSet

/** Of these codes the first says 1 for set, the others for not set. */
export function settingsOf(row: GarageVehicle): Setting[] {
  const { id } = row
  const limits = { path: 'pageA/perfectInfo/perfectInfo', query: { id, day: typed(row.lb_rent_day), mileage: typed(row.lb_daily_limit_distance) } } as const
  const configuration = { id, configure: typed(row.lb_vehicle_configuration), carInfo: typed(row.lb_vehicle_other_configuration), update: 'true' }
  return [
    { name: '车辆配置', value: whether(row.peizhi === 1),
      ...row.lb_if_vendibility_rentable === 2 ? { path: 'pageE/carSet/carSet', query: { id } } : { path: 'pageA/carSet/carSet', query: configuration } },
    { name: '长租折扣', value: whether(row.lb_if_discounts !== 1), path: 'pageA/longRent/longRent', query: { id } },
    { name: '保险设置', value: whether(row.baoxian !== 1), path: 'pageA/insuranceSet/insuranceSet', query: { id } },
    { name: '日限里程', value: typed(row.lb_daily_limit_distance) || notSet, ...limits },
    { name: '起租天数', value: typed(row.lb_rent_day) || notSet, ...limits },
    ...row.zhuangbei === undefined ? [] : [
      { name: '骑行装备', value: whether(row.zhuangbei !== 1), path: 'pageA/cyclyEquipList/cyclyEquipList', query: { id } },
    ] as const,
  ]
}

/** The form that made it edits it, and can begin with another service fee. */
export const editorOf = (row: GarageVehicle, port?: number): [PagePath, Record<string, string>] => row.lb_if_vendibility_rentable === 2
  ? ['pageE/uploadSellCar/uploadSellCar', { id: row.id, type: '1', ...port !== undefined && { port: String(port) } }]
  : ['pageA/freeUpload/freeUpload', { carInfoUpdate: JSON.stringify({ ...row, lb_uploading_entrance: port ?? row.lb_uploading_entrance }) }]
