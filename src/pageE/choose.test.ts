import { expect, test, vi } from 'vitest'
import { people } from '../../server/seed/people'
import { calm, front, open, screen, tap, type } from '../../tests/support/app'
import { locate } from '../platform/location'
import { openPage } from '../platform/pages'
import type { ChosenPlace } from '../shared/places/map'

const beijing = { longitude: 116.46, latitude: 39.92 }
const chengdu = { longitude: 104.06, latitude: 30.67 }

async function choosePlace(...positions: (typeof beijing | undefined)[]) {
  await open('pages/mine/mine', {}, { as: people.owner })
  locate.answers(...positions)
  const chosen = vi.fn<(place?: ChosenPlace) => void>()
  void openPage<ChosenPlace>('pageE/choose').then(chosen)
  await calm()
  return chosen
}

test('the opener gets the place under the pin', async () => {
  const chosen = await choosePlace(beijing)
  await tap('确定')
  const place = chosen.mock.calls[0]![0]!
  expect(place.address).toMatch(/^北京市.+区.+\d号$/)
  expect(place.point.longitude).toBeCloseTo(beijing.longitude, 1)
})

test('without a position a place can be searched, and picked', async () => {
  const chosen = await choosePlace(undefined)
  expect(document.body.textContent).toContain('读取当前地理位置失败')
  await tap('确定')
  expect(document.body.textContent).toContain('请先选择地理位置')
  await type('可输入检索位置', '西湖')
  await expect.poll(() => screen().queryByText('西湖区')).toBeTruthy()
  await tap('西湖区')
  expect(screen().getByText('西湖区').closest('button')!.getAttribute('aria-pressed')).toBe('true')
  await tap('确定')
  expect(chosen.mock.calls[0]![0]).toMatchObject({ name: '西湖区', address: expect.stringMatching(/^浙江省杭州市西湖区/) as string })
})

test('an address that comes after the next move is dropped, and "确定" waits for the right one', async () => {
  const answers: (() => void)[] = []
  const real = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (url.includes('/regeo')) await new Promise<void>(answer => answers.push(answer))
    return real(url, init)
  })
  const chosen = await choosePlace(beijing, chengdu)
  await tap('回到我的位置')
  await tap('确定')
  answers[0]!()
  await calm()
  expect(front().dataset.page).toBe('pageE/choose')
  expect(front().textContent).not.toContain('北京市')
  answers[1]!()
  await expect.poll(() => chosen.mock.calls[0]?.[0]?.address).toContain('成都市')
  vi.stubGlobal('fetch', real)
})
