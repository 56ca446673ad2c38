import { beforeAll, expect, test } from 'vitest'
import { insertVehicleStory, insertVehicleStoryPhoto } from '../src/api/vehicle'
import { post, type Endpoint, type Id } from '../src/api/endpoint'
import { answer } from './answer'
import { app } from './app'
import { db } from './database'
import { people, seed } from './seed'
import { users, vehicles } from './tables'

beforeAll(seed)

test('neither a banned user nor forbidden words get into a story, even if the app has not asked before', async () => {
  let cookie = ''
  const ask = async ({ path }: Pick<Endpoint<never, unknown>, 'path'>, params: Record<string, string>) => {
    const response = await app.request(`/jeecg-boots/App${path}`, { method: 'POST', headers: { cookie }, body: new URLSearchParams(params) })
    cookie = response.headers.get('set-cookie') ?? cookie
    return (await response.json() as { message: string }).message
  }
  const signIn = post<{ id: Id }>('/test/in')
  answer(signIn, ({ id = '' }, asker) => asker.signIn(id))
  await ask(signIn, { id: people.rider })

  const vehicleid = db.select().from(vehicles).get()!.id
  const tell = (storydetails: string) => ask(insertVehicleStory, { vehicleid, storydetails, picture: '/pictures/a.webp' })
  expect(await tell('路上的风')).toBe('操作成功')
  expect(await tell('附近有高利贷')).toContain('高利贷')
  expect(await tell('远'.repeat(20_001))).toBe('内容不能超过20000字')
  db.update(users).set({ bannedDuration: '2099-01-01 00:00:00' }).run()
  expect(await tell('路上的风')).toBe('您已被禁言到2099-01-01 00:00:00')
  expect(await ask(insertVehicleStoryPhoto, { vehicleid, photoArr: '/pictures/a.webp' })).toContain('禁言')
  db.update(users).set({ bannedDuration: '2021-01-01 00:00:00' }).run()
  expect(await tell('又能写了')).toBe('操作成功')
})
