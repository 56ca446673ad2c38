import { expect, test, vi } from 'vitest'
import { partnerId, password, people } from '../../../server/seed'
import { calm, fails, front, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { receivedCode } from '../../../tests/support/sms'
import { getPartnerMessageCode, insertAreaPartner, selectPartnerAppLogin, selectPartnerById, updatePartnerPassword } from '../../api/partner'
import { confirm, toast } from '../../platform/dialogs'
import { goBack, openPage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { stored } from '../../platform/storage'
import { completeSignIn } from '../../shared/people/signIn'
import { useStore } from '../../store'

const lastToast = () => toast.asked.at(-1)?.[0]
const agree = () => tap(screen().getByRole('checkbox'))

test.each([
  ['somebody without a verified name', people.unverified, undefined, [['pageA/map/attestationId']]],
  ['a private owner, who may become a merchant', people.owner, undefined, [['pageB/merchantsManage/merchantsManage']]],
  ['a merchant', people.merchantA, undefined, [['pageD/apply/apply'], ['pageD/partnerLogin/partnerLogin']]],
  ['whoever has the partner account open', people.partner, partnerId, [['pageD/registerSuccess/registerSuccess'], ['pageD/partnerLogin/partnerLogin']]],
])('the landing page leads on %s', async (_, as, partnerId, opened) => {
  await open('pageD/partner/partner', {}, { as, partnerId })
  confirm.answers(true, true, false)
  openPage.answers(...opened.map(() => undefined))
  await tap('立即报名')
  await tap(screen().getByText('立即进入'))
  expect(openPage.asked).toEqual(opened)
})

const ticked = () => [...front().querySelectorAll<HTMLInputElement>('.tick')].flatMap((box, n) => box.checked ? [n] : [])
const chongqing = async () => {
  pickColumns.answers([21, 0, 2])
  await tap('所在城市:')
}

test('a merchant applies in two steps: nothing is sent before all is there, and what the second needs survives a reload', async () => {
  await open('pageD/apply/apply', {}, { as: people.merchantB })
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('下一步')
  expect(lastToast()).toBe('请选择城市')
  await chongqing()
  expect(front().textContent).toContain('重庆市-直辖市')
  expect(ticked()).toEqual([])
  await type('备注:其他业务或者相关说明', '有')
  await type('备注:其他业务或者相关说明', '有店面')
  await tap('摩托车销售')
  await tap('租赁')
  expect(ticked()).toEqual([1, 5])
  vi.advanceTimersByTime(1000)
  await tap('下一步')

  await reload()
  expect(shownPage()).toBe('pageD/register/register')
  const phone = '13900000105'
  const steps: [() => Promise<unknown>, string][] = [
    [() => Promise.resolve(), '请输入手机号'],
    [() => type('请输入您的手机号', '129'), '请输入密码'],
    [() => type('请输入新密码(最少8位数字)', 'abc12'), '请输入验证码'],
    [() => type('请输入短信验证码', '1'), '请输入最少六位数的密码'],
    [() => type('请输入新密码(最少8位数字)', 'abc123'), '请输入正确的手机号'],
  ]
  const submit = async () => {
    vi.advanceTimersByTime(1500)
    await tap('确认注册')
  }
  for (const [step, answer] of steps) {
    await step()
    await submit()
    expect(lastToast()).toBe(answer)
  }
  await type('请输入您的手机号', phone)
  await tap('获取验证码')
  expect(sentTo(getPartnerMessageCode)).toEqual([{ phone }])
  await type('请输入短信验证码', receivedCode(phone))
  fails(insertAreaPartner, refusal('系统繁忙', 789))
  await submit()
  expect([shownPage(), lastToast()]).toEqual(['pageD/register/register', '系统繁忙'])
  fails(insertAreaPartner)
  await submit()
  expect(sentTo(insertAreaPartner).at(-1)).toMatchObject({ lbAccountNumber: phone, lbUserId: people.merchantB, lbProvince: '重庆市', lbCity: '直辖市', lbBusiness: '2,6', lbOther: '有店面' })
  expect(shownPage()).toBe('pageD/registerSuccess/registerSuccess')
})

test('back on the first step the place and the remark remain, the kinds are chosen anew; the second alone leads to the first', async () => {
  await open('pageD/register/register', {}, { as: people.merchantB })
  expect(shownPage()).toBe('pageD/apply/apply')
  await chongqing()
  await tap('租赁')
  await tap('下一步')
  goBack()
  await calm()
  expect([ticked(), front().textContent.includes('重庆市-直辖市')]).toEqual([[], true])
})

test('the partner account opens with its own password, and is forgotten at the next sign-in to the app', async () => {
  await open('pageD/partnerLogin/partnerLogin', {}, { as: people.partner })
  const signIn = async (answer: string) => {
    await tap('立即登录')
    expect([lastToast(), stored('partnerId')]).toEqual([answer, undefined])
  }
  await signIn('请阅读并同意Quelmar隐私政策和zu服务协议')
  await agree()
  await signIn('请输入手机号')
  await type('请输入您的手机号', '13900000006')
  await signIn('请输入密码')
  await type('请输入密码', 'guess-88')
  await signIn('手机号或密码错误')
  await type('请输入密码', password)
  useStore().SET_TIMECITY({ cityName: '成都市' }) // in another account
  await tap('立即登录')
  expect([shownPage(), stored('partnerId'), useStore().partnerId, useStore().timeCity]).toEqual(['pageD/partnerIndex/partnerIndex', partnerId, people.partner, {}])
  expect(sentTo(selectPartnerAppLogin)).toHaveLength(2)

  useStore().SET_TIMECITY({ cityName: '杭州市' })
  await completeSignIn(JSON.parse(stored('userInfo')!))
  expect([stored('partnerId'), useStore().partnerId, useStore().timeCity]).toEqual([undefined, '', {}])

  useStore().SET_ARTICLETITLE('只有我知道')
  await completeSignIn({ ...JSON.parse(stored('userInfo')!), id: people.rider })
  expect(useStore().articleTitle).toBe('')
})

test('whoever has left before the partner account opens stays where they are', async () => {
  await open('pageD/partner/partner', {}, { as: people.partner })
  void openPage('pageD/partnerLogin/partnerLogin')
  await calm()
  await agree()
  await type('请输入您的手机号', '13900000006')
  await type('请输入密码', password)
  screen().getByText('立即登录').click()
  goBack()
  await calm()
  expect([shownPage(), stored('partnerId')]).toEqual(['pageD/partner/partner', partnerId])
})

test('whoever has been signed out of the partner account is led to its sign-in', async () => {
  await open('pageD/partnerIndex/partnerIndex', {}, { as: people.partner })
  expect([sentTo(selectPartnerById), shownPage()]).toEqual([[{ id: '' }], 'pageD/partnerLogin/partnerLogin'])
})

test('a forgotten password is set anew against a code', async () => {
  await open('pageD/partnerLogin/partnerLogin', {}, { as: people.partner })
  await tap('忘记密码?')
  await agree()
  await type('请输入您的手机号', '13900000006')
  await type('请输入新密码', 'short77')
  await tap('确认密码')
  expect(lastToast()).toBe('密码最设置少八位数')
  await type('请输入新密码', 'secret-88')
  await tap('确认密码')
  expect(lastToast()).toBe('请输入短信验证码')
  await tap('获取验证码')
  await type('请输入短信验证码', receivedCode('13900000006'))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('确认密码')
  expect([lastToast(), sentTo(updatePartnerPassword)]).toEqual(['修改成功', [expect.anything(), expect.objectContaining({ userId: people.partner })]])
  vi.advanceTimersByTime(1000)
  await calm()
  expect(shownPage()).toBe('pageD/partnerLogin/partnerLogin')
})
