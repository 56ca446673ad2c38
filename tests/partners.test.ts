/*
 * Follows money from a poster to two payouts. A merchant registers as a partner, a rider opens the
 * address in the partner's poster, registers and rents, and then owner and partner each look up
 * their share and withdraw it. The rider has to arrive through the poster before registering, as
 * this is the only link between the rental and the partner. The order number, read from the
 * rider's page, finds the same rental in both lists of earnings.
 */
import decodeQR from 'qr/decode.js'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { selectPartnerAppLogin } from '../src/api/partner'
import { at, becomeTenant, front, go, lastCode, newPhone, pick, random, register, signIn, tap } from './support/browser'
import { rideAndReturn, send } from './support/rental'

test('a merchant becomes a partner; a rider comes by the poster and rents: owner and partner find what it has brought, and have it paid out', async () => {
  const [partner, owner, rider] = [await newPhone(), await newPhone(), await newPhone()]
  await signIn(partner, '13800000004')
  await signIn(owner, '13800000007')
  const fill = (field: string, text: string) => front(partner).getByPlaceholder(field).fill(text)

  await go(partner, 'pages/mine/mine')
  await tap(partner, '区域合伙人')
  await tap(partner, '立即报名')
  await partner.getByText('我知道了').tap()
  await at(partner, 'pageD/apply/apply')
  await pick(partner, '所在城市:', '江苏省', '苏州市')
  await tap(partner, '租赁')
  await tap(partner, '下一步')
  await at(partner, 'pageD/register/register')
  // A new number for each run, because the registration is for a new account. The same number
  // later fetches the code and signs in.
  const number = `139${random(8)}`
  await fill('请输入您的手机号', number)
  await tap(partner, '获取验证码')
  await partner.getByText('发送成功,请查看手机').waitFor()
  // Read only after the message that the code was sent, or there might be none yet.
  await fill('请输入短信验证码', lastCode(number))
  await fill('请输入新密码(最少8位数字)', 'secret-88')
  await tap(partner, '确认注册')
  await tap(partner, '去登录')
  await at(partner, 'pageD/partnerLogin/partnerLogin')
  await fill('请输入您的手机号', number)
  await fill('请输入密码', 'secret-88')
  await front(partner).getByRole('checkbox').check()
  const account = { lbAccountNumber: number, lbPassworld: 'secret-88' }
  // A fresh account can't sign in at once. The login is tried through the API until it succeeds,
  // and the button is tapped only then, so the page never meets a refusal.
  await expect.poll(async () => (await send(partner, selectPartnerAppLogin, account)).message, { interval: 1500 }).toBe('操作成功')
  await tap(partner, '立即登录')
  await at(partner, 'pageD/partnerIndex/partnerIndex')

  await tap(partner, 'APP海报')
  await at(partner, 'pageD/app/app')
  const poster = await partner.request.get((await front(partner).locator('img').getAttribute('src'))!)
  // Unpacks the picture into raw pixels of four bytes each, red, green, blue and alpha; info adds
  // the width and height that the decoder needs to read them.
  const { data, info } = await sharp(await poster.body()).ensureAlpha().raw().toBuffer({ resolveWithObject: true })
  await rider.goto(decodeQR({ ...info, data }))
  await rider.getByText('打开应用').tap()
  await register(rider, `139${random(8)}`, 'secret-88')
  await go(rider, 'pageA/carDetail/carDetail', { vehicleId: '2017' })
  await becomeTenant(rider)
  await tap(rider, '立即租赁')
  await at(rider, 'pageB/order/confirmOrder')
  await pick(rider, '开始时间', `${new Date().getFullYear() + 1}年`, '06月', '10日')
  // Only the day is chosen, so the picker must already stand at the year and month of the start.
  // From the 10th to the 12th makes two days.
  await pick(rider, '结束时间', '12日')
  await front(rider).getByRole('checkbox').check()
  await tap(rider, '提交订单')
  await rider.getByText('微信支付', { exact: true }).tap()
  await rider.locator('.stand-in').getByText('支付成功', { exact: true }).tap()
  await at(rider, 'pageB/order/orderInfo')
  // \D* passes over whatever stands between the label and the number. The id in the address is a
  // different value, and is the one that the return needs.
  const orderNo = /订单编号\D*(\d+)/.exec((await front(rider).textContent())!)![1]!
  await rideAndReturn(rider, owner, /orderId=(\d+)/.exec(rider.url())![1]!)

  // Two days at 188 yuan: 33.09 are the platform's, of which the partner has 40 %.
  await go(owner, 'pageD/ownerEarnings/ownerEarnings')
  // Two days come to 376 yuan; less 33.09 that leaves 342.91, which is then withdrawn in full.
  await front(owner).locator('.earning-card', { hasText: orderNo }).getByText('342.91元').waitFor()
  await tap(owner, '提现>>')
  await front(owner).getByPlaceholder('请输入提现金额').fill('342.91')
  await tap(owner, '微信账户')
  await tap(owner, '立即提现')
  await owner.getByText('申请成功').waitFor()

  await go(partner, 'pageD/partnerIndex/partnerIndex')
  await front(partner).getByRole('button', { name: '40%收益' }).tap()
  // 40 % of 33.09 is 13.236. The expected 13.23 shows that the fraction is cut off; rounding would
  // give 13.24.
  await front(partner).locator('.earning-card', { hasText: orderNo }).getByText('13.23', { exact: true }).waitFor()
  await tap(partner, '提现>')
  await at(partner, 'pageB/withdrawal/withdrawal')
  await tap(partner, '查看其它可提现金额')
  await partner.locator('.van-picker-column__item', { hasText: '40%收益' }).dispatchEvent('click')
  await partner.getByText('确定', { exact: true }).tap()
  // The chosen pot must show its own amount before anything is entered, or the withdrawal might be
  // set against another one.
  await front(partner).getByText('13.23', { exact: true }).waitFor()
  await fill('请输入提现金额', '13.23')
  await tap(partner, '立即提现')
  await partner.getByText('提现成功').waitFor()
  await tap(partner, '提现记录')
  await front(partner).getByText('+13.23').waitFor()
})
