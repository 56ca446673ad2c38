import { expect, test } from 'vitest'
import { circleRegion } from './circleRegion'

test.each([
  ['浙江省', '杭州市', '浙江省-杭州市', '杭州'],
  ['上海市', '上海市', '上海市-上海市', '上海'],
  ['香港特别行政区', '九龙', '香港-香港', '香港'],
  ['台湾省', '台北市', '台湾-台湾', '台湾'],
  ['海南省', '五指山市', '海南省-五指山市', '五指山'],
  ['湖北省', '恩施土家族苗族自治州', '湖北省-恩施土家族苗族自治州', '恩施土家族苗族自治州'],
])('a circle for %s %s', (province, city, label, areaid) => {
  expect(circleRegion({ province, city })).toEqual({ label, areaid })
})
