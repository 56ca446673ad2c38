import { expect, test, vi } from 'vitest'
import { otherText, shownItems } from './rules'

const text = (...states: string[]) => JSON.stringify(states.map((select, n) => ({ select, config_name: String(n) })))

test.each([
  ['what the owner left open is missing', text('有', '请选择', '无'), ['有', '无', '无']],
  ['a vehicle without a configuration', 'null', Array<string>(15).fill('无')],
  ['no text at all', undefined, Array<string>(15).fill('无')],
  ['an empty one', '', Array<string>(15).fill('无')],
  ['one that is no list', '{"select":"有"}', Array<string>(15).fill('无')],
  ['one that is no JSON', '[{', Array<string>(15).fill('无')],
])('%s', (_, carSet, states) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(shownItems(carSet).map(({ select }) => select)).toEqual(states)
})

test('other equipment', () => {
  expect([otherText('null'), otherText(undefined), otherText(''), otherText('加热手把')]).toEqual(['无', '无', '', '加热手把'])
})
