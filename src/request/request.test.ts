import { expect, test } from 'vitest'
import { calm, fails, inPage, shownPage } from '../../tests/support/app'
import { answer } from '../../server/answer'
import { people } from '../../server/seed/people'
import { del, get, head, options, post, put, talk, type Reply } from '../api/endpoint'
import { ifUserLogout } from '../api/user'
import { toast } from '../platform/dialogs'
import { accepted, acceptedTalk, arrived } from '../shared/reply'
import { licenceReview } from '../shared/refusals'

const save = post<void>('/test/save')
const look = post<{ userId: string } | { userid: string }>('/test/look')
const feed = talk<void, Reply<string>>('GET', '/test/feed')

const told = () => toast.asked.splice(0).map(([text]) => text)
const says = (code: number, message: string, status = 200) => ({ status, body: { code, message, result: null } })

test.each([
  { fault: says(500, '余额不足'), client: [], code: 500 },
  { fault: says(101, '已注销'), client: ['已注销'], code: 101 },
  { fault: says(1, licenceReview, 500), client: [], code: 1 },
  { fault: { status: 404 }, client: ['404 Not Found'] },
  { fault: { status: 502, body: '<html>' }, client: ['网络连接失败'] },
  { fault: { status: 200, body: '<html>' }, client: ['网络连接失败'] },
  { fault: 'offline' as const, client: ['网络连接失败'] },
])('the main client tells $client after $fault', async ({ fault, client, code }) => {
  fails(save, fault)
  expect((await arrived(save()))?.code).toBe(code)
  expect(told()).toEqual(client)
})

test('a refusal is shown once, by the client or by the page, and a quiet page leaves it out', async () => {
  for (const code of [500, 101]) {
    fails(save, says(code, '不行'))
    expect(await accepted(save())).toBeUndefined()
    expect(told()).toEqual(['不行'])
  }
  fails(save, { body: { code: 500, message: null, result: null } })
  await accepted(save())
  expect(told()).toEqual(['操作失败'])
  fails(save, says(500, '不行'))
  await accepted(save(), { quiet: true })
  expect(told()).toEqual([])
})

test('the back end no longer knows the user: the sign-in page opens, once for all requests', async () => {
  await inPage(() => {})
  fails(save, says(500, '该用户不存在'))
  await Promise.all([accepted(save()), accepted(save())])
  await calm()
  expect(told()).toEqual(['未登录', '未登录'])
  expect(shownPage()).toBe('pages/login/APPlogin')
  const pages = document.querySelectorAll('.page').length
  await accepted(save())
  await calm()
  expect(document.querySelectorAll('.page')).toHaveLength(pages)
})

test('nobody is signed out because somebody else is unknown', async () => {
  await inPage(() => {}, { as: people.rider })
  fails(look, says(500, '该用户不存在'))
  await accepted(look({ userId: people.owner }))
  await accepted(look({ userid: people.owner }))
  await calm()
  expect([told(), shownPage()]).toEqual([['该用户不存在', '该用户不存在'], 'pages/index/index'])
  await accepted(look({ userid: people.rider }))
  await calm()
  expect([told(), shownPage()]).toEqual([['未登录'], 'pages/login/APPlogin'])

  await inPage(() => {}, { as: people.rider })
  fails(ifUserLogout, { body: { code: 200, message: '', result: { ifUserLogout: 2 } } }) // the session has ended
  await accepted(look({ userId: people.owner }))
  await calm()
  expect(shownPage()).toBe('pages/login/APPlogin')
})

test('the talk client hands over every reply and reports only that none came', async () => {
  fails(feed, { status: 500, body: '<html>' })
  expect(await feed()).toMatchObject({ statusCode: 500, data: '<html>' })
  expect(told()).toEqual([])

  fails(feed, says(500, '暂无车辆'))
  expect(await acceptedTalk(feed())).toBeUndefined()
  expect(told()).toEqual(['暂无车辆'])

  fails(feed, 'offline')
  expect(await acceptedTalk(feed())).toBeUndefined()
  expect(told()).toEqual(['网络连接失败'])
})

test('every method brings its parameters, and all but HEAD an answer', async () => {
  const results = []
  for (const declare of [get, post, put, del, options, head]) {
    const endpoint = declare<{ id: string }>('/test/method')
    const asked: unknown[] = []
    answer(endpoint, ({ id }) => { asked.push(id); return null })
    results.push([endpoint.method, (await accepted(endpoint({ id: '7' })))?.code, ...asked])
  }
  expect(results).toEqual(['GET', 'POST', 'PUT', 'DELETE', 'OPTIONS', 'HEAD'].map(method => [method, 200, '7']))
  expect(told()).toEqual([])
})
