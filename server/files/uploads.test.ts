import sharp from 'sharp'
import { beforeAll, describe, expect, test } from 'vitest'
import { cookieOf } from '../../tests/support/phone'
import { app } from '../app'
import { db } from '../database'
import { orders, users } from '../tables'
import { storedPictures } from './uploads'

const base = '/jeecg-boots/App'
const cookies: Record<string, string> = {}

beforeAll(async () => {
  for (const id of ['101', '102', '103']) {
    db.insert(users).values({ id }).run()
    cookies[id] = await cookieOf(id)
  }
})

async function upload(data: Buffer, path = 'uploadFile', cookie = cookies['101']!, otherParts = 0) {
  const body = new FormData()
  for (let n = 0; n < otherParts; n++) body.append('', '')
  body.set('file', new File([new Uint8Array(data)], '../../照片.html'))
  const response = await app.request(`${base}/UploadFile/${path}`, { method: 'POST', body, headers: { cookie } })
  return await response.json() as { code: number; message: string; result: string }
}

const fetched = (path: string, headers: Record<string, string> = {}) => app.request(path, { headers })
const picture = async (response: Response) => sharp(Buffer.from(await response.arrayBuffer())).metadata()

/** A phone's photo: held upright, but stored lying, with the place in it. */
const photo = () => sharp({ create: { width: 900, height: 600, channels: 3, background: '#a33' } })
  .jpeg().withExif({ IFD3: { GPSLatitude: '39/1 54/1 0/1' } }).withMetadata({ orientation: 6 }).toBuffer()

function animation(side: number, frames: number) {
  const drawn = Buffer.concat(Array.from({ length: frames }, (_, n) => Buffer.alloc(side * side * 3, n % 2 ? 250 : 5)))
  return sharp(drawn, { raw: { width: side, height: side * frames, channels: 3, pageHeight: side } }).gif({ effort: 1 }).toBuffer()
}

const box = (type: string, content: string) => {
  const data = Buffer.from(`    ${type}${content}`, 'latin1')
  data.writeUInt32BE(data.length)
  return data
}

describe('an upload', () => {
  test('is served upright, without the place, whole or in the size asked for', async () => {
    const { code, result } = await upload(await photo())
    expect(code).toBe(200)
    expect(result).toMatch(/^\/uploads\/[\w-]+\.jpeg$/)

    const whole = await fetched(result)
    expect(whole.headers.get('content-type')).toBe('image/jpeg')
    expect(whole.headers.get('cache-control')).toContain('immutable')
    const stored = await picture(whole)
    expect(stored).toMatchObject({ width: 600, height: 900 })
    expect(stored.exif).toBeUndefined()

    const sized = async (how: string) => {
      const { width, height } = await picture(await fetched(`${result}?x-oss-process=${how}`))
      return [width, height]
    }
    expect(await sized('image/resize,w_390,m_lfit')).toEqual([430, 645])
    expect(await sized('image/resize,m_fill,w_58,h_58')).toEqual([60, 90])
    expect(await sized('style/thumbnail_244x208')).toEqual([488, 416])
    for (const odd of ['image/resize,w_99999', 'image/resize,w_0', 'image/resize', 'style/none', '../..']) {
      expect(await sized(odd), odd).toEqual([600, 900])
    }
  })

  test('may move: a long one comes out smaller, and only what has no end is refused', async () => {
    for (const [side, frames, shown] of [[240, 60, 240], [800, 48, 791]] as const) {
      const { result } = await upload(await animation(side, frames))
      for (const [size, width] of [['', shown], ['?x-oss-process=image/resize,w_120', 120]] as const) {
        expect(await picture(await fetched(result + size)), `${frames} frames${size}`).toMatchObject({ pages: frames, width })
      }
    }
    expect((await upload(await animation(2, 20_001))).message).toBe('不支持该文件格式')
  })

  test('may be a long screenshot, which stays wide enough to be read, and as long as copies of it can be', async () => {
    for (const [height, ...kept] of [[12_000, 1080, 12_000], [20_000, 885, 16_383]] as const) {
      const { result } = await upload(await sharp({ create: { width: 1080, height, channels: 3, background: '#fff' } }).jpeg().toBuffer())
      const { width, height: length } = await picture(await fetched(`${result}?x-oss-process=image/resize,w_1200`))
      expect([width, length]).toEqual(kept)
    }
  })

  test('is shown small at once, however many animations still wait for that', async () => {
    const [{ result: moving }, { result: still }] = [await upload(await animation(240, 60)), await upload(await photo())]
    const small = async (path: string, width: number) => {
      await fetched(`${path}?x-oss-process=image/resize,w_${width}`)
      return path
    }
    expect(await Promise.race([...[60, 120, 240].map(width => small(moving, width)), small(still, 60)])).toBe(still)
  })

  test('may be a video, which loses its place too and is served in ranges', async () => {
    const video = Buffer.concat([box('ftyp', 'isom0000'), box('mdat', '+39.9042+116.4074/'), box('moov', 'xyz+39.9042+116.4074/end')])
    const { result } = await upload(video)
    const data = await (await fetched(result)).text()
    expect(data).toContain('moovxyz+00.0000+000.0000/end')
    expect(data).toHaveLength(video.length)
    const part = await fetched(`${result}?x-oss-process=image/resize,w_390`, { range: 'bytes=4-7' })
    expect([part.status, await part.text(), part.headers.get('content-type')]).toEqual([206, 'ftyp', 'video/mp4'])
  })

  test('is refused to strangers, and when it is too big or no picture, whatever its name says', async () => {
    expect((await upload(await photo(), 'uploadFile', '')).message).toBe('该用户不存在')
    for (const text of ['<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>', '<script>alert(1)</script>', '']) {
      expect(await upload(Buffer.from(text)), text).toMatchObject({ code: 500, result: null })
    }
    expect((await upload(Buffer.alloc(21 * 2 ** 20))).message).toBe('图片不能超过20M')
    expect((await upload(await photo(), 'uploadFile', cookies['101'], 100)).message).toBe('请选择文件')
    expect((await fetched('/uploads/..%2F..%2Fpackage.json')).status).toBe(404)
  })

  test('may come in pieces of any size, of which nothing is read for a stranger', async () => {
    const parts = [
      '--a\r\nContent-Disposition: form-data; name="note"\r\n\r\nname="file"\r\n--a\r\nContent-Disposition: form-data; name="file"; filename="a"\r\n\r\n',
      await photo(), '\r\n--a--\r\n',
    ]
    const form = Buffer.concat(parts.map(part => Buffer.from(part)))
    const send = async (size: number, cookie = cookies['101']!, length = form.length) => {
      let at = 0
      const body = new ReadableStream({
        pull(stream) {
          if (at < length) stream.enqueue(form.subarray(at, at += Math.min(size, length - at)))
          else stream.close()
        },
      }, { highWaterMark: 0 })
      const headers = { cookie, 'content-type': 'multipart/form-data; boundary=a' }
      const response = await app.request(`${base}/UploadFile/uploadFile`, { method: 'POST', headers, body, duplex: 'half' } as RequestInit)
      return { at, ...await response.json() as { code: number; message: string; result: string } }
    }
    for (const size of [3, 1000, form.length]) {
      const { result } = await send(size)
      expect(await picture(await fetched(result)), `${size} bytes`).toMatchObject({ width: 600, height: 900 })
    }
    expect((await send(1000, undefined, form.length - 10)).message).toContain('不完整')
    expect(await send(1000, '')).toMatchObject({ at: 0, message: '该用户不存在' })
  })

  test('has a short address: an endless one would travel with every row that shows the picture', () => {
    expect(storedPictures(`/uploads/a.webp,/pictures/${'a'.repeat(999)}.webp`)).toEqual(['/uploads/a.webp'])
  })

  test('of identity papers is marked, and open only to its owner and whoever has been paid for a vehicle; a signature to its owner', async () => {
    const { result } = await upload(await photo(), 'uploadFileWatermark')
    const signature = await upload(await photo(), 'uploadFileXinqQian')
    const status = async (id: string, path = result) => (await fetched(path, { cookie: cookies[id] ?? '' })).status
    const { channels } = await sharp(Buffer.from(await (await fetched(result, { cookie: cookies['101']! })).arrayBuffer())).stats()
    expect(channels[0]!.stdev).toBeGreaterThan(5)

    expect(await Promise.all(['101', '102', '103', ''].map(id => status(id)))).toEqual([200, 404, 404, 404])
    const period = {
      lbCollectionTime: '2030-01-01 10:00:00', lbReturnTime: '2030-01-02 10:00:00', lbVehicleRent: 1, lbVehicleSumRent: 1, lbPracticalMoney: 1,
    }
    db.insert(orders).values({
      ...period, lbOrderNo: 'x', lbStatus: 3, lbTenantId: '101', lbOwnerId: '102', lbUploadPeopleId: '102', earnerId: '102', publisherId: '102', lbVehicleId: '1',
    }).run()
    expect(await status('102'), 'not paid yet').toBe(404)
    db.update(orders).set({ lbStatus: 14 }).run()
    expect(await Promise.all(['101', '102', '103', ''].map(id => status(id)))).toEqual([200, 200, 404, 404])
    expect(await Promise.all(['101', '102'].map(id => status(id, signature.result)))).toEqual([200, 404])
    db.update(orders).set({ lbStatus: 12 }).run()
    expect(await status('102'), 'the order was cancelled').toBe(404)
  })
})
