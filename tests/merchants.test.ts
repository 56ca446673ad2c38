/*
 * Takes one rental through four roles: a newcomer joins a branch and publishes a motorcycle, a
 * rider books it, and the newcomer, the head of the branch and the owner then look for the
 * earning. Joining and looking go through the pages, while publishing and booking call the API
 * with the app's own functions, using the login of the phone in question. The random plate ties
 * the parts together, as it finds the same rental on every phone. Removing the newcomer comes
 * last, since it takes away what the earlier steps need.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { generateOrder, selectAffirmOrder } from '../src/api/order'
import { insertNewVehicle } from '../src/api/user'
import { timeText } from '../src/shared/newDate'
import { bookingBill } from '../src/shared/orders/rentalPrice'
import { at, front, go, newIdCard, newPhone, proveName, random, register, signIn, tap } from './support/browser'
import { rideAndReturn, send } from './support/rental'

const riderId = '1011'
const picture = '/pictures/scene-4.webp'

test('somebody joins a branch and rents out there: all see the same first earning, which is in the owner’s wallet alone', async () => {
  const [owner, principal, staff, rider] = [await newPhone(), await newPhone(), await newPhone(), await newPhone()]
  for (const [phone, own] of [[owner, '13800000003'], [principal, '13800000023'], [rider, '13800000011']] as const) await signIn(phone, own)
  const goManage = async (phone: Page) => {
    await go(phone, 'pages/mine/mine')
    await tap(phone, '商家管理')
  }

  // A newcomer joins, and has to prove the name first
  await staff.goto('/')
  const mobile = `139${random(8)}`
  await register(staff, mobile, 'secret-88')
  await goManage(owner)
  const number = await front(owner).locator('p', { hasText: '商家号' }).textContent()
  await goManage(staff)
  await tap(staff, '加入商户')
  await front(staff).getByPlaceholder('请输入要加入的商户号').fill(/\d+/.exec(number!)![0])
  await tap(staff, '申请加入')
  await at(staff, 'pageA/map/attestationId')
  await proveName(staff, newIdCard())
  await tap(staff, '申请加入')
  await at(staff, 'pageB/joinMerchants/joinSubbranch')
  await tap(staff, '选择分店')
  // The event goes straight to the item, without the checks for visibility and position that tap()
  // makes; an entry of a picker may lie outside the visible part of its column.
  await staff.locator('.van-picker-column__item', { hasText: '通州店' }).dispatchEvent('click')
  await staff.getByText('确认', { exact: true }).tap()
  await front(staff).getByText('北川机车俱乐部-通州店').waitFor()
  await tap(staff, '立即加入')
  await staff.getByText('确认加入', { exact: true }).tap()
  await at(staff, 'pages/mine/mine')

  // A motorcycle for the store, another that stays private, and the first rental
  const publish = (lbVehicleName: string, lbVehiclePlate: string, type2: string) => send(staff, insertNewVehicle, {
    lbVehicleName, lbVehiclePlate, type2, lbVehicleType: '1', lbDisplacement: '400', lbLicensePlateTime: '2024-05-06', lbVehicleDailyRent: '200', lbDeposit: '3000',
    lbDispatchVarAddress: '通州店', lng: 116.66, lat: 39.91, lbVehicleImg: picture, lbVehicleImgs: [`/pictures/scene-${type2 || 2}.webp`], lbVehicleDrivingLicense: picture,
    lbIfRentableVendibility: 1, lbUploadingEntrance: 0,
  })
  const plate = `京B·${random(5)}`
  const vehicleId = (await publish('店里的新车', plate, '1')).result.id
  await publish('自己的老车', `京B·${random(5)}`, '')
  // Rounds up to the next full hour and adds 24 and 72 hours. Booked at 10:20, the rental runs
  // from 11:00 tomorrow to 11:00 two days later: 48 hours, hence two days at 200 and the 400元
  // looked for below.
  const [begin, end] = [24, 72].map(hours => new Date((Math.ceil(Date.now() / 3_600_000) + hours) * 3_600_000)) as [Date, Date]
  async function order() {
    const offer = await send(rider, selectAffirmOrder, { id: vehicleId, userId: riderId })
    if (offer.code !== 200) return undefined // not yet approved
    // The price comes from the same function that the app uses, fed with the server's own offer,
    // so the amount sent isn't a number written down here.
    const { toPay } = bookingBill(offer.result, { begin, end, gear: [], copies: {} })
    const { result } = await send(rider, generateOrder, {
      vehicleId, userId: riderId, type: 2, collectionTime: timeText(begin), returnTime: timeText(end), practicalMoney: String(toPay),
    })
    // Pays only when an order has come about. Otherwise the function returns undefined, and the
    // poll below tries again.
    if (result) await rider.request.post('/provider/pay', { form: { order: result.orderInfo! } })
    return result?.orderId
  }
  let orderId: string | undefined
  // The new motorcycle can't be booked until it is approved, so the whole booking is repeated
  // every 1.5 seconds. The poll ends with the first id it gets, which makes for one paid order.
  await expect.poll(async () => orderId = await order(), { interval: 1500 }).toBeTruthy()
  await rideAndReturn(rider, staff, orderId!)

  // The same earning for all three
  for (const [phone, earnings] of [[staff, '我创造的收益'], [principal, '分店收益']] as const) {
    await go(phone, 'pages/mine/mine')
    // Loads the app afresh, so that the page can't show figures from before the rental.
    await phone.reload()
    await tap(phone, '商家车库')
    await front(phone).getByText(earnings).tap()
  }
  await goManage(owner)
  await tap(owner, '员工')
  await front(owner).locator('.staff-card', { hasText: mobile }).getByLabel('查看创造的收益').tap()
  // The plate picks out this run's card. One function serves all three phones, so they are held to
  // the same amount.
  const earning = (phone: Page) => front(phone).locator('.earning-card', { hasText: plate }).getByText('400元', { exact: true }).last().waitFor()
  await Promise.all([staff, principal, owner].map(earning))
  for (const phone of [staff, owner]) await go(phone, 'pageD/ownerEarnings/ownerEarnings')
  // The owner's wallet is checked first: once the earning is there, the empty wallet of the
  // newcomer means that it went elsewhere, not that it is still to come.
  await earning(owner)
  await front(staff).getByText('暂无数据~').waitFor()

  // Whoever is removed keeps what is private.
  await goManage(owner)
  await tap(owner, '员工')
  await front(owner).locator('.staff-card', { hasText: mobile }).getByText('狠心踢出').tap()
  await owner.getByRole('dialog').getByRole('button', { name: '狠心踢出' }).tap()
  await front(owner).locator('.staff-card', { hasText: mobile }).waitFor({ state: 'detached' })
  await go(staff, 'pageD/myGarage/myGarage')
  await front(staff).getByText('自己的老车').waitFor()
  // Counted after the private motorcycle has appeared, since before that the garage might just be
  // empty because it is loading.
  expect(await front(staff).getByText('店里的新车').count()).toBe(0)
})
