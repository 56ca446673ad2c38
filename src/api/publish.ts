/** Posting dynamics, the check before any post, and the counts of shares. */
import type { BatchPost } from './circle'
import { post, type Id } from './endpoint'

/** The circles offered to a poster are the lists of the circle pages. */
export { selectHotCircleList as hotCircle, selectUserApplyList as myJoinCircle } from './circle'

export { selectSensitiveWords } from './start'

interface NewDynamic {
  userid: Id
  dynamiccontent: string
  /** A forwarded post's pictures come as one text, joined by ",". */
  picture: string | string[]
  location: string
  ifactivity: number
}

export const addDynamic = post<NewDynamic & { circleid: Id }>('/lbCircleDynamic/insertCircleDynamic')
export const insertBatchDynamic = post<NewDynamic & BatchPost>('/lbCircleDynamic/insertBatchDynamic')
/** The managed identities that batch posts appear under. */
export const selectNoCircle = post<void, { id: Id; robot_name: string }[]>('/lbFriendsCircle/selectNoCircle')

// Each counts one share or forward

export const updateArticleForwardNum = post<{ id: Id }>('/lbCircleArticle/updateArticleForwardNum')
export const updateDynamicForwardNum = post<{ id: Id }>('/lbCircleDynamic/updateDynamicForwardNum')
export const updateTopicForwardNum = post<{ id: Id }>('/lbCircleTopic/updateTopicForwardNum')
export const updateVideoForwardNum = post<{ id: Id }>('/lbCircleVideo/updateVideoForwardNum')
