import { expect, test, vi } from 'vitest'
import { calm, fails, open, refusal, reload, screen, sentTo, shownPage, tap, type } from '../../../tests/support/app'
import { receivedCode } from '../../../tests/support/sms'
import { people } from '../../../server/seed'
import { getMessageCode, insertUserInfo, updateUserPassword, updateUserPhone } from '../../api/login'
import { updateUserOldPhone, userInfo } from '../../api/user'
import { toast } from '../../platform/dialogs'
import { locate } from '../../platform/location'
import { openPage } from '../../platform/pages'
import { store, stored } from '../../platform/storage'
import { useStore } from '../../store'

const agree = () => tap(screen().getByRole('checkbox'))
const toasts = () => toast.asked.map(([text]) => text)

async function fill(phone: string, password: string) {
  await type('请输入您的手机号', phone)
  await tap('获取验证码')
  await type('请输入短信验证码', receivedCode(phone))
  await type('请输入新密码', password)
}

test.each([
  [{ longitude: 121.47, latitude: 31.23 }, ['上海市', '上海市']],
  [{ longitude: 120.13, latitude: 30.26 }, ['浙江省', '杭州市']],
  [undefined, ['四川省', '成都市']],
])('registers with the place of %j, or else with the last one known', async (position, place) => {
  await open('pages/login/APPregister')
  const store = useStore()
  store.SET_REGION({ provinceL: '四川省', cityL: '成都市', count: '武侯区', jD: 104.06, wD: 30.67 })
  store.SET_SUPERID(people.rider)
  locate.answers(position)
  const phone = `1391234${position ? Math.round(position.longitude * 10) : 5678}`
  await fill(phone, 'secret7')
  await agree()
  await tap(screen().getByRole('button', { name: '注册' }))
  expect(toasts().at(-1)).toBe('密码最设置少八位数')
  expect(sentTo(insertUserInfo)).toEqual([])

  await type('请输入新密码', 'secret-8')
  await tap(screen().getByRole('button', { name: '注册' }))
  expect(sentTo(insertUserInfo)).toEqual([{
    lbMobile: phone, code: receivedCode(phone), lbPassworld: 'secret-8', lbProvince: place[0], lbCity: place[1],
    lbSuperiorId: people.rider, lbAccess: '1', lbEquipmentId: '',
  }])
  expect(shownPage()).toBe('pages/index/index')
  expect(store.region).toMatchObject({ count: position ? undefined : '武侯区', jD: 104.06, wD: 30.67 })
})

test('gives an account without a phone number one, and goes back without looking for the place', async () => {
  await open('pageD/personal/setPayPwd', {}, { as: people.phoneless })
  const before = stored('userInfo')
  void openPage('pages/login/APPregister', { id: people.phoneless })
  await calm()
  await fill('13912340010', 'secret-88')
  await agree()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap(screen().getByRole('button', { name: '注册' }))
  expect(sentTo(updateUserOldPhone)).toHaveLength(1)
  expect(toasts().at(-1)).toBe('成功')
  vi.advanceTimersByTime(500)
  await calm()
  expect(shownPage()).toBe('pageD/personal/setPayPwd')
  expect(stored('userInfo')).toBe(before)
  expect(locate.asked).toEqual([])
  expect((await userInfo({ userId: people.phoneless })).result.lbMobile).toBe('13912340010')
})

test('changes the password of whoever is signed in, who stays so; only a reset asks for the agreement', async () => {
  await open('pages/login/APPforgetpwd')
  await tap('确认密码')
  expect(toasts()).toEqual(['请阅读并同意Quelmar隐私政策和zu服务协议'])

  await open('pageA/updatePwd/updatePwd', {}, { as: people.courier })
  await type('请输入您的手机号', '13800000014')
  await type('请输入新密码', 'secret-88')
  await tap('确认密码')
  expect(toasts().at(-1)).toBe('请输入短信验证码')
  await fill('13800000014', 'secret-88')
  await tap('确认密码')
  expect(toasts().at(-1)).toBe('修改成功')
  expect(sentTo(updateUserPassword).at(-1)).toMatchObject({ id: people.courier })
  expect(await userInfo({ userId: people.courier })).toMatchObject({ code: 200 })
})

test('the code button counts down from its tap, alone, and is free again after a refusal', async () => {
  await open('pageD/mySet/updatePhone', {}, { as: people.student })
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  const [old, another] = screen().getAllByText<HTMLButtonElement>('获取验证码')
  const [oldPhone, newPhone] = screen().getAllByPlaceholderText<HTMLInputElement>('请输入手机号')
  const typeInto = async (input: HTMLInputElement, text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
    await calm()
  }
  await tap(old!)
  expect(toasts()).toEqual(['请输入正确的手机号'])
  await typeInto(oldPhone!, '13800000013')
  await tap(old!)
  await tap(old!)
  expect(sentTo(getMessageCode)).toEqual([{ phone: '13800000013' }])
  expect(toasts().at(-1)).toBe('发送成功,请查看手机')
  vi.advanceTimersByTime(1000)
  await calm()
  expect([old!.textContent, old!.disabled, another!.textContent, another!.disabled]).toEqual(['59s', true, '获取验证码', false])

  fails(getMessageCode, refusal('获取验证码太频繁，请稍后再试'))
  await typeInto(newPhone!, '13912340011')
  await tap(another!)
  expect(toasts().at(-1)).toBe('获取验证码太频繁，请稍后再试')
  expect(another!.disabled).toBe(false)

  vi.advanceTimersByTime(59_000)
  await calm()
  expect([old!.textContent, old!.disabled]).toEqual(['获取验证码', false])
  await tap('确认变更')
  expect(toasts().at(-1)).toBe('请输入原手机短信验证码')
  expect(sentTo(updateUserPhone)).toEqual([])
})

test('who has recommended the app is kept until somebody has registered, whatever comes between', async () => {
  store('referrer', people.partner)
  await open('pages/login/APPlogin')
  await tap('注册')
  await reload()
  await fill('13912340012', 'secret-88')
  await agree()
  await tap(screen().getByRole('button', { name: '注册' }))
  expect(sentTo(insertUserInfo)).toMatchObject([{ lbSuperiorId: people.partner }])
  expect(stored('referrer')).toBeUndefined()
})
