import { markRaw } from 'vue'
import { config, isSecure } from '../../config'
import { useStore } from '../../store'

/** A province, city or district of the downloaded tree. */
export interface RegionNode {
  name: string
  /** Two digits for a province, four for a city, six for a district. */
  code: string | number
  childs?: RegionNode[]
}

/** The region tree, a static file on the API host. The operator serves it over plain HTTP. */
const regionFile = `${isSecure ? config.svcUrl : config.svcUrl.replace(/^https:/, 'http:')}/regions.json`

/** Loads the tree for a page and for the store; nothing when it can't be had. The page then works without a picker. */
export async function loadRegions(file = regionFile): Promise<RegionNode[] | undefined> {
  try {
    const response = await fetch(file, { signal: AbortSignal.timeout(60_000) })
    const tree: unknown = await response.json()
    if (!Array.isArray(tree) || !tree.length) return undefined
    return useStore().CHINA_REGIONS = markRaw(tree as RegionNode[])
  } catch (error) {
    console.warn('no region tree', error)
    return undefined
  }
}

/** A place without parts stands for its part, too. */
const partsOf = (place: RegionNode) => place.childs?.length ? place.childs : [place]

/**
 * The columns of provinces, cities and districts that go with the selected places. A place that its column doesn't have
 * becomes the first, so that every selection has its node.
 */
export function regionColumns(provinces: RegionNode[], wanted: number[]) {
  const columns: RegionNode[][] = []
  const selected: number[] = []
  let column = provinces
  for (const place of wanted) {
    const found = place < column.length ? place : 0
    columns.push(column)
    selected.push(found)
    column = partsOf(column[found]!)
  }
  return { columns, selected }
}

/** Where places stand in their columns, given by three names or by a district's code. One that the tree doesn't have is the first. */
export function selectionOf(places: string | string[], provinces: RegionNode[]) {
  let column = provinces
  return [0, 1, 2].map(level => {
    const found = column.findIndex(({ name, code }) =>
      typeof places === 'string' ? String(code) === places.slice(0, 2 * level + 2) : name.includes(places[level]!))
    column = column[found]?.childs ?? []
    return Math.max(found, 0)
  })
}
