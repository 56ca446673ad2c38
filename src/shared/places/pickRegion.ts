import { showSlowLoading, toast } from '../../platform/dialogs'
import { topPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { useStore } from '../../store'
import { loadRegions, regionColumns, selectionOf, type RegionNode } from './regions'

/**
 * Lets the user choose a province, city and district; opened again, it stands where it was left. A new `preset`, three
 * names or a code of six digits, comes before that.
 */
export function regionPicker(preset: () => string | string[] | undefined = () => undefined) {
  let multiIndex = [0, 0, 0]
  let applied = ''

  return async (regions?: RegionNode[]) => {
    const page = topPage.value
    const tree = regions ?? useStore().CHINA_REGIONS ?? await loadRegions().finally(showSlowLoading())
    if (topPage.value !== page) return undefined
    if (!tree) return void toast('网络连接失败')
    const places = preset()
    if (places?.length === (typeof places === 'string' ? 6 : 3) && String(places) !== applied) {
      applied = String(places)
      multiIndex = selectionOf(places, tree)
    }
    const named = (wanted: number[]) => {
      const { columns, selected } = regionColumns(tree, wanted)
      return { columns: columns.map(column => column.map(({ name }) => name)), selected }
    }
    const confirmed = await pickColumns({
      ...named(multiIndex),
      turned: (_column, _index, picker) => Object.assign(picker, named(picker.selected)),
    })
    if (!confirmed) return undefined
    const { columns, selected } = regionColumns(tree, confirmed)
    multiIndex = selected
    return columns.map((column, i) => column[selected[i]!]!)
  }
}
