import { eq } from 'drizzle-orm'
import { beforeAll, describe, expect, test, vi } from 'vitest'
import { chatAt, post, talk, type Id, type Page } from '../src/api/endpoint'
import { Accepted, answer } from './answer'
import { app } from './app'
import { db } from './database'
import { checkLength } from './published'
import { refuse } from './refusal'
import { page, wire } from './rows'
import { users } from './tables'

const base = '/jeecg-boots/App'
async function ask<Result>(path: string, params: Record<string, string> = {}, cookie = '') {
  const response = await app.request(path, { method: 'POST', body: new URLSearchParams(params), headers: { cookie } })
  const body = await response.json() as { code: number; message: string; result: Result }
  return { status: response.status, cookie: response.headers.get('set-cookie')?.split(';')[0] ?? '', body }
}

beforeAll(() => {
  for (let i = 1; i <= 25; i++) db.insert(users).values({ id: `t${i}`, lbNickname: `骑士${i}`, lbCity: '测试市' }).run()
})

describe('an endpoint', () => {
  test('answers with its result, a refusal, or its own message, in the envelope of its service', async () => {
    answer(post<{ id: Id }, { name: string }>('/test/record'), ({ id }) => id === '7' ? { name: '七' } : refuse('没有该记录', 506))
    answer(post<{ id: Id }, number>('/test/accepted'), () => new Accepted('已提交审核', 3))
    answer(chatAt<[Id, number], { UUID: string }, string>('test/:room/:page/5'), ({ room, page, UUID }) => `${room} ${page} ${UUID}`)
    answer(talk<void, { msg: string }>('POST', '/jeecg-boots/v3/test'), () => Response.json({ msg: 'ok' }))

    expect((await ask(`${base}/test/record`, { id: '7' })).body).toEqual({ code: 200, message: '操作成功', result: { name: '七' } })
    expect((await ask(`${base}/test/record`, { id: '8' })).body).toEqual({ code: 506, message: '没有该记录', result: null })
    expect((await ask(`${base}/test/accepted`)).body).toEqual({ code: 200, message: '已提交审核', result: 3 })
    expect((await ask('/KvtChatServer/test/12/3/5', { UUID: 'mt7' })).body).toMatchObject({ code: 0, data: '12 3 mt7' })
    expect((await ask('/jeecg-boots/v3/test')).body).toEqual({ msg: 'ok' })
  })

  test('takes a JSON body as well, and refuses what cannot be read or has no end', async () => {
    answer(post<{ id: Id; list: Id }, string>('/test/body'), ({ id, list }) => `${id}/${list}`)
    const send = (body: string, type = 'json', headers = {}) =>
      app.request(`${base}/test/body`, { method: 'POST', body, headers: { 'content-type': `application/${type}`, ...headers } })
    const form = 'x-www-form-urlencoded'
    expect(await (await send('{"id":5,"list":["a","b"]}')).json()).toMatchObject({ result: '5/a,b' })
    expect(await (await send(`${'a=&'.repeat(998)}id=5+%2B&list=%E8%BD%A6`, form)).json()).toMatchObject({ result: '5 +/车' })
    for (const body of ['{"id":', '{"id":{"toString":1}}', `[${'0,'.repeat(40_000)}0]`]) expect((await send(body)).status, body.slice(0, 30)).toBe(400)
    expect((await send('a=&'.repeat(1000), form)).status).toBe(400)
    expect((await send('id=5', form, { 'transfer-encoding': 'chunked' })).status).toBe(411)
  })

  test('takes the longest text that may be published, and tells whoever sends one without end', async () => {
    answer(post<{ text: string }, number>('/test/text'), ({ text = '' }) => checkLength(text).length)
    expect((await ask(`${base}/test/text`, { text: '车'.repeat(20_000) })).body).toMatchObject({ code: 200, result: 20_000 })
    expect((await ask(`${base}/test/text`, { text: '车'.repeat(120_000) })).body.message).toBe('内容过长，请缩短后再提交')
  })

  test('sends long lists compressed, to whoever can read them', async () => {
    answer(post<{ rows: number }, string[]>('/test/list'), ({ rows }) => Array<string>(Number(rows)).fill('骑士'))
    const encoding = async (rows: number, accepted: string) =>
      (await app.request(`${base}/test/list`, { method: 'POST', body: new URLSearchParams({ rows: String(rows) }), headers: { 'accept-encoding': accepted } }))
        .headers.get('content-encoding')
    expect([await encoding(5000, 'gzip, br'), await encoding(5000, ''), await encoding(5, 'gzip, br')]).toEqual(['gzip', null, null])
  })

  test('that nobody answers yet, or that fails, says so without details', async () => {
    const log = vi.spyOn(console, 'error').mockReturnValue()
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    answer(post<void>('/test/fault'), () => db.insert(users).values({ id: 't1', lbMobile: '13900000000' }).run())
    expect(await ask(`${base}/test/fault`)).toMatchObject({ status: 500, body: { code: 500 } })
    expect(log).toHaveBeenCalledOnce()
    expect(String(log.mock.calls)).not.toContain('13900000000')
    expect((await ask(`${base}/test/nothing`)).body).toEqual({ code: 500, message: '该功能暂未开放', result: null })
    expect((await ask('/KvtChatServer/api/nothing')).body).toMatchObject({ code: 500, data: null })
    expect(warn).toHaveBeenCalledTimes(2)
    vi.restoreAllMocks()
  })
})

test('a session acts for its own user only, until it ends', async () => {
  answer(post<{ userId: Id }>('/test/in'), ({ userId = '' }, asker) => asker.signIn(userId))
  answer(post('/test/out'), (_, asker) => asker.signOut())
  answer(post<{ userId?: Id }>('/test/sender'), ({ userId }, asker) => asker.sender(userId).id)
  answer(post<{ owner: Id }>('/test/party'), ({ owner = '' }, asker) => asker.party(owner, null).id)

  expect((await ask(`${base}/test/sender`, { userId: 't1' })).body.message).toBe('该用户不存在')
  const { cookie } = await ask(`${base}/test/in`, { userId: 't1' })
  expect((await ask(`${base}/test/sender`, {}, cookie)).body.result).toBe('t1')
  expect((await ask(`${base}/test/sender`, { userId: 't2' }, cookie)).body.message).toBe('该用户不存在')
  expect((await ask(`${base}/test/party`, { owner: 't1' }, cookie)).body.result).toBe('t1')
  expect((await ask(`${base}/test/party`, { owner: 't2' }, cookie)).body.code).toBe(500)

  const other = await ask(`${base}/test/in`, { userId: 't2' })
  db.update(users).set({ ifUserLogout: 2 }).where(eq(users.id, 't2')).run()
  expect((await ask(`${base}/test/sender`, {}, other.cookie)).body.message).toBe('该用户不存在')

  await ask(`${base}/test/out`, {}, cookie)
  expect((await ask(`${base}/test/sender`, {}, cookie)).body.message).toBe('该用户不存在')
})

test('a page of another site, or of another port, can neither read nor change anything', async () => {
  answer(post<object, null>('/test/write'), () => null)
  const statusFor = async (host: string, origin?: string) =>
    (await app.request(`${base}/test/write`, { method: 'POST', headers: { host, ...origin && { origin } } })).status
  for (const host of ['localhost:8080', '192.168.1.5:8080', 'market.example']) {
    expect([await statusFor(host), await statusFor(host, `http://${host}`)]).toEqual([200, 200])
    for (const origin of ['http://localhost:8081', 'http://localhost', 'https://other.example', `http://${host}.other.example`, 'null']) {
      expect(await statusFor(host, origin), `${origin} to ${host}`).toBe(403)
    }
  }
})

test('a page of rows is bounded, counted from its first page, and empty past the end', async () => {
  answer(post<{ no: number; size: number }, Page<{ lb_nickname: string | null; far: number }>>('/test/page'), ({ no, size }) => {
    const found = page(db.select().from(users).where(eq(users.lbCity, '测试市')).orderBy(users.createTime, users.id), no, size)
    return { ...found, list: found.list.map(({ lbNickname }) => wire(users, { lbNickname, far: 3 })) }
  })
  const rows = async (no: string, size: string) => (await ask<Page<unknown>>(`${base}/test/page`, { no, size })).body.result
  expect(await rows('2', '10')).toMatchObject({ total: 25, pages: 3, list: { length: 5 } })
  expect((await rows('0', '10')).list[0]).toEqual({ lb_nickname: '骑士1', far: 3 })
  for (const no of ['3', '1e300', 'Infinity']) expect((await rows(no, '10')).list, no).toEqual([])
  for (const size of ['0', '-5', 'x', '1e9']) expect((await rows('-1', size)).list.length, size).toBeGreaterThan(0)
})
