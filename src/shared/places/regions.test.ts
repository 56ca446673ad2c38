import { expect, test } from 'vitest'
import { regionColumns, type RegionNode } from './regions'

const place = (name: string, childs: RegionNode[] = []): RegionNode => ({ name, code: '', childs })
const cities = (province: string, count: number) =>
  Array.from({ length: count }, (_, i) => place(`${province}${i}`, [place(`${province}${i}a`), place(`${province}${i}b`)]))
const tree = [place('甲', cities('甲', 8)), place('乙', cities('乙', 3)), place('岛')]

test.each([
  ['keeps the city of the same place', [0, 5, 1], ['甲', '甲5', '甲5b']],
  ['falls back to the first city', [1, 5, 1], ['乙', '乙0', '乙0b']],
  ['lets a province without cities stand for all three', [2, 5, 1], ['岛', '岛', '岛']],
])('another province %s', (_, wanted, names) => {
  const { columns, selected } = regionColumns(tree, wanted)
  expect(columns.map((column, i) => column[selected[i]!]!.name)).toEqual(names)
})
