import { beforeEach, expect, test, vi } from 'vitest'
import { front, inPage } from '../../tests/support/app'
import { endsByPages, endsByShortPage, endsByTotal, pagedList } from './pagedList'

interface Asked {
  page: number
  city: string
  answer: (result?: { list: number[]; total?: number; pages?: number }) => void
}

let asked: Asked[]
let city: string

const cityList = (ended = endsByTotal) => inPage(() => pagedList<number, string>({
  first: 1,
  query: () => city,
  load: (page, city) => new Promise(resolve => asked.push({ page, city, answer: resolve })),
  ended,
}))

/** Answers a question, the newest as a rule. */
async function answer(result?: Parameters<Asked['answer']>[0], question = asked.at(-1)!) {
  question.answer(result)
  await new Promise(resolve => setTimeout(resolve))
}

beforeEach(() => {
  asked = []
  city = '北京市'
})

test('pages follow each other with the query of the last reload, one at a time', async () => {
  const list = await cityList()
  void list.reload()
  city = '上海市' // chosen, but not confirmed yet
  void list.more()
  await answer({ list: [1, 2], total: 3 })
  void list.more()
  void list.more()
  await answer({ list: [3], total: 3 })
  void list.more()
  expect(asked.map(({ page, city }) => [page, city])).toEqual([[1, '北京市'], [2, '北京市']])
  expect([list.rows.value, list.state.value]).toEqual([[1, 2, 3], 'ended'])
})

test('a late answer to an older query is dropped', async () => {
  const list = await cityList()
  void list.reload()
  city = '上海市'
  void list.reload()
  await answer({ list: [2], total: 9 })
  await answer({ list: [1], total: 1 }, asked[0])
  expect([list.rows.value, list.state.value, list.beside.value?.total]).toEqual([[2], 'more', 9])
})

test('a page that failed is asked for again, and what is shown stays', async () => {
  const list = await cityList()
  void list.reload()
  await answer({ list: [1], total: 2 })
  void list.more()
  await answer()
  expect([list.rows.value, list.state.value]).toEqual([[1], 'failed'])
  void list.more()
  await answer({ list: [2], total: 2 })
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 2])
  expect(list.rows.value).toEqual([1, 2])

  void list.reload() // the same question: no flash of an empty page
  expect(list.rows.value).toEqual([1, 2])
  await answer({ list: [], total: 0 })
  expect([list.rows.value, list.isEmpty.value]).toEqual([[], true])
  void list.reload()
  expect(list.isEmpty.value).toBe(true)
  city = '上海市'
  void list.reload()
  expect(list.isEmpty.value).toBe(false)
})

test('coming back to a list reads again what it shows, and keeps that while it fails', async () => {
  const list = await cityList()
  void list.refresh()
  await answer({ list: [1, 2], total: 4 })
  void list.more()
  await answer({ list: [3], total: 4 })

  void list.refresh()
  void list.more() // not while the pages before it may change
  const [one, two] = asked.slice(-2)
  expect([one!.page, two!.page]).toEqual([1, 2])
  await answer({ list: [4, 5], total: 4 }, two)
  expect(list.rows.value).toEqual([1, 2, 3])
  await answer({ list: [7, 1], total: 4 }, one)
  expect([list.rows.value, list.state.value]).toEqual([[7, 1, 4, 5], 'ended'])

  void list.refresh()
  await answer({ list: [7], total: 1 }, asked.at(-2))
  await answer()
  expect([list.rows.value, list.state.value]).toEqual([[7, 1, 4, 5], 'ended'])
  void list.refresh() // most rows are gone
  await answer({ list: [7], total: 1 }, asked.at(-2))
  await answer({ list: [], total: 1 })
  expect([list.rows.value, list.state.value]).toEqual([[7], 'ended'])
})

test.each([
  ['its rows reach the total', endsByTotal, { list: [1, 2], total: 2 }, { list: [1, 2], total: 3 }],
  ['its last page has come', endsByPages(1), { list: [1], pages: 1 }, { list: [1], pages: 2 }],
  ['a page is short', endsByShortPage(2), { list: [1] }, { list: [1, 2] }],
])('a list ends when %s', async (_, ended, last, notLast) => {
  const list = await cityList(ended)
  for (const [result, state] of [[last, 'ended'], [notLast, 'more']] as const) {
    void list.reload()
    await answer(result)
    expect(list.state.value).toBe(state)
  }
})

test('taps on rows rest while one has come to the place of another, and not when rows follow or another list comes', async () => {
  const list = await inPage(() => pagedList<{ id: number }, string>({
    first: 1, query: () => city, load: () => Promise.resolve({ list: rows.map(id => ({ id })) }), ended: () => true, key: ({ id }) => id,
  }))
  const scroller = front().querySelector('.page-scroller')!
  const [button, row] = ['button', 'p'].map(tag => scroller.appendChild(document.createElement(tag)))
  const tapped = vi.fn()
  scroller.addEventListener('click', tapped)
  let rows = [1, 2, 3]
  function counts(target = row!) {
    tapped.mockClear()
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX: target === button ? 50 : 0 }))
    return tapped.mock.calls.length === 1
  }
  async function rowCounts(next: number[]) {
    rows = next
    await list.reload()
    return counts()
  }
  expect(await rowCounts([1, 2])).toBe(true)
  expect(await rowCounts([1, 2, 3])).toBe(true)
  city = '上海市'
  expect(await rowCounts([7, 8])).toBe(true)
  expect([await rowCounts([8]), counts(button)]).toEqual([false, true]) // the button still stands where it stood
  await new Promise(resolve => setTimeout(resolve, 410))
  expect(await rowCounts([8])).toBe(true)
})

test.each([
  ['with', ({ id }: { id?: number }) => id, [{ id: 1 }, {}, {}, { id: 2 }]],
  ['without', undefined, [{ id: 1 }, {}, {}, { id: 1 }, { id: 2 }]],
])('a back end that repeats its last page has no more, and one that tells no ids loses no row: a list %s a key', async (_, key, all) => {
  const load = vi.fn((page: number) => Promise.resolve({ list: [[{ id: 1 }, {}, {}], [{ id: 1 }, { id: 2 }]][page] ?? [{ id: 1 }, { id: 2 }] }))
  const list = await inPage(() => pagedList<{ id?: number }, void>({ first: 0, query: () => {}, load, ended: () => false, key }))
  await list.reload()
  for (let n = 0; n < 9; n++) await list.more()
  expect([list.rows.value, list.state.value, load.mock.calls.length]).toEqual([all, 'ended', 7])
  await list.refresh()
  expect([list.rows.value, list.state.value]).toEqual([all, 'ended'])
})

test('a list goes on after rows that have pushed on more than a page of it', async () => {
  let all = Array.from({ length: 12 }, (_, id) => ({ id }))
  const load = (page: number) => Promise.resolve({ list: all.slice(page * 2, page * 2 + 2), total: all.length })
  const list = await inPage(() => pagedList<{ id: number }>({ load, ended: endsByTotal, key: ({ id }) => id }))
  await list.reload()
  await list.more()
  all = [{ id: 20 }, { id: 21 }, { id: 22 }, ...all]
  for (let n = 0; n < 9; n++) await list.more()
  expect([list.rows.value.length, list.state.value]).toEqual([12, 'ended'])
})
