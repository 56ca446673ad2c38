import { expect, test, vi } from 'vitest'
import { FileRequest } from '../../tests/support/fileRequest'
import { exchange, readJson, send } from './http'
import { sendFile } from './upload'

test('ids of 19 digits arrive whole, and only they become texts', () => {
  expect(readJson('{"id": 1234567890123456789, "at": 1622507400000, "km": 0.12345678901234567, "note": "\\"号 1234567890123456789"}')).toEqual({
    id: '1234567890123456789', at: 1622507400000, km: 0.12345678901234567, note: '"号 1234567890123456789',
  })
  expect(readJson('<html>')).toBe('<html>')
  const endless = '1234567890123456' + '"\\'.repeat(200_000) // no JSON: looking for ids in it would take minutes
  expect(readJson(endless)).toBe(endless)
})

test.each([
  ['amounts and flags as texts', '/a/vehicleDetails', { code: '200', result: { lb_vehicle_daily_rent: '240.00', lb_if_rent: '2', lb_deposit: '', lbMobile: '0138' } },
    { code: 200, result: { lb_vehicle_daily_rent: 240, lb_if_rent: 2, lb_deposit: null, lbMobile: '0138' } }],
  ['ids as numbers', '/a/vehicleDetails?id=7', { code: 200, result: [{ id: 7, lb_tenant_id: 0, lb_status: 3, vip: true, lb_name: null }] },
    { code: 200, result: [{ id: '7', lb_tenant_id: '0', lb_status: 3, vip: true, lb_name: null }] }],
  ['a count by itself', '/a/selMessageReadonlyCount', { code: 0, data: '3' }, { code: 0, data: 3 }],
  ['an id by itself', '/a/createChatRoom/sing', { code: '0', data: 601 }, { code: 0, data: '601' }],
  ['a list that is null', '/App/lbInvoice/selectTaxPointList', { code: 200, result: null }, { code: 200, result: [] }],
  ['lists that a record lacks', '/App/lbOrder/applyForRelet', { code: 200, result: { lbRidingEquipment: null } },
    { code: 200, result: { lbRidingEquipment: [], vehicleProportions: [] } }],
  ['a page without its list', '/App/lbVehicleEvaluate/selectOneCarEvaluate?page=1/2', { code: 200, result: { pageInfo: {} } },
    { code: 200, result: { pageInfo: { list: [] } } }],
  ['a page that is null beside its counts', '/App/lbVehicle/selectEmployeeByLeaseVehicle', { code: 200, result: { vehicleCount: 0, vehicleList: null } },
    { code: 200, result: { vehicleCount: 0, vehicleList: { list: [] } } }],
  ['one of chat rooms', '/KvtChatServer/api/chatRoom/getChatRoomListNew/1/10', { code: 0, data: { list: null } }, { code: 0, data: { list: [] } }],
  ['a record that is missing, and stays so,', '/App/lbOrder/applyForRelet', { code: 200, result: null }, { code: 200, result: null }],
])('%s: replies are made what the catalogue promises', async (_, url, sent, read) => {
  vi.stubGlobal('fetch', async () => Response.json(sent))
  expect((await exchange(url, {})).data).toEqual(read)
})

test('parameters go form-encoded, by GET in the address; what is not there is not sent', async () => {
  const fetch = vi.fn(async (_url: string, _init: RequestInit) => new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  const params = { ids: ['1', '2'], none: [], text: 'a&b=车', empty: '', zero: 0, unset: undefined, unknown: null }
  const encoded = 'ids=1%2C2&none=&text=a%26b%3D%E8%BD%A6&empty=&zero=0'
  await send('POST', '/a', params)
  await send('GET', '/a', params)
  await send('GET', '/a', {})
  expect(fetch.mock.calls.map(([url, { body }]) => [url, body?.toString()]))
    .toEqual([['/a', encoded], [`/a?${encoded}`, undefined], ['/a', undefined]])
})

test('a file has all the time that it needs, but is given up when nothing moves for a minute', async () => {
  vi.useFakeTimers()
  const request = Object.assign(new FileRequest(), { send: async () => {} })
  vi.stubGlobal('XMLHttpRequest', function () { return request })
  const told = vi.fn()
  const sent = sendFile('/a', new File(['1'], '1'), { progress: told })
  const outcome = sent.catch((error: unknown) => error)
  for (const loaded of [1, 2, 3, 4]) {
    await vi.advanceTimersByTimeAsync(59_000)
    request.upload.onprogress!({ loaded, total: 4 })
  }
  expect(told.mock.calls).toEqual([[0.25], [0.5], [0.75], [1]])
  await vi.advanceTimersByTimeAsync(61_000)
  expect(await outcome).toBeInstanceOf(Error)
  vi.useRealTimers()
})
