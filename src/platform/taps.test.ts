// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { interceptBack } from './stack/pageStack'
import './taps'

/** Everything below lies at one spot, as what comes there one after the other. */
document.body.innerHTML = `
  <button id="first"></button><button id="other"></button>
  <button id="back" aria-label="返回"></button><button id="backBelow" aria-label="返回"></button>
  <ul class="van-picker-column"><li id="may" role="button"></li><li id="june" role="button"></li></ul>
  <div id="switch" role="switch"><i id="knob"></i></div>
  <label><input id="box" type="checkbox"><span id="caption"></span></label>
`
let heard: string[]
let at = 0
document.addEventListener('click', ({ target }) => heard.push((target as Element).id))

beforeEach(() => {
  heard = []
  at += 10_000
  vi.spyOn(performance, 'now').mockImplementation(() => at)
})
afterEach(() => vi.restoreAllMocks())

function tap(id: string, { after = 250, y = 100, detail = 1, type = 'click' } = {}) {
  at += after
  const event = new MouseEvent(type, { bubbles: true, cancelable: true, detail, clientX: 100, clientY: y })
  Object.defineProperty(event, 'timeStamp', { value: at })
  document.getElementById(id)!.dispatchEvent(event)
  return event
}

test.each<[what: string, taps: Parameters<typeof tap>[], heard: string[]]>([
  ['what has come under the finger hears nothing, of a third tap neither', [['first'], ['other'], ['other']], ['first']],
  ['the same control hears each', [['first'], ['first'], ['first']], ['first', 'first', 'first']],
  ['half a second later it is a tap of its own', [['first'], ['other', { after: 500 }]], ['first', 'other']],
  ['so is one on the next letter', [['first'], ['other', { y: 119 }]], ['first', 'other']],
  ['"back" goes back from each page that comes in sight', [['back'], ['backBelow'], ['back']], ['back', 'backBelow', 'back']],
  ['but not from a page that the first tap has opened', [['first'], ['back']], ['first']],
  ['a switch does, though its knob slides away from under the finger', [['knob'], ['switch']], ['knob', 'switch']],
  ['a wheel turns on with each tap', [['may'], ['june']], ['may', 'june']],
  ['a key is no tap', [['first'], ['other', { after: 50, detail: 0 }], ['other', { after: 50 }]], ['first', 'other']],
])('%s', (_, taps, expected) => {
  for (const given of taps) tap(...given)
  expect(heard).toEqual(expected)
})

test('a label passes its tap on to its box, and a tap that is dropped neither ticks nor takes the focus', () => {
  const box = document.getElementById('box') as HTMLInputElement
  tap('caption')
  expect(box.checked).toBe(true)
  tap('box', { after: 0 }) // browsers pass on a click that looks like a finger's
  expect(box.checked).toBe(false)
  tap('first', { after: 1000 })
  expect(tap('box', { type: 'mousedown' }).defaultPrevented).toBe(true)
  tap('caption', { after: 0 })
  expect(box.checked).toBe(false)
})

/** After an answer that took a while. */
async function dialogComes() {
  at += 3000
  interceptBack(() => {})
  await new Promise(resolve => setTimeout(resolve)) // drawn
}

test('what has just come hears no tap at the spot of the last one; other spots count at once', async () => {
  tap('first')
  await dialogComes()
  expect(tap('box', { type: 'mousedown' }).defaultPrevented).toBe(true)
  tap('box', { after: 0, y: 125 })
  tap('other', { after: 10, y: 156 })
  expect(heard).toEqual(['first', 'other'])

  await dialogComes()
  tap('first', { after: 400, y: 156 })
  expect(heard).toEqual(['first', 'other', 'first'])
})
