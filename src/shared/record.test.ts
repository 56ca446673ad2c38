import { expect, test } from 'vitest'
import type { Reply } from '../api/endpoint'
import { RequestFailed } from '../request/http'
import { record } from './record'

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

test('a null is an answer only where there may be none', async () => {
  const none = () => Promise.resolve<Reply<string | null>>({ code: 200, message: '', result: null })
  const [mayBeNone, mustBeThere] = [record(none, { orNone: true }), record(none as () => Promise<Reply<string>>)]
  expect([await mayBeNone.load(), await mustBeThere.load()]).toEqual([true, false])
})
