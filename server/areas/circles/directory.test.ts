import { eq } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import {
  selectBdCircleList, selectBrandList, selectHotCircleList, selectItCircleList, selectMsCircleList, selectRlCircleList,
  type Circle,
} from '../../../src/api/circle'
import { circleName } from '../../../src/shared/circles/circleName'
import { join } from '../../circles'
import { letterOf } from '../../circles/letters'
import { db } from '../../database'
import { clubs, people, seed } from '../../seed'
import { vehicleBrands } from '../../tables'

let rider: Awaited<ReturnType<typeof phone>>

beforeAll(async () => {
  seed()
  rider = await phone(people.rider)
})

const page = { page: 0, size: 999 }
const names = (list: Circle[]) => list.map(circle => circleName(circle))

test('every tab finds circles by the name that its rows show', async () => {
  const hot = async (synthesis: string) => names((await rider(selectHotCircleList, { ...page, synthesis })).result.list)
  expect([await hot('咖啡'), await hot(' 杭州 '), await hot('x500'), await hot('京城摩友'), await hot('%')]).toEqual([['咖啡骑士'], ['杭州'], ['鹿野-X500'], [], []])
  expect(names((await rider(selectItCircleList, { ...page, circlename: '250' })).result.list)).toEqual(['250小排量'])
  const { hotPageInfo, sourceList } = (await rider(selectRlCircleList, { page: 0, size: 2, areaid: '州' })).result
  expect([names(hotPageInfo.list), hotPageInfo.total]).toEqual([names(sourceList), 2])
  const found = (await rider(selectMsCircleList, { ...page, brandid: '鹿野' })).result
  expect([names(found.hotPageInfo.list).sort(), found.sourceList.map(brand => [brand.lbName, brand.brandPinYin])])
    .toEqual([['鹿野-X300', '鹿野-X500'], [['鹿野', 'l']]])
})

test('the largest stand first, and a city leaves out those of others', async () => {
  const { list } = (await rider(selectHotCircleList, page)).result
  const sizes = list.map(({ countNum }) => countNum)
  expect(sizes).toEqual([...sizes].sort((a, b) => b - a))
  const here = (await rider(selectHotCircleList, { ...page, city: '上海' })).result.list
  expect(here.filter(({ circletype }) => circletype === 2).map(({ cityName }) => cityName)).toEqual(['上海'])
  expect(here.filter(({ circletype }) => circletype !== 2)).toHaveLength(list.filter(({ circletype }) => circletype !== 2).length)
})

const brand = (name: string) => db.select().from(vehicleBrands).where(eq(vehicleBrands.lbName, name)).get()!.id

test.each([
  ['任何排量', '鹿野', {}, ['鹿野-X300', '鹿野-X500']],
  ['不限', '鹿野', { displacement: '不限', modelsid: '0' }, ['鹿野-X300', '鹿野-X500']],
  ['250～500cc', '鹿野', { displacement: '250～500cc' }, ['鹿野-X300', '鹿野-X500']],
  ['50~150cc', '岚驰', { displacement: '50~150cc' }, []],
  ['1000cc以上', '屿风', { displacement: '1000cc以上' }, ['屿风-T1250']],
  ['跑车', '苍隼', { modelsid: '2' }, ['苍隼-R600']],
  ['街车', '苍隼', { modelsid: '1' }, []],
])('a brand’s circles for %s', async (_, name, asked, expected) => {
  const { list } = (await rider(selectBdCircleList, { ...page, brandid: brand(name), ...asked })).result
  expect(names(list).sort()).toEqual(expected)
})

test('a brand’s circles are sorted by members or by posts', async () => {
  const sorted = async (more: object) => (await rider(selectBdCircleList, { ...page, brandid: brand('鹿野'), ...more })).result.list.map(({ id }) => id)
  const [most, least] = [clubs.model, '5204'] as const
  for (const userid of Object.values(people)) join(least, userid)
  expect([await sorted({ textNum: '1' }), await sorted({ friendsNum: '1' })]).toEqual([[most, least], [least, most]])
})

test('a brand is found by its whole name only', async () => {
  const find = async (brandname: string) => (await rider(selectBrandList, { brandname })).result.length
  expect([await find('铁雀'), await find(' 铁雀 '), await find('铁'), await find('')]).toEqual([1, 1, 0, 0])
})

test.each(Object.entries({
  厦门: 'x', 长沙: 'c', 长途摩旅: 'c', 重庆: 'c', 重机俱乐部: 'z', 六安: 'l', 阿坝藏族羌族自治州: 'a', 鄂尔多斯: 'e', 女骑士联盟: 'n', 中山: 'z',
  ADV爱好者: 'a', '250小排量': 'x', '“老”车': 'l', 1314: '', '': '',
}))('%s stands under “%s”', (name, letter) => {
  expect(letterOf(name)).toBe(letter)
})
