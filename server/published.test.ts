import { beforeAll, expect, test } from 'vitest'
import { insertVehicleStory, insertVehicleStoryPhoto } from '../src/api/vehicle'
import { phone } from '../tests/support/phone'
import { db } from './database'
import { people, seed } from './seed'
import { users, vehicles } from './tables'

beforeAll(seed)

test('neither a banned user nor forbidden words get into a story, even if the app has not asked before', async () => {
  const rider = await phone(people.rider)
  const vehicleid = db.select().from(vehicles).get()!.id
  const tell = async (storydetails: string) => (await rider(insertVehicleStory, { vehicleid, storydetails, picture: ['/pictures/a.webp'] })).message
  expect(await tell('路上的风')).toBe('操作成功')
  expect(await tell('附近有高利贷')).toContain('高利贷')
  expect(await tell('远'.repeat(20_001))).toBe('内容不能超过20000字')
  db.update(users).set({ bannedDuration: '2099-01-01 00:00:00' }).run()
  expect(await tell('路上的风')).toBe('您已被禁言到2099-01-01 00:00:00')
  expect((await rider(insertVehicleStoryPhoto, { vehicleid, photoArr: ['/pictures/a.webp'] })).message).toContain('禁言')
  db.update(users).set({ bannedDuration: '2021-01-01 00:00:00' }).run()
  expect(await tell('又能写了')).toBe('操作成功')

  const flood = await Promise.all(Array.from({ length: 30 }, () => tell('刷屏')))
  expect(flood.at(-1)).toBe('操作过于频繁，请稍后再试')
})
