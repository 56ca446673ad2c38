import { eq } from 'drizzle-orm'
import { say } from '../../server/chatSocket'
import { db } from '../../server/database'
import { people, type Person } from '../../server/seed/people'
import { users } from '../../server/tables'
import { writeContent, type MessageContent } from '../../src/shared/chat/chatFrames'

/** Somebody says something in a room. */
export const says = (who: Person, room: string, content: MessageContent | string = '在吗') =>
  say(db.select().from(users).where(eq(users.id, people[who])).get()!, room,
    writeContent(typeof content === 'string' ? { type: 'text', content } : content))
