/*
 * Follows a motorcycle from its owner's forms to a rider's screen, with two browsers and the real
 * replies of the server. The owner fills in the first page, chooses a place on the map, adds
 * photos and submits, then completes the terms on a second page. Reloads on both pages prove that
 * unfinished entries are kept. The name, address and figures entered by the owner are what the
 * rider is finally expected to find.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { at, front, go, newPhone, signIn } from './support/browser'

const picture = { name: 'a.jpg', mimeType: 'image/jpeg' }

/** A photo as a phone takes it: 4000 pixels wide. */
const photo = (phone: Page) => phone.evaluate(async () => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 })
  canvas.getContext('2d')!.fillRect(500, 500, 3000, 2000)
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg'))
  // Only plain values come back from evaluate as they are, so the bytes travel as an ordinary
  // array and become a Buffer in addPictures.
  return [...new Uint8Array(await blob!.arrayBuffer())]
})

/**
 * The field is counted among the add buttons now on the page, so the same number can mean another
 * field once a button has gone. The photo is drawn once and handed over `count` times.
 */
async function addPictures(phone: Page, field: number, count: number) {
  const buffer = Buffer.from(await photo(phone))
  const chooser = phone.waitForEvent('filechooser')
  await front(phone).getByLabel('添加照片').nth(field).tap()
  await (await chooser).setFiles(Array.from({ length: count }, () => ({ ...picture, buffer })))
}

test('an owner publishes a motorcycle, with a reload on the way, and a rider finds it', async () => {
  const owner = await newPhone()
  await signIn(owner, '13800000002')
  await go(owner, 'pageA/uploadCar/uploadCar', { ifMerchant: '5' })
  await front(owner).getByText('18.8%服务费端口').tap()
  await front(owner).getByText('下一步').tap()

  const name = '白鹭 T300 旅行'
  await front(owner).getByPlaceholder('请输入车辆名称').fill(name)
  await front(owner).getByPlaceholder('请输入车辆排量').fill('300')
  await front(owner).getByPlaceholder('请输入车牌号码').fill('京B·20300')
  await front(owner).getByPlaceholder('请输入单日租金').fill('151')
  // The pickers are confirmed with the value they open on. Waiting for each to leave the page
  // keeps the next caption's tap and search from meeting the one that is closing.
  for (const caption of ['车辆类型', '首次上牌日']) {
    await front(owner).getByText(caption).tap()
    await owner.locator('.van-picker').getByText('确认').tap()
    await owner.locator('.van-picker').waitFor({ state: 'detached' })
  }

  await front(owner).getByText('取还车地址').tap()
  await front(owner).getByText('地图当前位置').waitFor()
  const middle = (await front(owner).getByLabel('地图').boundingBox())!
  // Listens before the tap, as the answer could arrive at once. Only when it has come in full is a
  // place chosen, so the choice is not made from the list for the old position.
  const places = owner.waitForResponse('**/place/around*')
  await owner.touchscreen.tap(middle.x + 60, middle.y + 60)
  await (await places).finished()
  await front(owner).locator('li').nth(2).tap()
  // The address is read from the chosen entry, since it depends on the map; it is looked for again
  // on the form, after the reload and on the rider's page.
  const address = await front(owner).locator('li [aria-pressed="true"] small').textContent()
  await front(owner).getByText('确定').tap()
  await at(owner, 'pageA/freeUpload/freeUpload')
  await front(owner).getByText(address!).waitFor()

  await addPictures(owner, 0, 6)
  await front(owner).getByLabel('查看第6张').waitFor()
  await owner.reload()
  await front(owner).getByText(address!).waitFor()
  expect(await front(owner).getByPlaceholder('请输入车辆名称').inputValue()).toBe(name)
  await addPictures(owner, 0, 1) // six photos are all: what is left is the licence
  // Both fields number their pictures from one, so the second '查看第1张' is the first picture of the
  // licence.
  await front(owner).getByLabel('查看第1张').nth(1).waitFor()
  const stored = await front(owner).locator('.picture-grid img').first().getAttribute('src')
  // Fetches the picture without its query and decodes it in the page, to measure the stored file
  // itself and not the size at which the grid shows it. The 4000 pixels must have become 1600.
  const width = await owner.evaluate(async src => (await createImageBitmap(await (await fetch(src)).blob())).width, stored!.split('?')[0]!)
  expect(width).toBe(1600)

  await front(owner).getByLabel('同意《摩托车租赁居间合同》').tap()
  const answer = owner.waitForResponse('**/insertNewVehicle')
  await front(owner).getByText('提交审核').tap()
  expect(await (await answer).json()).toMatchObject({ code: 200 })

  await front(owner).getByPlaceholder('请输入起租天数').fill('2')
  await front(owner).getByPlaceholder('请输入日限里程数').fill('259')
  await front(owner).getByText('长租折扣').tap()
  // The index picks the input and the value is its discount in tenths: 8.5 in the second one is
  // what the rider later reads as '租赁两周,享受85折'.
  for (const [n, tier] of ['9', '8.5', '8', '7'].entries()) await front(owner).getByPlaceholder('请输入1~10的数字').nth(n).fill(tier)
  await front(owner).getByText('确定').tap()
  await front(owner).getByText('已设置').waitFor()
  await owner.reload()
  await front(owner).getByText('已设置').waitFor()
  await front(owner).getByLabel('同意《摩托车租赁居间合同》').tap()
  await front(owner).getByText('提交审核').tap()
  // The page leaves only when the submission has gone through, so the rider does not start looking
  // too early.
  await owner.locator('[data-page="pageA/perfectInfo/perfectInfo"]').waitFor({ state: 'detached' })

  const rider = await newPhone()
  await signIn(rider, '13800000001')
  // A new motorcycle may take a while to turn up in the search. A try that finds nothing within
  // two seconds gives false, and the page is loaded anew for the next.
  await expect.poll(async () => {
    await go(rider, 'pageA/hotRent/hotRent', { concentText: name, currentCity: '北京市', type: '1' })
    await rider.reload()
    return front(rider).getByText(name).first().waitFor({ timeout: 2000 }).then(() => true, () => false)
  }, { interval: 1500 }).toBe(true)
  await front(rider).getByText(name).first().tap()
  for (const text of ['151', '259', '租赁两周,享受85折']) await front(rider).getByText(text).first().waitFor()
  await front(rider).getByText(address!).waitFor()
})
