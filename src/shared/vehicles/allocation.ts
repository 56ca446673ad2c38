import type { Id } from '../../api/endpoint'
import { insertAllocationInfo } from '../../api/secondVehicle'
import type { ConfigurationItem } from '../../api/usedCar'
import { withoutCommas } from '../forms/withoutCommas'

/** What can be chosen from; everything else is an item of the seller's own. */
export const fixedItems = ['补胎套件', 'ABS系统', '手机支架', '液压离合器', '防摔胶/棒', '射灯', '水杯支架', '独立USB', '边箱', '尾箱', 'LED头灯', '行车记录仪',
  '自补液前注', '自补液后注', '护杠']

/** The two lists as the store has them. */
export const itemsOf = (items: ConfigurationItem[]) => ({
  carSetList: items.filter(({ customstate }) => customstate === 1),
  customCarSetList: items.filter(({ customstate }) => customstate === 2),
})

const isWhole = ({ allocalname, allocaldetails }: ConfigurationItem) => Boolean(allocalname.trim() && allocaldetails.trim())

export const refusedItems = (items: ConfigurationItem[]) => items.every(isWhole) ? undefined : '请填写完配置的详细信息'

/** Puts all of a vehicle's configuration items in the place of those it had. */
export function sendItems(vehicleid: Id, items: ConfigurationItem[]) {
  const whole = items.filter(isWhole)
  return insertAllocationInfo({
    vehicleid,
    allocalname: whole.map(({ allocalname }) => withoutCommas(allocalname.trim())),
    allocaldetails: whole.map(({ allocaldetails }) => withoutCommas(allocaldetails.trim())),
    customstate: whole.map(({ customstate }) => customstate),
  })
}
