import { join } from 'node:path'
import Sqlite from 'better-sqlite3'
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { purchaseStates, purchaseStatus } from '../src/shared/orders/purchaseStatus'
import { addPhotos, at, front, go, newPhone, signIn, tap } from './support/browser'

test('a motorcycle is sold: from the form to the hand-over, with the money on its way', async () => {
  const [seller, buyer] = [await newPhone(), await newPhone()]
  await signIn(seller, '13800000007')
  await signIn(buyer, '13800000001')
  const name = '白鹭 T300 旅行'

  await go(seller, 'pageE/homePage/homePage', { currentCity: '北京市' })
  await tap(seller, '我要卖车')
  await at(seller, 'pageE/uploadSellCar/uploadSellCar')
  const fill = async (fields: Record<string, string>) => {
    for (const [field, text] of Object.entries(fields)) await front(seller).getByPlaceholder(field).fill(text)
  }
  await fill({
    请输入车辆名称: name, 请输入表现里程: '8600', 请输入过户次数: '0', 请输入购入价格: '36800', 请输入转卖价格: '25800.5', 请输入摩托车使用情况: '一手车，保养齐全',
  })
  await tap(seller, '车辆其他信息')
  await at(seller, 'pageE/carOtherMsg/carOtherMsg')
  await fill({ 请输入车牌号码: '京B·20300', 请输入排气量: '300' })
  for (const caption of ['首次上牌日', '车辆类型']) {
    await tap(seller, caption)
    await seller.locator('.van-picker').getByText('确认').tap()
    await seller.locator('.van-picker').waitFor({ state: 'detached' })
  }
  await tap(seller, '看车地址')
  await front(seller).locator('li').nth(1).tap()
  await tap(seller, '确定')
  await at(seller, 'pageE/carOtherMsg/carOtherMsg')
  // Phones do that when the camera needs the memory. The form below comes back by its address.
  await seller.reload()
  await tap(seller, '确认')
  await at(seller, 'pageE/uploadSellCar/uploadSellCar')
  expect(await front(seller).getByPlaceholder('请输入车辆名称').inputValue()).toBe(name)
  await tap(seller, '服务承诺')
  await front(seller).getByRole('switch').first().tap()
  await seller.goBack()
  await addPhotos(seller, '请上传车辆照片')
  await addPhotos(seller, '请上传行驶证照片')
  await front(seller).getByLabel('同意《摩托车买卖居间服务协议》').check()
  await tap(seller, '提交审核')
  await at(seller, 'pages/index/index')

  // The buyer finds it as soon as the staff have looked at it.
  await expect.poll(async () => {
    await go(buyer, 'pageE/homePage/homePage', { currentCity: '北京市' })
    await buyer.reload()
    return front(buyer).getByText(name).first().waitFor({ timeout: 2000 }).then(() => true, () => false)
  }, { interval: 1500 }).toBe(true)
  await front(buyer).getByText(name).first().tap()
  await at(buyer, 'pageE/carDetail/carDetail')
  await tap(buyer, '立即购车')
  await at(buyer, 'pageE/confirmOrder/confirmOrder')
  await front(buyer).getByLabel('同意合同').check()
  await tap(buyer, '提交订单')
  await buyer.getByText('微信支付', { exact: true }).tap()
  expect(await buyer.locator('.stand-in').textContent()).toContain('¥25800.50')
  await buyer.locator('.stand-in').getByText('支付成功', { exact: true }).tap()
  await at(buyer, 'pageE/success/success')
  await tap(buyer, '联系车主')
  await at(buyer, 'pageA/talk/talk')

  await go(seller, 'pages/order/order')
  await go(buyer, 'pages/order/order')
  await front(seller).getByRole('tab', { name: '出售' }).tap()
  await front(buyer).getByRole('tab', { name: '购车' }).tap()
  const card = (phone: Page) => front(phone).locator('.order-card', { hasText: name })

  /** Both lists tell of each step by themselves. */
  async function bothSee(status: number) {
    const { buyer: ofBuyer, seller: ofSeller } = purchaseStates[status]!
    await expect.poll(() => card(buyer).locator('.state').textContent()).toBe(ofBuyer.state ?? ofBuyer.title)
    await expect.poll(() => card(seller).locator('.state').textContent()).toBe(ofSeller.listed ?? ofSeller.title)
  }
  const market = new Sqlite(join(inject('dataFolder'), 'market.db'), { readonly: true })
  const price = market.prepare(`SELECT sum(amount) / 100.0 AS yuan, held FROM lb_ledger WHERE purpose = 'price' AND record_id =
    (SELECT id FROM lb_order_buy_car WHERE lb_vehicle_name = ?) GROUP BY held HAVING sum(amount)`)

  await bothSee(purchaseStatus.paid)
  expect(price.all(name)).toEqual([{ yuan: 25800.5, held: 1 }])
  await card(seller).getByText('同意取车', { exact: true }).tap()
  await bothSee(purchaseStatus.agreed)

  // On the purchase's own page a step leads back to the list.
  await card(buyer).getByText(name).tap()
  await at(buyer, 'pageE/success/success')
  await tap(buyer, '确认取车')
  await buyer.getByText('已经取到', { exact: true }).tap()
  await at(buyer, 'pages/order/order')
  await bothSee(purchaseStatus.completed)
  expect(price.all(name)).toEqual([{ yuan: 25800.5, held: 0 }])

  await go(buyer, 'pageE/homePage/homePage', { currentCity: '北京市' })
  await front(buyer).locator('.vehicle-row').first().waitFor()
  expect(await front(buyer).getByText(name).count()).toBe(0)
})
