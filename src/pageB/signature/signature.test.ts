/*
 * Checks that the page sends nothing until something has been drawn, and that the server stores a
 * signature only if it is a readable picture that isn't blank.
 */
import { eq } from 'drizzle-orm'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { open, sentTo, tap } from '../../../tests/support/app'
import { db } from '../../../server/database'
import { people } from '../../../server/seed'
import { users } from '../../../server/tables'
import { signature } from '../../api/vehicle'
import { toast } from '../../platform/dialogs'

const userId = people.unsigned
const stored = () => db.select().from(users).where(eq(users.id, userId)).get()!.lbSignaTure

test('a signature is a picture with something on it', async () => {
  await open('pageB/signature/signature', {}, { as: userId })
  await tap('确认授权')
  expect(toast.asked.at(-1)?.[0]).toBe('请完善签名信息')
  expect(sentTo(signature)).toEqual([])

  // The background is fully transparent, so without the stroke no pixel is visible.
  const paper = sharp({ create: { width: 60, height: 40, channels: 4, background: '#0000' } })
  const blank = await paper.png().toBuffer()
  const signed = await paper.composite([{ input: Buffer.from('<svg><path stroke="#000" d="M5 5 50 30"/></svg>') }]).png().toBuffer()
  // The prefix says JPEG although the bytes are PNG, and the signed one is still accepted.
  const sign = async (picture: Buffer) => (await signature({ userId, data: `data:image/jpeg;base64,${picture.toString('base64')}` })).code
  // A PNG's signature and header chunk take 33 bytes, so the piece of 60 still states its size but
  // lacks its full pixel data.
  for (const none of [Buffer.alloc(0), Buffer.from('<p>no picture</p>'), blank, signed.subarray(0, 60)]) expect(await sign(none)).toBe(500)
  expect(stored()).toBeNull()
  expect(await sign(signed)).toBe(200)
  expect(stored()).toContain(signed.toString('base64'))
})
