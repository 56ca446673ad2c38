import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, front, open, screen, tap, type } from '../../../tests/support/app'
import { confirm } from '../../platform/dialogs'
import { openPage, topPage } from '../../platform/pages'
import { store, stored } from '../../platform/storage'
import { useStore } from '../../store'
import { withSearch } from './searchHistory'

test('a keyword goes with the place to the list of vehicles, which takes the place of the search', async () => {
  await open('pages/index/search')
  useStore().SET_REGION({ provinceL: '浙江省', cityL: '杭州市', count: '', jD: 120.13, wD: 30.26 })
  await type('寻找心仪的好车', ' 复古 ')
  fireEvent.submit(front().querySelector('form')!)
  await calm()
  expect(topPage.value).toMatchObject({ path: 'pageA/hotRent/hotRent' })
  expect(topPage.value?.query).toEqual({
    concentText: '复古', curremtProvince: '浙江省', currentCity: '杭州市', lng: '120.13', lat: '30.26', type: '1',
  })
  expect(stored('search_histories')).toEqual(['复古'])
})

test('an earlier search is a tap away, until the history is cleared', async () => {
  await open('pages/webview')
  store('search_histories', ['踏板', '跑车'])
  void openPage('pages/index/search')
  await calm()
  confirm.answers(false, true)
  await tap('清空搜索历史')
  expect(stored('search_histories')).toEqual(['踏板', '跑车'])
  await tap('跑车')
  expect(topPage.value?.query).toEqual({ concentText: '跑车', type: '1' })

  void openPage('pages/index/search')
  await calm()
  await tap('清空搜索历史')
  expect(screen().queryByText('搜索历史')).toBeNull()
  expect(stored('search_histories')).toBeUndefined()
})

test.each([
  ['a new one is the first', 'c', ['a', 'b'], ['c', 'a', 'b']],
  ['a known one moves to the front', 'b', ['a', 'b'], ['b', 'a']],
  ['an empty one adds nothing', '', ['a', 'b'], ['a', 'b']],
  ['the 21st pushes the oldest out', 'z', [...'abcdefghijklmnopqrst'], [...'zabcdefghijklmnopqrs']],
])('search history: %s', (_, keyword, before, after) => {
  expect(withSearch(keyword, before)).toEqual(after)
})
