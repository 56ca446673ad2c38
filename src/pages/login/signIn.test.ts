import { expect, test, vi } from 'vitest'
import { calm, fails, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { receivedCode } from '../../../tests/support/sms'
import { password, people } from '../../../server/seed'
import { insertUserInfo, selectUserAppLogin, selectUserVxZfbLogin } from '../../api/login'
import { comeBack, openOtherApp } from '../../platform/app'
import { confirm, toast } from '../../platform/dialogs'
import { alive, isInFront, run } from '../../platform/stack/pageStack'
import { signInWithWeChat, type WeChatUser } from '../../platform/signIn'
import { stored } from '../../platform/storage'
import { useStore } from '../../store'
import { isReferrer, offersOtherWays } from './signInRules'

const agree = () => tap(screen().getByRole('checkbox'))
const lastToast = () => toast.asked.at(-1)?.[0]

test('asks for one thing after the other, sends once, and keeps what was typed when refused', async () => {
  await open('pages/login/APPlogin')
  const steps: [() => Promise<unknown>, string][] = [
    [() => Promise.resolve(), '请阅读并同意Quelmar隐私政策和zu服务协议'],
    [agree, '请输入手机号'],
    [() => type('请输入您的手机号', '12800000001'), '请输入密码'],
    [() => type('请输入密码', 'guess'), '请输入正确的手机号'],
  ]
  for (const [step, answer] of steps) {
    await step()
    await tap('立即登录')
    expect(lastToast()).toBe(answer)
  }
  expect(sentTo(selectUserAppLogin)).toEqual([])

  await type('请输入您的手机号', '13800000001')
  await tap('立即登录')
  expect(lastToast()).toBe('手机号或密码错误')
  expect(screen().getByPlaceholderText<HTMLInputElement>('请输入密码').value).toBe('guess')
  expect(stored('userId')).toBeUndefined()

  await type('请输入密码', password)
  const button = screen().getByText('立即登录')
  button.click()
  await tap(button)
  expect(sentTo(selectUserAppLogin)).toHaveLength(2)
  expect(stored('userId')).toBe(people.rider)
  expect(JSON.parse(stored('userInfo')!)).toMatchObject({ lbWechatNickname: '远方有风' })
  expect(shownPage()).toBe('pages/index/index')
})

test('whoever has a short id, which may come as a number, is signed in, too', async () => {
  await open('pages/login/APPlogin')
  await agree()
  await type('请输入您的手机号', '13800000001')
  await type('请输入密码', password)
  fails(selectUserAppLogin, { body: { code: 200, message: '', result: { id: 7 } } })
  await tap('立即登录')
  expect(stored('userId')).toBe('7')
})

test('whose browser keeps no cookies learns why the sign-in page is back', async () => {
  await open('pages/login/APPlogin')
  await agree()
  await type('请输入您的手机号', '13800000001')
  await type('请输入密码', password)
  vi.spyOn(document, 'cookie', 'get').mockReturnValueOnce('')
  await tap('立即登录')
  expect([shownPage(), confirm.asked]).toEqual(['pages/login/APPlogin', [[expect.objectContaining({ text: expect.stringContaining('允许本网站使用Cookie') })]]])
})

test('with a code: a wrong one stays on the page, an unknown number goes on to the registration', async () => {
  await open('pages/login/APPphonelogin')
  await agree()
  await type('请输入您的手机号', '13912340001')
  await tap('获取验证码')
  const code = receivedCode('13912340001')
  await type('请输入短信验证码', `${code.slice(1)}x`)
  await tap('立即登录')
  expect(lastToast()).toBe('验证码错误')
  expect(shownPage()).toBe('pages/login/APPphonelogin')
  await type('请输入短信验证码', code)
  await tap('立即登录')
  expect(lastToast()).toBe('该手机号尚未注册')
  expect(shownPage()).toBe('pages/login/APPregister')
})

test.each([{ status: 500 }, 'offline' as const])('a failure (%j) signs nobody in', async fault => {
  await open('pages/login/APPphonelogin')
  fails(selectUserAppLogin, fault)
  await agree()
  await type('请输入您的手机号', '13800000001')
  await type('请输入短信验证码', '123456')
  await tap('立即登录')
  expect(shownPage()).toBe('pages/login/APPphonelogin')
  expect(toast.asked).toHaveLength(1)
  expect(stored('userId')).toBeUndefined()
})

/** Who the provider says somebody is. It vouches to this browser. */
async function provider<Answer>(service: string, nickName: string) {
  const body = new URLSearchParams({ nickName, address: 'https://host/?type=2' })
  return (await (await fetch(`/provider/${service}`, { method: 'POST', body })).json() as { result: Answer }).result
}

async function bind(phone: string) {
  expect(shownPage()).toBe('pages/login/APPbinding')
  await type('请输入您的手机号', phone)
  await tap('获取验证码')
  await type('请输入短信验证码', receivedCode(phone))
  await type('请输入新密码', 'secret-88')
  await agree()
  await tap('绑定并登录')
  expect(shownPage()).toBe('pages/index/index')
}

test('a newcomer from WeChat binds a phone number and keeps the name from there', async () => {
  await open('pages/login/APPlogin')
  useStore().SET_SUPERID(people.partner)
  const user = await provider<WeChatUser>('wechat', '新来的骑士')
  signInWithWeChat.answers(user)
  await tap('微信登录')
  await reload()
  await bind('13912340002')
  expect(sentTo(insertUserInfo)).toEqual([expect.objectContaining({ lbAppOpenid: user.openId, lbUnionid: user.unionId, lbWechatUrl: user.avatarUrl })])
  expect(sentTo(insertUserInfo)[0]).not.toHaveProperty('lbSuperiorId')
  expect(JSON.parse(stored('userInfo')!)).toMatchObject({ lbWechatNickname: '新来的骑士' })
})

/** Opened again by another app, the page shows again. */
async function reopened(launchArguments: string) {
  comeBack(launchArguments)
  run(alive.find(isInFront), 'show')
  await calm()
}

test('Alipay brings the user back once; a refusal of the identity stays on the page', async () => {
  await open('pages/login/APPlogin')
  openOtherApp.answers(true)
  const button = screen().getByLabelText('支付宝登录')
  button.click()
  await tap(button)
  expect(openOtherApp.asked).toHaveLength(1)
  await reopened('quelmar://alipay?not-json')
  expect(sentTo(selectUserVxZfbLogin)).toEqual([])

  const launch = await provider<string>('alipay', '蓝色头盔')
  fails(selectUserVxZfbLogin, refusal('授权已失效', 401))
  await reopened(launch)
  expect(shownPage()).toBe('pages/login/APPlogin')
  await reopened('')
  expect(sentTo(selectUserVxZfbLogin)).toHaveLength(1)

  fails(selectUserVxZfbLogin, refusal('该账号尚未绑定手机号'))
  await reopened(launch)
  await bind('13912340003')
  expect(JSON.parse(stored('userInfo')!)).toMatchObject({ lbAlipayNickname: '蓝色头盔' })
})

test.each([
  ['android', undefined, true],
  ['ios', { audittype: 1, versionnum: 228 }, false],
  ['ios', { audittype: 1, versionnum: 229 }, true],
  ['ios', { audittype: 0, versionnum: 229 }, false],
  ['ios', undefined, false],
] as const)('on %s with %j the other ways to sign in are offered: %s', (platform, audit, offered) => {
  expect(offersOtherWays(platform, audit)).toBe(offered)
})

test('only a user id on the clipboard names a referrer', () => {
  const copied = ['1', '1397250198346711041', '', '13972501983467110411', '12 34', 'https://x.cn/1', '1\n']
  expect(copied.filter(isReferrer)).toEqual(['1', '1397250198346711041'])
})
