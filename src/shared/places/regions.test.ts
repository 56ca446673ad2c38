import { expect, test } from 'vitest'
import { pickColumns } from '../../platform/pickers'
import { regionPicker } from './pickRegion'
import { regionColumns, type RegionNode } from './regions'

const place = (name: string, childs: RegionNode[] = [], code: string | number = ''): RegionNode => ({ name, code, childs })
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

test('the picker begins where its preset says, and after that where it was left', async () => {
  const provinces = [...tree, place('浙江省', [
    place('宁波市', [place('海曙区', [], 330203)], 3302),
    place('杭州市', [place('上城区', [], 330102), place('西湖区', [], 330106)], 3301),
  ], 33)]
  let preset: string | string[] | undefined
  const pick = regionPicker(() => preset)
  const beginsAt = async (places?: string | string[], chosen?: number[]) => {
    preset = places
    pickColumns.answers(chosen)
    await pick(provinces)
    return pickColumns.asked.at(-1)![0].selected
  }
  expect(await beginsAt()).toEqual([0, 0, 0])
  expect(await beginsAt(['浙江', '杭州', '西湖'], [1, 2, 1])).toEqual([3, 1, 1])
  expect(await beginsAt(['浙江', '杭州', '西湖'])).toEqual([1, 2, 1])
  expect(await beginsAt('330106')).toEqual([3, 1, 1])
  expect(await beginsAt('3302')).toEqual([3, 1, 1]) // no code of a district
  expect(await beginsAt(['浙江', '温州', '西湖'])).toEqual([3, 0, 0])
  expect(await beginsAt('110101')).toEqual([0, 0, 0])
})
