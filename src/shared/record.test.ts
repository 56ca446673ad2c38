import { expect, test } from 'vitest'
import type { Endpoint, Reply } from '../api/endpoint'
import { toast } from '../platform/dialogs'
import { store } from '../platform/storage'
import { RequestFailed } from '../request/http'
import { question } from './question'
import { needed, record } from './record'

const reply = (result: string, code = 200): Reply<string> => ({ code, message: '', result })

test('the newest question counts, whatever order the answers come in', async () => {
  const answers: ((answer: Reply<string>) => void)[] = []
  const { value, load } = record(() => new Promise<Reply<string>>(resolve => answers.push(resolve)))
  const both = [load(), load()]
  answers[1]!(reply('new'))
  answers[0]!(reply('old'))
  expect(await Promise.all(both)).toEqual([true, true])
  expect(value.value).toBe('new')
})

test('the last answer counts until there is a record, which no failure takes away', async () => {
  let answer: () => Promise<Reply<string>>
  const { value, state, refusal, load } = record(() => answer(), { quiet: true })
  const offline = () => Promise.reject(new RequestFailed('offline'))
  const refused = () => Promise.resolve({ ...reply('', 500), message: '系统繁忙' })
  const states = []
  for (answer of [refused, offline, refused, () => Promise.resolve(reply('there')), offline]) {
    await load()
    states.push(`${state.value} ${refusal.value}`)
  }
  expect([states, value.value]).toEqual([['refused 系统繁忙', 'failed ', 'refused 系统繁忙', 'loaded ', 'loaded '], 'there'])
})

test('a null is an answer only where there may be none; whoever needs more is told', async () => {
  const none = () => Promise.resolve<Reply<string | null>>({ code: 200, message: '', result: null })
  const [mayBeNone, mustBeThere] = [record(none, { orNone: true }), record(none as () => Promise<Reply<string>>)]
  expect([await mayBeNone.load(), await mustBeThere.load(), toast.asked]).toEqual([true, false, []])
  expect([await needed(mustBeThere), toast.asked]).toEqual([undefined, [['网络连接失败']]])
})

test('the last answer to a question is shown at once, to the same user alone', async () => {
  const ask = Object.assign(({ id }: { id: string }) => Promise.resolve(reply(`text ${id}`)), { path: '/text' }) as unknown as Endpoint<{ id: string }, Reply<string>>
  const shownTo = (user: string, id: string) => {
    store('userId', user)
    return record(question(ask, () => ({ id })))
  }
  await shownTo('1', 'a').load()
  const { shown, value } = shownTo('1', 'a')
  expect([shown.value, value.value, shownTo('1', 'b').shown.value, shownTo('2', 'a').shown.value]).toEqual(['text a', undefined, undefined, undefined])
})
