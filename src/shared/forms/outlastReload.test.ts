import { describe, expect, test, vi } from 'vitest'
import { calm, open, reload, screen, tap, type } from '../../../tests/support/app'
import { people } from '../../../server/seed'
import type { PagePath } from '../../pageTable'
import { openPage, relaunch, switchTab } from '../../platform/pages'
import type { Query } from '../../platform/pageStack'
import { store } from '../../platform/storage'

const as = people.owner
const typed = '88'

async function openAbove(path: PagePath, query?: Query) {
  void openPage(path, query)
  await calm()
}

const isThere = () => screen().queryAllByDisplayValue(typed).length > 0

test.each<[path: PagePath, query: Query, placeholder: string]>([
  ['pageD/personal/editInfo', {}, '请填写你的个性签名'],
  ['pageE/carOtherMsg/carOtherMsg', {}, '请输入日限里程'],
  ['pageE/question/question', {}, '请输入详细内容（最多100个字）'],
  ['pageE/rentCarInfo/rentCarInfo', {}, '请输入起租天数'],
])('%s keeps what is being typed when the phone reloads the app', async (path, query, placeholder) => {
  await open('pages/mine/mine', {}, { as })
  await openAbove(path, query)
  await type(placeholder, typed)
  await reload()
  expect(screen().getByPlaceholderText<HTMLInputElement>(placeholder).value).toBe(typed)
})

async function typeQuestion() {
  await open('pages/mine/mine', {}, { as })
  await openAbove('pageE/question/question')
  await type('请输入详细内容（最多100个字）', typed)
}

describe('nobody finds', () => {
  test('what has been sent, however soon the app is reloaded', async () => {
    await typeQuestion()
    vi.useFakeTimers({ toFake: ['setTimeout'] }) // the page stays
    await tap('立即提交')
    vi.useRealTimers()
    await reload()
    expect([screen().getByText('立即提交'), isThere()]).toEqual([expect.anything(), false])
  })

  test('what was on a page that has been left', async () => {
    await typeQuestion()
    await relaunch('pageE/question/question')
    await calm()
    expect(isThere()).toBe(false)

    await type('请输入详细内容（最多100个字）', typed)
    await openAbove('pageD/mySet/mySet')
    await reload()
    await switchTab('pages/mine/mine') // without a look at the question
    await openAbove('pageE/question/question')
    await reload()
    expect(isThere()).toBe(false)
  })

  test('what another user has typed', async () => {
    await typeQuestion()
    store('userId', people.rider)
    await reload()
    expect(isThere()).toBe(false)
  })
})
