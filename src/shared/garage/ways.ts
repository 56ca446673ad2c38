import { agreeTransfer, merchantAgreeFer, merchantRefuseFer, merchantTransfer, refuseTransfer, vehicleTransfer } from '../../api/myCar'

/** In what the own garage and a store's differ when a motorcycle is taken off the shelf or given away. */
export const ownGarage = {
  takeOff: '你确定要下架车辆吗？',
  transfer: vehicleTransfer,
  agree: agreeTransfer,
  refuse: refuseTransfer,
}

export type GarageWays = typeof ownGarage

export const storeGarage: GarageWays = {
  takeOff: '下架此车辆将会从您的数据列表删除此车辆，确定删除吗？',
  transfer: merchantTransfer,
  agree: merchantAgreeFer,
  refuse: merchantRefuseFer,
}
