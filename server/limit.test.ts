import { beforeAll, expect, test, vi } from 'vitest'
import { addSingMessasge, createChatRoom } from '../src/api/chat'
import { generateOrder, selectAffirmOrder } from '../src/api/order'
import { addOrUpdateCarNotTime, insertEquipment, insertNewVehicle } from '../src/api/user'
import { writeContent } from '../src/shared/chat/chatFrames'
import { newDate } from '../src/shared/newDate'
import { bookingBill } from '../src/shared/orders/rentalPrice'
import { cookieOf, phone } from '../tests/support/phone'
import { app } from './app'
import { limit } from './limit'
import { bikes, people, seed } from './seed'
import { day } from './seed/tools'
import { blockedTimesOf } from './vehicles/terms'

// A day's work in a moment.
vi.mock(import('./limit'), async load => {
  const real = await load()
  return { ...real, dailyLimit: (most, what) => real.dailyLimit(most / 100, what) }
})

beforeAll(seed)

test('what weighs more counts more, what was taken back doesn’t, and each period begins anew', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const count = limit(10, '够了', 1000)
  const forgive = count('a', 8)
  expect(() => count('a', 3)).toThrow('够了')
  count('b', 10)
  forgive()
  count('a', 10)
  vi.setSystemTime(Date.now() + 1001)
  count('a', 10)
  vi.useRealTimers()
})

/** How often something is accepted, and what its user reads then. */
async function accepted(tryOnce: (n: number) => Promise<{ code: number; message: string }>) {
  for (let n = 0; ; n++) {
    const { code, message } = await tryOnce(n)
    if (![0, 200].includes(code)) return [n, message]
  }
}

test('nobody fills the disk alone', async () => {
  const [owner, rider] = [await phone(people.merchantA), await phone(people.rider)]
  const vehicleId = bikes.full
  expect(await accepted(() => owner(insertNewVehicle, {
    lbVehicleName: '屿风 T650', lbVehicleType: '4', lbDeposit: '6000', lbDisplacement: '648', lbVehiclePlate: '京B·12345', lbVehicleDailyRent: '320',
    lbLicensePlateTime: '2024-05-06', lbDispatchVarAddress: '西湖边', lng: 120.13, lat: 30.26, lbVehicleImgs: ['/pictures/a.webp'],
    lbVehicleDrivingLicense: '/pictures/c.webp', lbIfRentableVendibility: 1, lbUploadingEntrance: 0,
  }))).toEqual([1, '今天发布的车辆过多，请明天再试'])

  const [collectionTime, returnTime] = [day(70), day(73)]
  const { result: offer } = await rider(selectAffirmOrder, { id: vehicleId })
  const { toPay } = bookingBill(offer, { begin: newDate(collectionTime), end: newDate(returnTime), gear: [], copies: {} })
  expect(await accepted(() => rider(generateOrder, { vehicleId, type: 2, collectionTime, returnTime, practicalMoney: toPay.toFixed(2) })))
    .toEqual([2, '今天提交的订单过多，请明天再试'])

  const uuid = `mt${people.rider}`
  const content = writeContent({ type: 'text', content: '在吗' })
  const chat = async (path: string, params: object) => (await app.request(path, {
    method: 'POST', headers: { cookie: await cookieOf(people.rider) }, body: new URLSearchParams({ UUID: uuid, ...params }),
  })).json() as Promise<{ code: number; message: string; data: string }>
  const { data: chatRoomId } = await chat(createChatRoom.path, { memberuuid: `mt${people.owner}` })
  const message = { chatRoomId, chatRoomMessageSingFrom: uuid, chatRoomMessageSingContent: content }
  expect(await accepted(() => chat(addSingMessasge.path, message))).toEqual([50, '今天发送的消息过多，请明天再试'])

  const [gear, blocked] = [offer.equipmentList.length, blockedTimesOf(vehicleId).length]
  expect(await accepted(n => owner(insertEquipment, {
    vehicleId, equipmentNameArr: ['手套'], equipmentRentArr: ['0'], equipmentBrandArr: ['鹿野'], equipmentSizeArr: ['M'], equipmentImgArr: `/uploads/${n}.webp`,
  }))).toEqual([100 - gear, '每辆车最多添加100件装备'])
  expect(await accepted(n => owner(addOrUpdateCarNotTime, { vehicleId, startTime: day(100 + n), endTime: day(100 + n, '11:00') })))
    .toEqual([100 - blocked, '每辆车最多设置100个不可租时间段'])
})

test.each([
  ['of more files than the pictures of all motorcycles that one may publish', 0, 10],
  ['of large ones', 4 * 2 ** 20, 2],
])('nor with uploads: %s', async (_, weight, most) => {
  const cookie = await cookieOf(weight ? people.rider : people.owner)
  const gif = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64')
  const upload = async (...parts: Buffer[]) => {
    const body = new FormData()
    body.set('file', new File(parts.map(part => new Uint8Array(part)), 'a.gif'))
    const response = await app.request('/jeecg-boots/App/UploadFile/uploadFile', { method: 'POST', body, headers: { cookie } })
    return await response.json() as { code: number; message: string }
  }
  // What is refused takes nothing.
  for (let n = 0; n < 6; n++) expect(await upload(Buffer.alloc(3 * 2 ** 20))).toMatchObject({ message: '不支持该文件格式' })
  expect(await accepted(() => upload(gif, Buffer.alloc(weight)))).toEqual([most, '今天上传的文件过多，请明天再试'])
})
