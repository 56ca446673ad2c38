import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { front, go, newPhone, signIn } from './support/browser'

async function inRoom(mobile: string, peer: string) {
  const phone = await newPhone()
  await signIn(phone, mobile)
  await go(phone, 'pageA/talk/talk', { homeNum: '601', memberuuid: `mt${peer}`, title: '骑友' })
  await front(phone).locator('.talk-text').last().waitFor()
  return phone
}

const shown = async (phone: Page) => (await front(phone).locator('.talk-text').allTextContents()).slice(-6)

async function write(phone: Page, text: string) {
  await phone.getByPlaceholder('在此输入信息').fill(text)
  await phone.getByText('发送', { exact: true }).tap()
}

test('two phones talk; one writes without a network and comes back: both show the same, once and in order', async () => {
  const [rider, owner] = [await inRoom('13800000001', '1002'), await inRoom('13800000002', '1001')]
  await write(rider, '第一句')
  await front(owner).getByText('第一句').last().waitFor()

  // From the tap to the other screen, at its quickest: the machine may be busy.
  const waits: number[] = []
  for (let n = 0; n < 5; n++) {
    const seen = owner.evaluate(() => new Promise<number>(resolve => new MutationObserver((_, observer) => {
      observer.disconnect()
      requestAnimationFrame(() => resolve(Date.now()))
    }).observe(document.querySelector('.page[data-front] .talk-list')!, { childList: true, subtree: true })))
    await rider.getByPlaceholder('在此输入信息').fill(`快${n}`)
    const tapped = await rider.evaluate(() => {
      document.querySelector<HTMLElement>('.page[data-front] .talk-send')!.click()
      return Date.now()
    })
    waits.push(await seen - tapped)
  }
  expect(Math.min(...waits)).toBeLessThan(100)

  await rider.context().setOffline(true)
  for (const text of ['断网一', '断网二', '断网二']) await write(rider, text)
  for (const text of ['你在吗', '喂']) await write(owner, text)
  await front(owner).getByText('喂').last().waitFor()
  await rider.context().setOffline(false)
  const all = ['快4', '你在吗', '喂', '断网一', '断网二', '断网二']
  await expect.poll(() => shown(owner)).toEqual(all)
  await expect.poll(() => shown(rider)).toEqual(all)
})

test('a room opens on its last messages, and an older page leaves the view where it is', async () => {
  const phone = await inRoom('13800000002', '1001')
  for (let n = 0; n < 40; n++) await write(phone, `第${n}条`)
  await phone.reload()
  await front(phone).getByText('第39条').last().waitFor()
  const list = front(phone).locator('.talk-list')
  expect(await list.evaluate(element => element.scrollTop)).toBe(0)
  const jumps = await list.evaluate(async element => {
    let count = 0
    // At the upper end an older page may still be on its way.
    for (const end = Date.now() + 20_000; Date.now() < end && !element.textContent.includes('老陈你好');) {
      const before = element.scrollTop
      const row = element.querySelector('.talk-row')!
      const top = row.getBoundingClientRect().top
      element.scrollTop -= 100
      const moved = before - element.scrollTop
      await new Promise(resolve => setTimeout(resolve, 60))
      if (Math.abs(row.getBoundingClientRect().top - top - moved) > 1) count++
    }
    return count
  })
  expect([jumps, await front(phone).getByText('老陈你好').count()]).toEqual([0, 1])
})

test('a long screenshot that somebody sends can be read', async () => {
  const phone = await inRoom('13800000001', '1002')
  const chooser = phone.waitForEvent('filechooser')
  await phone.getByLabel('更多').tap()
  await phone.getByText('图片').tap()
  const buffer = await sharp({ create: { width: 1080, height: 12_000, channels: 3, background: '#fff' } }).png().toBuffer()
  await (await chooser).setFiles({ name: 'long.png', mimeType: 'image/png', buffer })
  await front(phone).locator('.talk-picture', { has: phone.locator('[src*="/uploads/"]') }).last().tap()
  const seen = phone.locator('.picture-viewer img')
  await expect.poll(() => seen.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(700)
})
