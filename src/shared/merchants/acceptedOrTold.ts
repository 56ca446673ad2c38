import type { Id, Reply } from '../../api/endpoint'
import { tellUser } from '../../platform/dialogs'
import { isToasted } from '../../request/request'
import { accepted, arrived } from '../reply'

/** The same as `accepted`, but why it was refused stays until the user has read it: mostly what was typed about a person is wrong. */
export async function acceptedOrTold<Result>(request: Promise<Reply<Result>>, title = '温馨提示') {
  const reply = await accepted(request, { quiet: true })
  const refused = reply ? undefined : await arrived(request)
  if (refused && !isToasted(refused)) await tellUser(title, refused.message)
  return reply
}

/** The id of whom the user looks for, or nothing. */
export async function foundPerson(request: Promise<Reply<{ id: Id } | null>>, title?: string) {
  const reply = await acceptedOrTold(request, title)
  if (reply && !reply.result) await tellUser(title ?? '温馨提示', '未找到该用户，请核对信息')
  return reply?.result?.id
}
