import { jsonList } from '../../shared/jsonList'

export interface ConfigItem {
  config_name: string
  select: string
}

const unset = ['ABS系统', '手机支架', '护杠', '防摔胶/棒', '射灯', '水杯支架', '独立USB', '边箱', '尾箱', 'LED头灯', '行车记录仪', '液压离合器',
  '补胎套件', '自补液前注', '自补液后注'].map(config_name => ({ config_name, select: '无' }))

/** The equipment as renters read it: what the owner has not chosen counts as missing. "null" = never set. */
export function shownItems(carSet = 'null'): ConfigItem[] {
  const items = carSet && carSet !== 'null' ? jsonList<ConfigItem>(carSet) : undefined
  return items?.map(item => item.select === '请选择' ? { ...item, select: '无' } : item) ?? unset
}

export const otherText = (otherSet = 'null') => otherSet === 'null' ? '无' : otherSet
