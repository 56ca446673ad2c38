import { expect, test } from 'vitest'
import { fenOf, wholeFen } from './money'

test.each([
  [0.125, 13], [1.005, 100], [0.1 + 0.2, 30], [19.99, 1999], [0.285 * 100, 2850], [99_999_999.99, 9_999_999_999], [-0.3 + 0.1, -20],
])('%d yuan are %i fen, and as yuan the same', (yuan, fen) => {
  expect([fenOf(yuan), wholeFen(yuan)]).toEqual([fen, fen / 100])
})
