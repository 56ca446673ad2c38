import type { GearForm } from '../../api/vehicle'
import { isAmount } from '../forms/amount'
import { withoutCommas } from '../forms/withoutCommas'
import { firstRefused } from '../forms/formChecks'

export const emptyGear = (): GearForm => ({ equipmentName: '', equipmentRent: '', equipmentBrand: '', equipmentSize: '', equipmentImg: [] })

export const isEmptyGear = (item: GearForm) => !Object.values(item).some(({ length }) => length)

/** What a piece of riding gear lacks, or nothing. */
export function refusedGear({ equipmentImg, equipmentRent, equipmentName, equipmentSize, equipmentBrand }: GearForm) {
  const texts = [equipmentName, equipmentSize, equipmentBrand]
  return firstRefused([
    [equipmentImg.length > 0, '请上传装备图片'],
    [equipmentRent.trim() !== '', '请上传装备租金'],
    [isAmount(equipmentRent.trim()), '请输入正确的装备租金'],
    [equipmentName.trim() !== '', '请上传装备名称'],
    [equipmentSize.trim() !== '', '请上传装备尺码'],
    [equipmentBrand.trim() !== '', '请上传装备品牌'],
    [texts.every(text => text.length <= 50), '装备信息不能超过50字'],
  ])
}

/** Several pieces as they travel: a list for each field. */
export function gearColumns(items: GearForm[]) {
  const column = (key: 'equipmentRent' | 'equipmentName' | 'equipmentSize' | 'equipmentBrand') =>
    items.map(item => withoutCommas(item[key].trim()))
  return {
    equipmentImgArr: items.map(item => item.equipmentImg.join()).join(';'),
    equipmentRentArr: column('equipmentRent'),
    equipmentNameArr: column('equipmentName'),
    equipmentSizeArr: column('equipmentSize'),
    equipmentBrandArr: column('equipmentBrand'),
  }
}
