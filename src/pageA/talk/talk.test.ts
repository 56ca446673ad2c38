import { beforeEach, expect, test, vi } from 'vitest'
import { calm, chatOpens, front, open, screen, tap, type } from '../../../tests/support/app'
import { say } from '../../../server/chatSocket'
import { db } from '../../../server/database'
import { people, type Person } from '../../../server/seed/people'
import { users } from '../../../server/tables'
import { writeContent } from '../../shared/chatFrames'

const placeholder = '在此输入信息'
const text = (content: string) => writeContent({ type: 'text', content })
const userOf = (who: Person) => db.select().from(users).all().find(({ id }) => id === people[who])!
const says = (who: Person, room: string, content: string) => say(userOf(who), room, text(content))
const shown = () => [...front().querySelectorAll('.talk-text')].map(row => row.textContent)

const ownersRoom = { homeNum: '601', memberuuid: `mt${people.owner}`, title: '老陈的车库' }

async function openRoom(query: Record<string, string> = ownersRoom) {
  await open('pageA/talk/talk', query, { as: people.rider })
  await chatOpens()
}

async function write(content: string) {
  await type(placeholder, content)
  await tap('发送')
}

beforeEach(() => { vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] }) })

async function pass(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await calm()
}

test('two talk: each message stands there once, in order, while it is on its way and after', async () => {
  await openRoom()
  await write('好的[7aC97biA]')
  await write('好的[7aC97biA]')
  says('owner', '601', '路上慢点')
  await calm()
  const expected = ['好的[7aC97biA]', '好的[7aC97biA]', '路上慢点']
  await pass(300)
  expect(shown().slice(-3)).toEqual(expected)
  await pass(10_000)
  expect(shown().slice(-3)).toEqual(expected)
  expect(screen().queryByLabelText('发送中')).toBeNull()
})
