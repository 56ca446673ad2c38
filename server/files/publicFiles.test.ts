import { brotliDecompressSync } from 'node:zlib'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { provinces } from '../../src/shared/places/regionTree'
import { app } from '../app'
import { places } from '../places'

const get = (path: string, headers: Record<string, string> = {}) => app.request(path, { headers })

interface Region { name: string; code: string; childs: Region[] }

it('the region tree has what the pickers rely on, in both forms', async () => {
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

it('the map service answers as the real one, which gives an empty list for what there is not', async () => {
  const component = async (location: string) => {
    const reply = await (await get(`/v3/geocode/regeo?key=&location=${location}`)).json() as { regeocode: { addressComponent: object } }
    return reply.regeocode.addressComponent
  }
  const centre = (district: string) => places.filter(place => place.district === district).map(({ lng, lat }) => `${lng},${lat}`)[0]!
  expect(await component(centre('海淀区'))).toMatchObject({ province: '北京市', city: [], district: '海淀区' })
  expect(await component(centre('西湖区'))).toMatchObject({ province: '浙江省', city: '杭州市', district: '西湖区' })
  expect(await component('87,43')).toMatchObject({ province: [], city: [], district: [] })
  const names = async (query: string) => (await (await get(`/v3/place/${query}`)).json() as { pois: { name: string; cityname: string }[] }).pois
  expect((await names('text?keywords=西湖'))[0]).toMatchObject({ name: '西湖区', cityname: '杭州市' })
  expect((await names('text?keywords=地铁站&city=成都市'))[0]!.cityname).toBe('成都市')
  expect(await names(`around?location=${centre('海淀区')}&radius=1000`)).toHaveLength(20)
  const picture = await get('/v3/staticmap?location=116.44,39.92&zoom=15&size=300*99999')
  expect(await sharp(Buffer.from(await picture.arrayBuffer())).metadata()).toMatchObject({ format: 'svg', width: 300, height: 1024 })
})

it('a market picture is drawn in the size asked for; an unknown one is missing', async () => {
  const size = async (path: string) => {
    const { width, height } = await sharp(Buffer.from(await (await get(path)).arrayBuffer())).metadata()
    return [width, height]
  }
  expect(await size('/pictures/moto-street-red-1.webp')).toEqual([1200, 900])
  expect(await size('/pictures/moto-street-red-1.webp?x-oss-process=style/thumbnail_244x208')).toEqual([488, 416])
  expect((await get('/pictures/moto-street-pink-1.webp')).status).toBe(404)
})
