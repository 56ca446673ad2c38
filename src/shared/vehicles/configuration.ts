import type { ConfigurationItem } from '../../api/vehicle'
import { jsonList } from '../jsonList'

const names = ['ABS系统', '手机支架', '护杠', '防摔胶/棒', '射灯', '水杯支架', '独立USB', '边箱', '尾箱', 'LED头灯', '行车记录仪', '液压离合器',
  '补胎套件', '自补液前注', '自补液后注']

/** A motorcycle's configuration by its JSON text; until its owner has set it ("null"), all is still to be chosen. */
export const configurationIn = (text = 'null'): ConfigurationItem[] =>
  (text && text !== 'null' ? jsonList<ConfigurationItem>(text) : undefined) ?? names.map(config_name => ({ select: '请选择', config_name }))
