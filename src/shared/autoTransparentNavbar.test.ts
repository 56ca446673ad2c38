import { expect, test } from 'vitest'
import { inPage } from '../../tests/support/app'
import { usePage } from '../platform/pages'
import { run } from '../platform/stack/pageStack'
import { autoTransparentNavbar } from './autoTransparentNavbar'

test('a title bar fades in over the first 100 pixels', async () => {
  const { page, bar } = await inPage(() => ({ page: usePage(), bar: autoTransparentNavbar('#FFFFFF', '#000000') }))
  expect(bar.value.opacity).toBe(0)
  run(page, 'scroll', 50)
  expect(bar.value).toEqual({
    opacity: 0.5, background: { backgroundColor: 'rgba(255, 255, 255, 0.5)' }, titleColor: 'rgba(0, 0, 0, 0.5)',
  })
  run(page, 'scroll', 250)
  expect(bar.value.opacity).toBe(1)
})
