import { expect, test } from 'vitest'
import { front, go, newIdCard, newPhone, proveName, random, register, signIn } from './support/browser'

test('a newcomer registers, proves the real name, signs out and in, and leaves for good', async () => {
  const phone = await newPhone()
  const page = front(phone)
  const at = (path: string) => page.and(phone.locator(`[data-page="${path}"]`)).waitFor()
  const fill = (placeholder: string, text: string) => page.getByPlaceholder(placeholder).fill(text)
  const tap = (text: string) => page.getByText(text, { exact: true }).tap()
  const mobile = `139${random(8)}`
  const signInByPassword = async () => {
    await at('pages/login/APPlogin')
    await fill('请输入您的手机号', mobile)
    await fill('请输入密码', 'secret-88')
    await page.getByRole('checkbox').check()
    await tap('立即登录')
  }
  const openSettings = async () => {
    await tap('我的')
    await tap('设置中心')
  }

  await phone.goto('/')
  await at('pages/login/APPlogin')
  await register(phone, mobile, 'secret-88')
  await phone.getByText('立即认证').tap()
  await proveName(phone, newIdCard())
  await at('pages/index/index')

  await openSettings()
  await tap('退出登录')
  await signInByPassword()
  await at('pages/index/index')

  await openSettings()
  await tap('注销账户')
  await phone.getByText('确定', { exact: true }).tap()
  await signInByPassword()
  await phone.getByText('手机号或密码错误').waitFor()
  expect(await phone.evaluate(() => localStorage.getItem('userId'))).toBeNull()
})

test('every account page fits the narrowest phone', async () => {
  const phone = await newPhone({ viewport: { width: 320, height: 568 } })
  await signIn(phone, '13800000001')
  for (const path of [
    'pages/login/APPlogin', 'pages/login/APPphonelogin', 'pages/login/APPregister', 'pageD/mySet/updatePhone',
    'pageD/mySet/mySet', 'pageA/map/attestationId', 'pages/mine/mine', 'pageD/personal/editInfo', 'pageD/collect/collect',
    'pageD/myinformation/follow', 'pageE/kefu/kefu', 'pageE/contactOur/contactOur', 'pageE/question/question',
  ] as const) {
    await go(phone, path)
    const scroller = phone.locator(`.page[data-front][data-page="${path}"] .page-scroller`)
    await scroller.locator('button, [role=tab]').first().waitFor()
    expect(await scroller.evaluate(element => element.scrollWidth), path).toBe(320)
  }
})
