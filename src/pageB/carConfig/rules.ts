import type { ConfigurationItem } from '../../api/vehicle'
import { configurationIn } from '../../shared/vehicles/configuration'

/** The equipment as renters read it: what the owner has not chosen counts as missing. */
export const shownItems = (carSet?: string): ConfigurationItem[] =>
  configurationIn(carSet).map(item => item.select === '请选择' ? { ...item, select: '无' } : item)

export const otherText = (otherSet = 'null') => otherSet === 'null' ? '无' : otherSet
