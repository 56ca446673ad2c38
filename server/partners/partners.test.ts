import { beforeAll, expect, test } from 'vitest'
import { partnersPhone, phone } from '../../tests/support/phone'
import { post } from '../../src/api/endpoint'
import { answer } from '../answer'
import { partnerId, people, seed } from '../seed'
import { partnerAsking, partnerOf } from './index'

beforeAll(seed)

const ask = post<{ id?: string; lbUserId?: string }, string>('/test/partner')
answer(ask, (named, asker) => partnerAsking(asker, named).lbCity)

test('a partner’s data are for whoever has signed in to that account, under whichever name the request has for it', async () => {
  expect([partnerOf(people.partner)?.id, partnerOf(people.rider)]).toEqual([partnerId, undefined])
  const partner = await phone(people.partner)
  expect(await partner(ask)).toMatchObject({ code: 401 })
  const helper = await partnersPhone(people.rider, partnerId)
  for (const named of [{}, { id: partnerId }, { lbUserId: people.partner }, { lbUserId: '' }]) {
    expect(await helper(ask, named)).toMatchObject({ code: 200, result: '杭州市' })
  }
  for (const named of [{ id: people.partner }, { lbUserId: partnerId }]) {
    expect(await helper(ask, named)).toMatchObject({ code: 500, message: '无权查看或操作' })
  }
})
