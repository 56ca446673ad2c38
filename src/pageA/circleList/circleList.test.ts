import { expect, test } from 'vitest'
import { front, open, screen, sentTo, tap } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import { selectBdCircleList } from '../../api/circle'
import { run, front as frontPage } from '../../platform/stack/pageStack'

const heads = () => [...front().querySelectorAll('.filter-item')].map(head => head.textContent.trim())
const highlighted = () => front().querySelector('.filter-panel [aria-pressed=true]')?.textContent.trim()
const order = { friendsNum: '', textNum: '', modelsid: '', displacement: '' }

test('only what "确定" has confirmed counts, and each panel opens with it', async () => {
  await open('pageA/circleList/circleList', { title: '鹿野', id: '3' }, { as: people.rider })
  expect([heads(), screen().getByRole('heading', { level: 1 }).textContent]).toEqual([['智能排序', '类型', '排量'], '鹿野'])

  await tap('排量')
  expect(highlighted()).toBe('不限')
  await tap('1000cc以上')
  await tap('智能排序')
  expect(highlighted()).toBe('智能排序')
  await tap('内容数最多')
  run(frontPage.value, 'show')
  await tap('确定')
  await tap('排量')
  expect(highlighted()).toBe('不限')
  await tap('1000cc以上')
  await tap('确定')
  await tap('类型')
  expect(highlighted()).toBe('不限')
  await tap('ADV')
  await tap('确定')
  expect(heads()).toEqual(['内容数最...', 'ADV', '1000...'])
  await tap('1000...')
  expect(highlighted()).toBe('1000cc以上')
  await tap('不限')
  await tap('确定')

  expect(sentTo(selectBdCircleList)).toEqual([
    order, order, { ...order, textNum: '1' }, { ...order, textNum: '1', displacement: '1000cc以上' },
    { ...order, textNum: '1', displacement: '1000cc以上', modelsid: '3' }, { ...order, textNum: '1', modelsid: '3' },
  ].map(query => ({ userid: people.rider, brandid: '3', page: '0', size: '10', ...query })))
})

test('a circle that has just been joined says so before it opens', async () => {
  await open('pageA/circleList/circleList', { title: '鹿野', id: '3' }, { as: people.rider })
  const row = () => screen().getByText('鹿野-X500').closest('article')!
  await tap(row().querySelector('button')!)
  expect(row().textContent).toContain('已加入')
})
