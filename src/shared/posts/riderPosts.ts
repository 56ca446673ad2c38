import {
  selectUserCircleArticle, selectUserCircleDynamic, selectUserCircleTopic, selectUserCircleVideo, type Paging, type PostedIn,
} from '../../api/circle'
import type { Id, Page, Reply } from '../../api/endpoint'
import { pagedList } from '../pagedList'
import { accepted } from '../reply'
import { topicKind } from './contentKinds'
import { article, dynamic, video, type ListedPost } from './postKinds'

/** A post, or a topic, whose answers `countNum` counts. */
export type RidersPost = ListedPost & PostedIn & { topicname?: string }

type Ask = (query: Paging & { userid: Id }) => Promise<Reply<Page<RidersPost>>>
type Ended = Parameters<typeof pagedList<RidersPost>>[0]['ended']

/** What one rider has posted: a list for each kind, as the tabs of the rider's pages show them. */
export function postsOf(userid: Id, ended: Ended) {
  const listOf = (ask: Ask) => pagedList<RidersPost>({
    load: async page => (await accepted(ask({ userid, page, size: 10 })))?.result,
    ended,
    key: ({ id }) => id,
  })
  return [
    { kind: dynamic, list: listOf(selectUserCircleDynamic) },
    { kind: article, list: listOf(selectUserCircleArticle) },
    { kind: video, list: listOf(selectUserCircleVideo) },
    { kind: topicKind, list: listOf(selectUserCircleTopic) },
  ] as const
}
