import { expect, test } from 'vitest'
import { calm, fails, inPage, sentTo } from '../../../tests/support/app'
import { people } from '../../../server/seed/people'
import { KvtChatServer } from '../../api/start'
import { toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { foundUserChat } from './chatStart'
import { openChat } from './openChat'

const chat = async () => {
  openPage.answers(undefined)
  await openChat(people.owner, '老陈')
}
const seen = () => [toast.asked.map(([text]) => text), openPage.asked.map(([path]) => path)]

test('a chat waits for the registration, and starts it again when that has failed', async () => {
  await inPage(() => {}, { as: people.rider })
  void foundUserChat('nothing')
  await chat()
  expect([sentTo(KvtChatServer).length, seen()]).toEqual([1, [[], ['pageA/talk/talk']]])

  await inPage(() => {}, { as: people.rider })
  fails(KvtChatServer, 'offline')
  await chat()
  fails(KvtChatServer)
  await chat()
  expect(seen()).toEqual([['网络连接失败'], ['pageA/talk/talk', 'pageA/talk/talk']])
})

test.each([['a visitor', undefined], ['whoever the chat refuses', people.rider]])('%s signs in first', async (_, as) => {
  await inPage(() => {}, { as })
  fails(KvtChatServer, { body: { code: 500, data: null } })
  await chat()
  expect(seen()).toEqual([['登录过期'], ['pages/login/APPlogin']])
})

test('nobody talks to himself', async () => {
  await inPage(() => {}, { as: people.owner })
  await chat()
  await calm()
  expect(seen()).toEqual([['不可以和自己对话！'], []])
})
