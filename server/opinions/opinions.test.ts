import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../database'
import { refuse } from '../refusal'
import { people, seed } from '../seed'
import { comments, likes, reports, systemMessages, users } from '../tables'
import { like, likedBy, likesOf, removeComment, removeOpinions, report, takesOpinions, unlike } from '.'
import { comment, reply, thread, type Reply } from './comments'

seed()
const userBy = (id: string) => db.select().from(users).where(eq(users.id, id)).get()!
const [author, reader] = [userBy(people.owner), userBy(people.rider)]
for (const kind of ['poem', 'song']) takesOpinions(kind, (id = '') => id === 'hidden' ? refuse('gone') : { id, author: author.id, news: () => ({ type: 26, title: '', text: '' }) })

const texts = (all: Reply[]): string => all.map(({ comdetails, replies }) => comdetails + (replies.length ? `(${texts(replies)})` : '')).join()
const read = (kind: string, id: string) => thread(kind, id, reader.id, {}).list.map(({ comdetails, replies }) => `${comdetails}:${texts(replies)}`)

/** Writes a comment or a reply, and gives its id. */
function write(text: string, on: { kind: string; id: string } | string) {
  if (typeof on === 'string') reply(on, reader, text)
  else comment(on.kind, on.id, reader, text)
  return db.select().from(comments).where(eq(comments.comdetails, text)).get()!.id
}

test('a list tells how many like each row, and whether the viewer does; a second tap changes nothing', () => {
  const seen = (viewer?: string) => db.select({ all: likesOf('poem', users.id), own: likedBy(viewer, 'poem', users.id) }).from(users)
    .where(eq(users.id, people.nurse)).get()
  for (const user of [reader, reader, author]) like('poem', people.nurse, user)
  like('song', people.nurse, userBy(people.nurse))
  expect([seen(reader.id), seen(people.nurse), seen()]).toEqual([{ all: 2, own: 1 }, { all: 2, own: 0 }, { all: 2, own: 0 }])
  for (const _ of [1, 2]) unlike('poem', people.nurse, reader)
  expect(seen(reader.id)).toEqual({ all: 1, own: 0 })
})

test('a comment goes with all replies below it, a record with all opinions about it and their news, and nothing else goes', () => {
  const sizes = () => [likes, reports, comments, systemMessages].map(table => db.select().from(table).all().length)
  const before = sizes()
  const poem = { kind: 'poem', id: '1' }
  const stays = write('stays', { kind: 'song', id: '1' })
  write('beside', poem)
  const first = write('first', poem)
  const answered = write('answer', first)
  const deep = write('deep', answered)
  write('deeper', deep)
  for (const id of [first, deep, stays]) {
    like('comment', id, author)
    report('comment', id, author, '1')
  }
  expect(read('poem', '1')).toEqual(['first:answer(deep,deeper)', 'beside:'])

  removeComment(answered)
  expect(read('poem', '1')).toEqual(['first:', 'beside:'])

  like('poem', '1', reader)
  report('poem', '1', reader, '2')
  removeOpinions('poem', ['1'])
  expect(read('poem', '1')).toEqual([])
  expect(read('song', '1')).toEqual(['stays:'])
  expect(sizes()).toEqual(before.map(size => size + 1))
})

test('who may not see a record has no opinion about it', () => {
  const hidden = ['song', 'hidden'] as const
  for (const attempt of [() => like(...hidden, reader), () => report(...hidden, reader, '1'), () => comment(...hidden, reader, 'x'), () => read(...hidden)])
    expect(attempt).toThrow('gone')
})
