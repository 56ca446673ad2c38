import { addSingMessasge } from '../../api/chat'
import type { Id } from '../../api/endpoint'
import { userInfos } from '../../api/user'
import { ownId } from '../../platform/storage'
import { chatUserId, userIdOf, writeContent } from '../../shared/chat/chatFrames'
import { bargainGreeting, contactGreeting } from '../../shared/chat/chatGreetings'
import { accepted, arrived } from '../../shared/reply'

interface Opening {
  homeNum: Id
  memberuuid: string
  contact: boolean
  bargain: boolean
}

/** Puts greetings into the other one's mouth, one after the other, as the buttons that opened the room want them. */
export async function greet({ homeNum, memberuuid, contact, bargain }: Opening) {
  const own = chatUserId(ownId())
  const say = (content: string) => arrived(addSingMessasge({
    UUID: own,
    chatRoomMessageSingFrom: memberuuid,
    chatRoomMessageSingTo: own,
    chatRoomId: homeNum,
    chatRoomMessageSingContent: writeContent({ type: 'text', content }),
  }))
  const mobile = contact && (await accepted(userInfos({ userId: userIdOf(memberuuid) }), { quiet: true }))?.result?.lbMobile
  if (mobile) await say(contactGreeting(mobile))
  if (bargain) await say(bargainGreeting)
}
