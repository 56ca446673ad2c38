import { expect, test } from 'vitest'
import { bikes, people } from '../../server/seed'
import { front, open, screen, tap } from '../../tests/support/app'
import { pickDate } from './datePicker'
import './translation'

/** As a browser does it. */
function translate() {
  for (const text of [...front().querySelectorAll(':not(font)')].flatMap(element => [...element.childNodes])) {
    if (!(text instanceof Text) || !text.data.trim()) continue
    const translation = document.createElement('font')
    translation.textContent = `[${text.data}]`
    text.replaceWith(translation)
  }
}

test('in a page that the browser has translated, a text that changes is seen, and can be translated anew', async () => {
  await open('pageE/carDetail/carDetail', { vehicleId: bikes.plain }, { as: people.rider })
  const button = screen().getByText('收藏').closest('button')!
  for (const text of ['已收藏', '收藏', '已收藏']) {
    translate()
    await tap(button)
    expect(button.textContent.trim()).toBe(text)
  }
})

test('what is new before a translated text stands there, and all that follows from it is seen', async () => {
  await open('pageB/order/confirmOrder', { vehicleId: bikes.full }, { as: people.rider })
  pickDate.answers(new Date(2090, 0, 1, 10))
  await tap('开始时间')
  const toPay = () => Number(/实付:\]?\[?([\d.]+)/.exec(front().textContent)![1])
  const before = toPay()
  translate()
  await tap(screen().getByRole('switch', { name: '摔车保障' }))
  expect(front().textContent.replace(/\s/g, '')).toMatch(/及《摔车保障服务协议》\[并授权/)
  expect(toPay()).toBeGreaterThan(before)
})
