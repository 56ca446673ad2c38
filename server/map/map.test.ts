import sharp from 'sharp'
import { expect, test } from 'vitest'
import { app } from '../app'
import { places } from '../places'

test('the map service answers as the real one, which gives an empty list for what there is not', async () => {
  const component = async (location: string) => {
    const reply = await (await app.request(`/v3/geocode/regeo?key=&location=${location}`)).json() as { regeocode: { addressComponent: object } }
    return reply.regeocode.addressComponent
  }
  const centre = (district: string) => places.filter(place => place.district === district).map(({ lng, lat }) => `${lng},${lat}`)[0]!
  expect(await component(centre('海淀区'))).toMatchObject({ province: '北京市', city: [], district: '海淀区' })
  expect(await component(centre('西湖区'))).toMatchObject({ province: '浙江省', city: '杭州市', district: '西湖区' })
  expect(await component('116.46104,39.00407'), 'where the app falls back to').toMatchObject({ province: '北京市', city: [], district: '大兴区' })
  expect(await component('87,43')).toMatchObject({ province: [], city: [], district: [] })
  const names = async (query: string) => (await (await app.request(`/v3/place/${query}`)).json() as { pois: { name: string; cityname: string }[] }).pois
  expect((await names('text?keywords=西湖'))[0]).toMatchObject({ name: '西湖区', cityname: '杭州市' })
  expect((await names(`text?keywords=西湖${'+区'.repeat(50)}+nowhere`)).length, 'of an endless search the start counts').toBeGreaterThan(0)
  expect((await names('text?keywords=地铁站&city=成都市'))[0]!.cityname).toBe('成都市')
  expect(await names(`around?location=${centre('海淀区')}&radius=1000`)).toHaveLength(20)
  const picture = await app.request('/v3/staticmap?location=116.44,39.92&zoom=15&size=300*99999')
  expect(await sharp(Buffer.from(await picture.arrayBuffer())).metadata()).toMatchObject({ format: 'svg', width: 300, height: 1024 })
})
