import { expect, test } from 'vitest'
import { circleName } from './circleName'
import { circleProvinces, circleRegion } from './circleRegions'

test.each([
  ['an interest', { circletype: 1, circlename: '周末山路' }, ['周末山路', '周末山路', '周末山路', '周末山路']],
  ['a region, whatever it is called besides', { circletype: 2, circlename: '京城摩友', cityName: '北京' }, ['北京', '北京', '北京', '北京']],
  ['a motorcycle', { circletype: 3, brandName: '鹿野', vehiclename: 'X500', modelsName: 'ADV' }, ['鹿野-X500', '鹿野 - X500', '鹿野-ADV', '鹿野']],
  ['whatever name it has, where its kind is missing', { circlename: '周末山路' }, ['周末山路', '周末山路', '周末山路', '周末山路']],
  ['a brand alone', { circletype: 3, brandName: '鹿野', vehiclename: '' }, ['鹿野', '鹿野', '鹿野', '鹿野']],
])('a circle is called after %s', (_, names, shown) => {
  const circle = { circlename: null, cityName: null, brandName: null, ...names }
  expect([circleName(circle), circleName(circle, 'wide'), circleName(circle, 'compact'), circleName(circle, 'brand')]).toEqual(shown)
})

test.each([
  ['浙江省', '杭州市', '杭州'],
  ['上海市', '上海市', '上海'],
  ['香港', '香港', '香港'],
  ['台湾', '台湾', '台湾'],
  ['四川省', '阿坝藏族羌族自治州', '阿坝藏族羌族自治州'],
  ['海南省', '琼海市', '琼海'],
])('the region %s-%s is offered and has the key %s', (province, city, areaid) => {
  expect(circleProvinces.find(({ name }) => name === province)?.cities).toContain(city)
  expect(circleRegion(province, city)).toEqual({ label: `${province}-${city}`, areaid })
})

test('every region has a key of its own', () => {
  const keys = circleProvinces.flatMap(({ name, cities }) => cities.map(city => circleRegion(name, city).areaid))
  expect(keys.length).toBeGreaterThan(340)
  expect(keys.filter((key, n) => keys.indexOf(key) !== n)).toEqual([])
})
