/*
 * Drives the app's endpoints through `app.request`, without a socket, and checks how codes,
 * passwords, sessions and WeChat ids let somebody in or keep them out. `browser` plays a client
 * with cookies and a network address of its own, `codeFor` has a code sent and reads it back, and
 * `atOnce` lets two hundred such clients act together. The tests share one database, seeded once,
 * and the server's counters, so their order matters: a changed password or a network's spent tries
 * stay so for the tests that follow. A new test needs a phone number and a network on which no
 * other test's counts rest.
 */
import { eq } from 'drizzle-orm'
import { beforeAll, expect, test, vi } from 'vitest'
import { receivedCode } from '../../tests/support/sms'
import {
  bindMobile, endSession, getMessageCode, insertUserInfo, selectUserAppLogin, selectUserVxZfbLogin, updateUserPassword,
  updateUserPhone,
} from '../../src/api/login'
import type { Endpoint } from '../../src/api/endpoint'
import { getPartnerMessageCode, selectPartnerAppLogin } from '../../src/api/partner'
import { ifUserLogout, updateUser, userInfo, userLogout } from '../../src/api/user'
import { app } from '../app'
import { db } from '../database'
import { password, people, seed } from '../seed'
import { users, vehicles } from '../tables'
import { hashPassword } from './passwords'

// What hundreds type alike is hashed once.
vi.mock(import('./passwords'), async load => {
  const real = await load()
  // Keyed by password and hash together: a hash holds its random salt, so an account with a new
  // password gets a new entry and never an outdated answer.
  const answers = new Map<string, Promise<boolean>>()
  return {
    hashPassword: vi.fn(real.hashPassword),
    // Keeps the promise, not its result, so that calls which arrive while the first is still
    // hashing share its work.
    passwordMatches(password, hash) {
      const answer = answers.get(`${password} ${hash}`) ?? real.passwordMatches(password, hash)
      answers.set(`${password} ${hash}`, answer)
      return answer
    },
  }
})

beforeAll(seed)

/** A browser of its own: it keeps the cookies that it is given. */
function browser(remoteAddress = '') {
  const cookies = new Map<string, string>()
  const post = async (path: string, params: object) => {
    // Two cookies become one header such as `a=1; b=2`.
    const cookie = [...cookies].map(pair => pair.join('=')).join('; ')
    const response = await app.request(path, { method: 'POST', headers: { cookie }, body: new URLSearchParams(params as Record<string, string>) },
      { incoming: { socket: { remoteAddress } } })
    for (const set of response.headers.getSetCookie()) {
      // Takes the name and what stands before the first semicolon; attributes such as an expiry
      // are dropped, so a cookie stays in the jar until the server sets it anew.
      const [, name = '', value = ''] = /^(\w+)=([^;]*)/.exec(set) ?? []
      cookies.set(name, value)
    }
    return response.json()
  }
  // The result is called like a function for the app's own endpoints and has `provider` beside it,
  // both with the same cookies.
  return Object.assign(
    (endpoint: Pick<Endpoint<never, unknown>, 'path'>, params: object = {}) => post(`/jeecg-boots/App${endpoint.path}`, params),
    { provider: (path: string, params: object) => post(`/provider/${path}`, params) },
  )
}

/**
 * Asks from a new browser without an address, so the sending counts against that empty network and
 * not against the one that a test is about.
 */
async function codeFor(phone: string) {
  expect(await browser()(getMessageCode, { phone })).toMatchObject({ code: 200 })
  return receivedCode(phone)
}

/**
 * Always differs from the right code and keeps six digits: 000041 becomes 000042, and 999999 wraps
 * to 000000.
 */
const wrong = (code: string) => String((Number(code) + 1) % 1e6).padStart(6, '0')

test('a code works once, for its own number, and not after five wrong tries', async () => {
  const ask = browser()
  const mobile = '13800000001'
  const signIn = async (code: string) => (await ask(selectUserAppLogin, { mobile, code })).message
  expect(await signIn('')).toBe('请输入短信验证码')
  const code = await codeFor(mobile)
  // The other number's code costs this number's code one of its five tries, yet it still works
  // below.
  expect(await signIn(await codeFor('13800000002'))).toBe('验证码错误')
  // Two browsers send the right code together. Whether the second finds the code already used or
  // fails at the guarded update that uses it up, it reads the same message.
  const [first, second] = await Promise.all([ask, browser()].map(ask => ask(selectUserAppLogin, { mobile, code })))
  expect(first).toMatchObject({ code: 200, result: { id: people.rider } })
  expect(second).toMatchObject({ code: 500, message: '验证码已过期' })

  const next = await codeFor(mobile)
  // Each miss takes one from `triesLeft`, from 5 down to 0; after that even the right code reads
  // as expired.
  for (let i = 0; i < 5; i++) expect(await signIn(wrong(next))).toBe('验证码错误')
  expect(await signIn(next)).toBe('验证码已过期')
})

test('nobody gets on by guessing the codes of many numbers, and whoever else in the network has received one gets in', async () => {
  const [own, rider, thief] = [browser('10.0.0.7'), browser('10.0.0.7'), browser('10.0.0.7')]
  const mobile = '13800000001'
  // Signing in by password makes this browser a known one, whose tries the network's counter
  // leaves out.
  await own(selectUserAppLogin, { mobile, password })
  const guesses = []
  for (let n = 0; n < 30; n++) {
    // The codes go out under another network, so the thief's address pays for the guesses alone.
    // Thirty numbers with five guesses each make 150: 30 first tries are free, 100 of the other
    // 120 fit the network's limit, and 20 are turned away.
    const code = wrong(await codeFor(`139222200${10 + n}`))
    for (let i = 0; i < 5; i++) guesses.push((await thief(selectUserAppLogin, { mobile: `139222200${10 + n}`, code })).message)
  }
  // The first for each, and a hundred others.
  expect(guesses.filter(message => message === '验证码错误')).toHaveLength(130)
  // The network has no tries left by now, but the first try for a fresh code isn't counted, so a
  // code typed right gets through.
  expect(await rider(selectUserAppLogin, { mobile, code: await codeFor(mobile) })).toMatchObject({ code: 200 })
  const code = await codeFor(mobile)
  // After this miss the next try is no longer a free first one; it passes because the browser is
  // known.
  expect(await own(selectUserAppLogin, { mobile, code: wrong(code) })).toMatchObject({ message: '验证码错误' })
  expect(await own(selectUserAppLogin, { mobile, code })).toMatchObject({ code: 200 })
})

/** What two hundred riders read who all do the same at once, each in a new browser of one network. */
async function atOnce(network: string, act: (ask: ReturnType<typeof browser>, mobile: string) => Promise<{ message: string }>) {
  const mobiles = Array.from({ length: 200 }, (_, n) => String(13700000000 + n))
  // The new accounts borrow the rider's hash, so the seed's password fits them all and nothing has
  // to be hashed for them.
  const { passwordHash } = db.select().from(users).where(eq(users.id, people.rider)).get()!
  // Several tests call this with the same numbers, and accounts that are already there are left as
  // they are.
  db.insert(users).values(mobiles.map(lbMobile => ({ lbMobile, passwordHash }))).onConflictDoNothing().run()
  // A set of one message proves that all two hundred read the same.
  return new Set(await Promise.all(mobiles.map(async mobile => (await act(browser(network), mobile)).message)))
}

test('all riders of a rally sign in at once by password, after each has mistyped it', async () => {
  const signIn = (password: string) => atOnce('10.0.0.1', (ask, mobile) => ask(selectUserAppLogin, { mobile, password }))
  // These 200 failures stay on the network's counter, which allows 300.
  expect(await signIn('mistyped')).toEqual(new Set(['手机号或密码错误']))
  // A right password gives its count back. If it didn't, the counter would go from 200 to 300 and
  // half of the riders would be refused.
  expect(await signIn(password)).toEqual(new Set(['操作成功']))
})

test('all ask for a code before the first has used one; then a stranger who has codes sent to hundreds shuts out no known browser', async () => {
  const network = '10.0.0.2'
  expect(await atOnce(network, (ask, phone) => ask(getMessageCode, { phone }))).toEqual(new Set(['操作成功']))
  // Each code that is used gives its place back, so the network's count of unused codes returns
  // from 200 to 0.
  expect(await atOnce(network, (ask, mobile) => ask(selectUserAppLogin, { mobile, code: receivedCode(mobile) }))).toEqual(new Set(['操作成功']))

  const [mobile, partnersMobile] = ['13800000006', '13900000006']
  const own = browser(network)
  await own(selectUserAppLogin, { mobile, password })
  // Being known is looked up among users and then among partners, so the browser signs in as both.
  await own(selectPartnerAppLogin, { lbAccountNumber: partnersMobile, lbPassworld: password })
  const replies = []
  // One after the other, so that the refused request is the last. Each number is asked for once
  // and stays below its own limit of ten; what stops the 501st is the network's limit of 500.
  for (let n = 0; n < 501; n++) replies.push(await browser(network)(getMessageCode, { phone: String(13600000000 + n) }))
  expect(replies.filter(({ code }) => code === 200)).toHaveLength(500)
  expect(replies.at(-1)).toMatchObject({ code: 429, message: '当前网络获取验证码太频繁，请切换网络或稍后再试' })
  expect(await own(getMessageCode, { phone: mobile })).toMatchObject({ code: 200 })
  expect(await own(getPartnerMessageCode, { phone: partnersMobile })).toMatchObject({ code: 200 })
})

test('a newcomer registers with the code that the sign-in has refused, and leaves no way in after leaving', async () => {
  const ask = browser()
  const lbMobile = '13911110001'
  const code = await codeFor(lbMobile)
  // The code is right, but the refusal comes before it is used up, so the registration below can
  // send it again.
  expect((await ask(selectUserAppLogin, { mobile: lbMobile, code })).message).toBe('该手机号尚未注册')
  const { result } = await ask(insertUserInfo, { lbMobile, code, lbPassworld: 'secret-88', lbAccess: 1, lbSuperiorId: people.rider })
  expect(await ask(userInfo, { userId: result.id })).toMatchObject({ code: 200, result: { lbMobile, lbAuthStatus: 0 } })
  // Without its first letter the search finds both `lbPassworld` and `passwordHash`, in either
  // case of the p.
  expect(JSON.stringify(result)).not.toContain('asswor')
  expect((await ask(insertUserInfo, { lbMobile, code: await codeFor(lbMobile), lbPassworld: 'secret-99' })).message).toBe('该手机号已被注册')

  // Registering has signed this browser in as the newcomer, who may close no account but their
  // own.
  expect(await ask(userLogout, { userId: people.rider })).toMatchObject({ code: 500 })
  expect(await ask(userLogout, { userId: result.id })).toMatchObject({ code: 200 })
  expect((await ask(ifUserLogout, { userId: result.id })).result).toEqual({ ifUserLogout: 2 })
  // The same words as for a wrong password, so the reply doesn't tell that there once was an
  // account.
  expect((await ask(selectUserAppLogin, { mobile: lbMobile, password: 'secret-88' })).message).toBe('手机号或密码错误')
})

test('a new password ends every other session; a number changes only against both codes', async () => {
  const [mine, stolen] = [browser(), browser()]
  const phone = '13800000011'
  const id = people.nurse
  for (const ask of [mine, stolen]) await ask(selectUserAppLogin, { mobile: phone, password })
  // Being signed in isn't enough: the number has to be the account's own, and then its code is
  // asked for.
  expect((await mine(updateUserPassword, { id, phone: '13800000002', code: '', password: 'new-secret' })).message).toBe('请输入当前账号绑定的手机号')
  expect((await mine(updateUserPassword, { id, phone, code: '', password: 'new-secret' })).message).toBe('请输入短信验证码')
  expect(await mine(updateUserPassword, { id, phone, code: await codeFor(phone), password: 'new-secret' })).toMatchObject({ code: 200 })
  expect(await mine(userInfo, { userId: id })).toMatchObject({ code: 200 })
  // The browser that made the change stays signed in, while the other one is treated like somebody
  // who never signed in.
  expect((await stolen(userInfo, { userId: id })).message).toBe('该用户不存在')

  const newPhone = '13911110002'
  const change = { id, oldPhone: phone, newPhone, oldCode: await codeFor(phone), newCode: await codeFor(newPhone) }
  // Neither this refusal nor the next uses up a code: `change` succeeds below with the very codes
  // that it has here.
  expect((await mine(bindMobile, { userId: id, mobile: newPhone, code: change.newCode })).message).toBe('该账号已绑定手机号')
  expect((await mine(updateUserPhone, { ...change, oldCode: wrong(change.oldCode) })).message).toBe('原手机验证码错误')
  expect(await mine(updateUserPhone, change)).toMatchObject({ code: 200 })
  await mine(endSession)
  expect((await mine(userInfo)).message).toBe('该用户不存在')
  expect(await mine(selectUserAppLogin, { mobile: newPhone, password: 'new-secret' })).toMatchObject({ code: 200, result: { id } })
})

test('a WeChat id opens an account only in the browser that WeChat has vouched to', async () => {
  const ask = browser()
  // The provider's answer is remembered for this browser, which is what makes the `openId` worth
  // anything here.
  const { result: { openId } } = await ask.provider('wechat', { nickName: '远方有风' })
  expect(await browser()(selectUserVxZfbLogin, { openId, state: 3 })).toMatchObject({ code: 401 })
  expect(await ask(selectUserVxZfbLogin, { openId, state: 3 })).toMatchObject({ code: 200, result: { id: people.rider } })

  const { result: newcomer } = await ask.provider('wechat', { nickName: '新来的骑士' })
  expect(await ask(selectUserVxZfbLogin, { openId: newcomer.openId, state: 3 })).toMatchObject({ code: 500 })
  const lbMobile = '13911110003'
  const registration = { lbMobile, code: await codeFor(lbMobile), lbPassworld: 'secret-88', lbAppOpenid: newcomer.openId, lbWechatNickname: '北川机车' }
  // The same form and the same code succeed in the next line; what is missing here is the browser
  // to which the id was vouched.
  expect(await browser()(insertUserInfo, registration)).toMatchObject({ code: 500 })
  // The name comes from the provider, not from the form, which claims another one.
  expect(await ask(insertUserInfo, registration)).toMatchObject({ code: 200, result: { lbWechatNickname: '新来的骑士' } })
})

test('a profile is linked with the WeChat account that has just been signed in with, if it is nobody else’s', async () => {
  const ask = browser()
  const id = people.mechanic
  await ask(selectUserAppLogin, { mobile: '13800000010', password })
  const link = async (nickName: string, from = ask) => {
    // `from` is the browser that the provider answers, whereas the profile is always changed
    // through `ask`; with two different browsers the id is known but not vouched for.
    const { result: { openId, unionId } } = await from.provider('wechat', { nickName })
    // The `unionId` sent is made up, so the comparison below holds only if the server stores the
    // one that it got from the provider.
    const { code } = await ask(updateUser, { id, lbAppOpenid: openId, lbUnionid: 'union-forged', lbWechatNickname: nickName })
    const { result } = await ask(userInfo, { userId: id })
    return [code, result.lbAppOpenid === openId && result.lbUnionid === unionId]
  }
  expect(await link('新的微信', browser())).toEqual([500, false])
  expect(await link('远方有风')).toEqual([500, false])
  expect(await link('新的微信')).toEqual([200, true])
})

test('others read a name, a phone and a role, but no papers', async () => {
  const ask = browser()
  await ask(selectUserAppLogin, { mobile: '13800000001', password })
  const { result } = await ask(userInfo, { userId: people.owner })
  expect(result).toMatchObject({ lbWechatNickname: '老陈的车库', lbMobile: '13800000002', lbIfMerchant: 1 })
  // The reply holds the user twice, flat and under `lbUser`, and a paper left in either place
  // would be given away.
  for (const seen of [result, result.lbUser]) {
    expect([seen.lbIdCard, seen.lbIdCardUrl, seen.lbDrivingLicenceImg, seen.lbSignaTure]).toEqual([null, null, null, null])
  }
})

test('a phone number is for the other party of an order, and for all users while its owner offers a motorcycle', async () => {
  const phoneOf = async (userId: string, reader?: string) => {
    const ask = browser()
    if (reader) await ask(selectUserAppLogin, { mobile: reader, password })
    const { result } = await ask(userInfo, { userId })
    expect(result.lbUser.lbMobile).toBe(result.lbMobile)
    return result.lbMobile
  }
  const [rider, mechanic, student] = ['13800000001', '13800000010', '13800000013']
  // Without a condition this takes every vehicle off the shelf, so that no number is shown because
  // of an offer. It stays so for the tests that follow.
  db.update(vehicles).set({ lbIsShelf: 2 }).run()
  // In turn a rider without an order with the student, the mechanic who has one, and the student's
  // own view.
  expect([await phoneOf(people.student, rider), await phoneOf(people.student, mechanic), await phoneOf(people.student, student)])
    .toEqual([null, student, student])
  expect(await phoneOf(people.mechanic, student)).toBe(mechanic)
  db.update(vehicles).set({ lbIsShelf: 1 }).where(eq(vehicles.lbUploadingUserId, people.student)).run()
  // An offer opens the number to signed-in users, but not to a visitor.
  expect([await phoneOf(people.student, rider), await phoneOf(people.student)]).toEqual([student, null])
})

test('guessing a password comes to an end, but not for a browser that has been signed in before', async () => {
  const [own, former] = [browser(), browser()]
  const mobile = '13800000012'
  const enter = async (ask: typeof own, password: string) => (await ask(selectUserAppLogin, { mobile, password })).message
  // Fifteen are more than the ten tries of an account, so this passes only because a right
  // password gives its try back.
  const right = await Promise.all(Array.from({ length: 15 }, () => enter(browser(), password)))
  expect(new Set(right)).toEqual(new Set(['操作成功']))
  // Both sign in and out again: what marks a browser as known outlives its session.
  for (const ask of [own, former]) {
    await enter(ask, password)
    await ask(endSession)
  }
  const changed = { phone: mobile, code: await codeFor(mobile), password: 'new-secret' }
  // The new password gives `own` a fresh mark, while the mark of `former` belongs to the old
  // password and no longer helps it.
  expect(await own(updateUserPassword, changed)).toMatchObject({ code: 200 })

  const guesses = await Promise.all(Array.from({ length: 15 }, (_, i) => enter(browser(), `guess-${i}`)))
  expect(guesses.filter(message => message === '手机号或密码错误')).toHaveLength(10)
  // Even the right password is refused now, as a new browser and `former` share the ten tries that
  // the guesses have used up.
  for (const ask of [browser(), former]) expect(await enter(ask, changed.password)).toContain('次数过多')
  for (let i = 0; i < 9; i++) expect(await enter(own, `guess-${i}`)).toBe('手机号或密码错误')
  // This is the tenth try of `own`. It gives back itself but not the nine misses before it, so one
  // more miss makes ten and the right password is refused below.
  expect(await enter(own, changed.password)).toBe('操作成功')
  await own(endSession)
  await enter(own, 'guess')
  expect(await enter(own, changed.password)).toContain('次数过多')

  const again = { ...changed, code: await codeFor(mobile), password: 'newer-secret' }
  expect(await own(updateUserPassword, again)).toMatchObject({ code: 200 })
  // Tries are counted together with the mark or the hash, both of which the new password replaces,
  // so everybody starts from zero.
  for (const ask of [browser(), former, own]) expect(await enter(ask, again.password)).toBe('操作成功')
})

test('one password tried for many accounts comes to an end; many tried for one account leave the network to the others', async () => {
  const network = '10.0.0.3'
  const enter = async (mobile: string, password: string, ask = browser(network)) => (await ask(selectUserAppLogin, { mobile, password })).message
  const own = browser(network)
  await enter('13800000001', password, own)
  // Ten of these reach the password check and count for the network as well; the other 390 stop at
  // the account's limit and cost the network nothing.
  await Promise.all(Array.from({ length: 400 }, (_, n) => enter('13800000002', `guess-${n}`)))
  expect(await enter('13800000003', password)).toBe('操作成功')
  const guesses = await Promise.all(Array.from({ length: 400 }, (_, n) => enter(String(13600000000 + n), 'password')))
  // 300 tries for the network less the ten spent above leave 290. Numbers without an account count
  // like any others and read the same message.
  expect(guesses.filter(message => message === '手机号或密码错误')).toHaveLength(290)
  expect(await enter('13800000003', password)).toContain('当前网络登录失败次数过多')
  expect(await enter('13800000001', password, own)).toBe('操作成功')
  // The network is asked before the account, so these ten are turned away without touching the
  // account's tries, and its owner gets in from elsewhere.
  for (let n = 0; n < 10; n++) await enter('13800000004', 'guess')
  expect(await enter('13800000004', password, browser('10.0.0.4'))).toBe('操作成功')
})

test('one code opens one account and has one password hashed, however often the form is sent at once', async () => {
  const lbMobile = '13911110004'
  const form = { lbMobile, code: await codeFor(lbMobile), lbPassworld: 'secret-88' }
  // Earlier tests have hashed passwords too, and their calls would be counted below.
  vi.mocked(hashPassword).mockClear()
  const replies = await Promise.all([1, 2, 3].map(() => browser()(insertUserInfo, form)))
  expect(replies.map(({ code }) => code).sort()).toEqual([200, 500, 500])
  expect(replies.find(({ code }) => code === 500)!.message).toBe('验证码已过期')
  // The losers are refused before the costly hashing, not after it, because the code is checked
  // again when their turn comes.
  expect(hashPassword).toHaveBeenCalledOnce()
})
