import type { HttpReply, Reply } from '../api/endpoint'
import { showSlowLoading, toast } from '../platform/dialogs'
import { topPage } from '../platform/pages'
import { RequestFailed } from '../request/http'
import { isToasted } from '../request/request'

/** Nothing when the request failed: the user has been told, and the page stays as it is. */
export async function arrived<Answer>(request: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await request
  } catch (error) {
    if (error instanceof RequestFailed) return undefined
    throw error
  }
}

/**
 * The reply when the back end has accepted the request, else nothing. A refusal's message is shown, once; `quiet` is for
 * the pages whose own rule is to say nothing.
 */
export async function accepted<Result>(request: Promise<Reply<Result>>, { quiet = false } = {}): Promise<Reply<Result> | undefined> {
  const reply = await arrived(request)
  if (reply?.code === 200) return reply
  if (reply && !quiet && !isToasted(reply)) toast(reply.message)
  return undefined
}

/**
 * What a tap waits for before it asks something, wants money or leads elsewhere: all of that would happen on the page in
 * front. Whoever has gone elsewhere meanwhile is left alone, and there is no answer.
 */
export async function ifStillHere<Answer>(answer: Promise<Answer>) {
  const page = topPage.value
  const given = await answer
  return topPage.value === page ? given : undefined
}

/** The result that a tap has to know before it goes on, for whoever is still there. */
export const learnt = async <Result>(request: Promise<Reply<Result>>) =>
  (await ifStillHere(accepted(request).finally(showSlowLoading())))?.result

/** `accepted` for what comes through the talk client: feed lists, whose envelope lies in the HTTP reply. */
export async function acceptedTalk<Result>(request: Promise<HttpReply<Reply<Result> | undefined>>, { quiet = false } = {}) {
  const reply = await arrived(request)
  if (reply?.data?.code === 200) return reply.data
  if (reply && !quiet) toast(reply.data?.message || '网络连接失败')
  return undefined
}
