import { expect, test } from 'vitest'
import { front, open, screen, tap } from '../../../tests/support/app'
import { bikes } from '../../../server/seed/vehicles'
import { viewPictures } from '../../platform/media'

test('renters read what gear there is and look at its photos', async () => {
  await open('pageA/cyclyEquipList/cyclyEquipList', { id: bikes.full, role: 'false' })
  const inputs = [...front().querySelectorAll('input')]
  expect(inputs.slice(0, 4).map(input => input.value)).toEqual(['全盔', '20', '屿风', 'L'])
  expect(inputs.every(input => input.disabled)).toBe(true)
  viewPictures.answers(undefined)
  await tap(screen().getAllByLabelText('查看第1张')[1]!)
  expect(viewPictures.asked).toEqual([[['/pictures/gear-gloves.webp'], 0]])
})
