import { app } from '../../server/app'
import { answer } from '../../server/answer'
import { config } from '../../src/config'
import { post, type Endpoint, type Id, type Reply } from '../../src/api/endpoint'
import type { Payment } from '../../src/api/order'

/** Signs in by itself: the password form has its own test. */
export const enter = post<{ id: Id }>('/test/enter')
answer(enter, ({ id = '' }, asker) => asker.signIn(id))
export const enterAsPartner = post<{ id: Id }>('/test/enterAsPartner')
answer(enterAsPartner, ({ id = '' }, asker) => { asker.partnerId = id })

const base = `/${config.contextPath}/App`

/** Signs a user in, for a request that `phone` can't send. */
export async function cookieOf(id: Id) {
  const response = await app.request(base + enter.path, { method: 'POST', body: new URLSearchParams({ id }) })
  return response.headers.get('set-cookie')?.split(';')[0] ?? ''
}

/** A phone that sends requests by hand, signed in as a user or nobody: `const rider = await phone(people.rider)`. */
export async function phone(id?: Id) {
  const cookies = new Map<string, string>()
  const keep = (pair: string) => cookies.set(pair.split('=')[0]!, pair)
  if (id) keep(await cookieOf(id))
  async function ask<Params extends object | void, Result>({ method, path }: Endpoint<Params, Reply<Result>>, params?: Partial<Params>): Promise<Reply<Result>> {
    const given = Object.entries(params ?? {}).filter(([, value]) => value !== undefined).map(([key, value]) => [key, String(value)])
    const sent = new URLSearchParams(given)
    const headers = { cookie: [...cookies.values()].join('; ') }
    const response = method === 'GET'
      ? await app.request(`${base}${path}?${sent.toString()}`, { headers })
      : await app.request(base + path, { method, headers, body: sent })
    for (const set of response.headers.getSetCookie()) keep(set.split(';')[0]!)
    return await response.json() as Reply<Result>
  }
  return ask
}

/** One that has signed in to a partner account, too. */
export async function partnersPhone(userId: Id, partnerId: Id) {
  const ask = await phone(userId)
  await ask(enterAsPartner, { id: partnerId })
  return ask
}

/** What the payment stand-in says when the user pays. */
export async function payNow(payment: Payment | string) {
  const order = typeof payment === 'string' ? payment : payment.orderInfo ?? payment.prepayid ?? payment.mchId ?? ''
  const response = await app.request('/provider/pay', { method: 'POST', body: new URLSearchParams({ order }) })
  return (await response.json() as Reply<null>).message
}
