import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { eq } from 'drizzle-orm'
import sharp from 'sharp'
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import type { Id } from '../../../src/api/endpoint'
import { idcertificates, userLogout } from '../../../src/api/user'
import { signature } from '../../../src/api/vehicle'
import { db } from '../../database'
import { people, seed } from '../../seed'
import { settings } from '../../settings'
import { users } from '../../tables'

beforeAll(seed)

const folder = join(settings.dataFolder, 'uploads')
const papers = (userId: Id) => [1, 2].map(n => `papers-${userId}-${n}.png`)

test('a drawing is no signature: to draw it could take minutes', async () => {
  const rider = await phone(people.rider)
  const data = `data:image/png;base64,${Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"><path d="M5 5 80 50" stroke="#000"/></svg>').toString('base64')}`
  expect(await rider(signature, { userId: people.rider, data })).toMatchObject({ code: 500, message: '签名图片无效，请重新签名' })
})

test('what happens while a signature is looked at holds: new papers stay, a closed account keeps nothing', async () => {
  const line = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="90" height="60"><path d="M5 5 80 50" stroke="#000"/></svg>')
  const data = `data:image/png;base64,${(await sharp(line).png().toBuffer()).toString('base64')}`
  const [rider, leaver] = [people.rider, people.unsigned]
  mkdirSync(folder, { recursive: true })
  for (const name of [...papers(rider), ...papers(leaver)]) writeFileSync(join(folder, name), '')

  const [first, second] = [await phone(rider), await phone(leaver)]
  const [idCardUrl, drivingLicenceImg] = papers(rider).map(name => `/uploads/${name}`)
  await Promise.all([first(signature, { userId: rider, data }), first(idcertificates, { userId: rider, idCardUrl, drivingLicenceImg })])
  await Promise.all([second(signature, { userId: leaver, data }), second(userLogout, { userId: leaver })])
  expect(readdirSync(folder).filter(name => name.startsWith('papers-')).sort()).toEqual(papers(rider))
  expect(db.select().from(users).where(eq(users.id, rider)).get()).toMatchObject({ lbIdCardUrl: idCardUrl, lbSignaTure: data })
  expect(db.select().from(users).where(eq(users.id, leaver)).get()).toMatchObject({ ifUserLogout: 2, lbSignaTure: null })
})
