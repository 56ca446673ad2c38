import { brotliDecompressSync } from 'node:zlib'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { provinces } from '../../src/shared/places/regionTree'
import { app } from '../app'

const get = (path: string, headers: Record<string, string> = {}) => app.request(path, { headers })

interface Region { name: string; code: string; childs: Region[] }

test('the region tree has what the pickers rely on, in both forms', async () => {
  const response = await get('/regions.json', { 'accept-encoding': 'gzip, br' })
  const tree = JSON.parse(brotliDecompressSync(await response.arrayBuffer()).toString()) as Region[]
  expect(await (await get('/data/regions.json')).json()).toEqual(tree)
  expect((await get('/regions.json', { 'if-none-match': response.headers.get('etag')! })).status).toBe(304)

  expect(tree).toHaveLength(34)
  expect(tree.map(({ name }) => name)).toEqual(provinces.map(({ label }) => label))
  for (const province of tree) {
    expect(province.code).toMatch(/^\d{2}$/)
    expect(province.childs.length, province.name).toBeGreaterThan(0)
    for (const city of province.childs) {
      expect(city.code).toMatch(/^\d{4}$/)
      expect(city.childs.length, city.name).toBeGreaterThan(1)
      expect(city.childs[0]).toEqual({ name: '全部', code: `${city.code}00` })
    }
  }
  const only = (name: string) => tree.find(province => province.name === name)!.childs
  for (const name of ['北京市', '天津市', '上海市', '重庆市']) expect(only(name).map(city => city.name)).toEqual([name])
  expect(only('重庆市')[0]!.childs.map(({ name }) => name)).toEqual(expect.arrayContaining(['渝中区', '云阳县']))
  expect(provinces[0]!.children[0]!.children[0]).toEqual({ value: '0', label: '全部' })
})

test('a market picture is drawn in the size asked for; an unknown one is missing', async () => {
  const size = async (path: string) => {
    const { width, height } = await sharp(Buffer.from(await (await get(path)).arrayBuffer())).metadata()
    return [width, height]
  }
  expect(await size('/pictures/moto-street-red-1.webp')).toEqual([1200, 900])
  expect(await size('/pictures/moto-street-red-1.webp?x-oss-process=style/thumbnail_244x208')).toEqual([488, 416])
  expect((await get('/pictures/moto-street-pink-1.webp')).status).toBe(404)
})

test('a video of the seed is served in parts', async () => {
  const response = await get('/pictures/clip-1.webm', { range: 'bytes=0-3' })
  expect([response.status, response.headers.get('content-type'), Buffer.from(await response.arrayBuffer()).toString('hex')]).toEqual([206, 'video/webm', '1a45dfa3'])
  expect((await get('/pictures/clip-9.webm')).status).toBe(404)
})
