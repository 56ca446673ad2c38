import { expect, test } from 'vitest'
import { decodeFn, emojiList, encodeFn } from './emoji'

test('every token of the picker gives its emoji, and back', () => {
  const shown = emojiList.map(({ base64 }) => decodeFn(base64))
  expect(shown.join('')).toBe('😀🤣😃😁😂😄😆😆😆😊😇🙂🙃😉😌😍😘😗😙😚😋😜😝😛🤑🤗🤓😎😏😒😞')
  expect(shown.map(encodeFn)).toEqual(emojiList.map(({ base64 }) => base64))
  expect(emojiList.filter(({ emojiImg }) => !emojiImg)).toEqual([])
})

test('tokens are found among other text, which stays', () => {
  expect(decodeFn('[好] a[7aC+7bSj]b [7aC97biA c')).toBe('[好] a🤣b 😀 c')
})
