import { fireEvent } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { calm, fails, front, open, refusal, screen, sentTo, shownPage, tap, toEnd, type } from '../../../tests/support/app'
import { queryProducts, queryTwoclassify } from '../../api/mall'
import { openPage, retry } from '../../platform/pages'

const names = () => [...front().querySelectorAll('.product-tile h3')].map(name => name.textContent.replace('平台自营', ''))
const pressed = () => [...front().querySelectorAll('[aria-pressed=true]')].map(choice => choice.textContent)
const asked = () => sentTo(queryProducts).map(({ pageNum, stairclassifyId, twoclassifyId, productName }) => [pageNum, stairclassifyId, twoclassifyId, productName].join())

test('categories and a search lead to a product, for visitors, too', async () => {
  await open('pageF/home/home')
  expect([asked(), pressed(), names().length]).toEqual([['0,,,'], ['全部'], 10])
  await toEnd()
  expect(new Set(names()).size).toBe(20)

  await tap('手套靴子')
  expect([pressed(), names()[0]]).toEqual([['手套靴子', '手套'], '暮野 夏季短款骑行手套'])
  expect(names().every(name => name.includes('手套'))).toBe(true)
  await tap('骑行靴')
  expect(pressed()).toEqual(['手套靴子', '骑行靴'])

  await type('请输入您要搜索的商品', '砾石')
  await tap('头盔') // what is typed counts
  const found = names()
  expect([pressed(), found]).toEqual([['头盔', '全盔'], []])
  expect(front().textContent).toContain('暂无数据~')
  await tap('全部')
  expect([pressed(), names().length > 3, names().every(name => name.startsWith('砾石'))]).toEqual([['全部'], true, true])

  openPage.answers(undefined)
  await type('请输入您要搜索的商品', '风镜')
  fireEvent.keyDown(screen().getByPlaceholderText('请输入您要搜索的商品'), { key: 'Enter' })
  await calm()
  await tap(screen().getByRole('link'))
  expect(openPage.asked).toEqual([['pageF/shopDetail/shopDetail', { id: '7008', twoId: expect.stringMatching(/^\d+$/) as string }]])
})

test('one page more is asked for than there are; a long name is cut; a category without a second level shows all that it has', async () => {
  const product = { id: '1', lbTwoclassifyId: '', lbProductName: '一'.repeat(21), lbProductCoverimg: '', lbBrand: '', ifNewProduct: 2, lbIfPostage: 2, productMoney: 1, lbPayNum: 0 }
  await open('pageF/home/home')
  fails(queryProducts, { body: { code: 200, message: '', result: { list: [product, { ...product, id: '2', lbProductName: '二'.repeat(20) }], pages: 1 } } })
  await tap('养护用品')
  expect(names()).toEqual([`${'一'.repeat(20)}...`, '二'.repeat(20)])
  await toEnd()
  await toEnd()
  expect([pressed(), asked().slice(1).map(query => query[0])]).toEqual([['养护用品'], ['0', '1']])
})

test('whoever goes on before the categories have come sees what was tapped last', async () => {
  await open('pageF/home/home')
  screen().getByText('头盔').click()
  await tap('全部')
  expect([pressed(), names().length]).toEqual([['全部'], 10])
  await tap('头盔')
  fails(queryTwoclassify, 'offline')
  fails(queryProducts, 'offline')
  await tap('骑行服')
  expect(pressed()).toEqual(['骑行服'])
  fails(queryTwoclassify)
  fails(queryProducts)
  await tap('加载失败，点击重试')
  expect([pressed(), names().length]).toEqual([['骑行服', '夹克'], 2])
})

test('any button for another try asks once for the products and the chips of their category', async () => {
  const both = [queryTwoclassify, queryProducts]
  await open('pageF/home/home')
  for (const endpoint of both) fails(endpoint, 'offline')
  await tap('骑行服')
  for (const endpoint of both) fails(endpoint)
  const before = sentTo(queryTwoclassify).length
  retry()
  await calm()
  expect([pressed(), sentTo(queryTwoclassify).length - before]).toEqual([['骑行服', '夹克'], 1])
})

test('the page of all categories leads to the products of one', async () => {
  await open('pageF/classify/classify')
  await tap('手套靴子')
  fails(queryTwoclassify, refusal('稍后再试'))
  await tap('箱包')
  expect(front().textContent).toContain('稍后再试')
  fails(queryTwoclassify)
  await tap('手套靴子')
  await tap('骑行靴')
  expect([shownPage(), names().every(name => name.includes('靴')), names().length > 0]).toEqual(['pageF/shopList/shopList', true, true])
  await type('请输入您要搜索的商品', '不存在')
  await tap('搜索')
  expect(names()).toEqual([])
  expect(asked().at(-1)).toMatch(/^0,\d+,\d+,不存在$/)
})
