import { verify } from 'node:crypto'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { strFromU8, unzipSync } from 'fflate'
import { expect, test } from 'vitest'
import { newKeys } from '../tests/support/phoneSettings.ts'
import { packUpdate } from './packUpdate.ts'

test('an update holds the whole folder, and its signature is good for no other bytes', () => {
  const folder = mkdtempSync(join(tmpdir(), 'update-'))
  mkdirSync(join(folder, 'assets'))
  writeFileSync(join(folder, 'index.html'), '首页')
  writeFileSync(join(folder, 'assets/index.js'), 'start()')

  const keys = newKeys()
  const { zip, signature } = packUpdate(folder, keys)
  const files = unzipSync(zip)
  expect(Object.keys(files).sort()).toEqual(['assets/index.js', 'index.html'])
  expect(strFromU8(files['index.html']!)).toBe('首页')

  const accepted = () => verify('sha256', zip, keys.UPDATE_PUBLIC_KEY, Buffer.from(signature, 'base64'))
  expect(accepted()).toBe(true)
  zip[100]! ^= 1
  expect(accepted()).toBe(false)

  expect(() => packUpdate(folder, { ...keys, UPDATE_PUBLIC_KEY: newKeys().UPDATE_PUBLIC_KEY })).toThrow('UPDATE_PRIVATE_KEY')
})
