import {
  delAreaArticleGiveLike, delAreaDynamicGiveLike, delAreaVideoGiveLike, insertAreaArticleComment, insertAreaArticleGiveLike, insertAreaArticleReply,
  insertAreaDynamicComment, insertAreaDynamicGiveLike, insertAreaDynamicReply, insertAreaVideoComment, insertAreaVideoGiveLike, insertAreaVideoReply,
  selectAreaArticleCommentList, selectAreaDynamicCommentList, selectAreaVideoCommentList, selectByIdAreaArticle, selectByIdAreaDynamic,
  selectByIdAreaVideo, type AreaItem,
} from '../../api/partner'
import { addDynamic } from '../../api/publish'
import { picturesIn } from '../display'
import { isPicture } from './articleBlocks'
import { articleContent, dynamicContent, place, taken, videoContent, type ContentKind, type Forwarding, type Sharing } from './contentKinds'
import type { PostKind } from './postKinds'

/** What partners publish for their area. It goes on into circles as what riders post there. */

type AreaKind = ContentKind & PostKind

const names: ContentKind['names'] = ['wechat', 'own', 'alipay']
const withoutCircle = '暂无圈子可转发'

export const areaArticleContent: AreaKind = {
  name: '地区文章',
  page: 'pageA/platformArticleDetail/platformArticleDetail',
  like: (articleid, userid) => insertAreaArticleGiveLike({ articleid, userid }),
  unlike: (articleid, userid) => delAreaArticleGiveLike({ articleid, userid }),
  read: (id, userid) => taken(selectByIdAreaArticle({ id, userid }), ({ areaArticle, detailsList: blocks }) => ({ ...areaArticle, blocks })),
  called: '文章',
  names,
  invites: true,
  thread: {
    heading: '文章点评专区', wire: 'lbAreaArticle', first: 0, size: 30,
    read: (articleid, query) => selectAreaArticleCommentList({ articleid, ...query }),
    comment: (articleid, comment) => insertAreaArticleComment({ articleid, ...comment }),
    reply: insertAreaArticleReply,
  },
  sharing: {
    title: ({ title = '' }) => title, pages: ['pageB/articleDetail/articleDetail', 'pageD/articleDetail/articleDetail'], older: true,
    menu: { title: '我分享了一篇文章', page: '/pageB/DynamicDetail/DynamicDetail' },
  },
  forward: ({ title = '', ...content }, to) => addDynamic({
    ...to, dynamiccontent: title, picture: (content.blocks ?? []).filter(block => isPicture(block, content)).map(block => block.content).slice(0, 9),
    ...place(content), ifactivity: 2,
  }),
  forwarded: ['发表成功', { icon: 'success' }],
  withoutCircle,
}

export const areaDynamicContent: AreaKind = {
  name: '地区动态',
  page: 'pageD/partnerIndex/dynamicDetail',
  like: (dynamicid, userid) => insertAreaDynamicGiveLike({ dynamicid, userid }),
  unlike: (dynamicid, userid) => delAreaDynamicGiveLike({ dynamicid, userid }),
  read: (id, userid) => selectByIdAreaDynamic({ id, userid }),
  called: '文章',
  names,
  invites: true,
  thread: {
    heading: '文章点评专区', wire: 'lbAreaDynamic', first: 0, size: 30, wordsFirst: true,
    read: (dynamicid, query) => selectAreaDynamicCommentList({ dynamicid, ...query }),
    comment: (dynamicid, comment) => insertAreaDynamicComment({ dynamicid, ...comment }),
    reply: insertAreaDynamicReply,
  },
  sharing: {
    title: ({ dynamiccontent = '' }) => dynamiccontent, picture: ({ picture }) => picturesIn(picture)[0],
    pages: ['pageB/DynamicDetail/DynamicDetail'], plainLinks: true,
  },
  forward: dynamicContent.forward,
  forwarded: dynamicContent.forwarded,
  withoutCircle,
}

export const areaVideoContent: AreaKind = {
  name: '地区视频',
  page: 'pageD/partnerIndex/videoDetail',
  hasCover: true,
  like: (videoid, userid) => insertAreaVideoGiveLike({ videoid, userid }),
  unlike: (videoid, userid) => delAreaVideoGiveLike({ videoid, userid }),
  read: (id, userid) => selectByIdAreaVideo({ id, userid }),
  called: '视频',
  names,
  invites: true,
  thread: {
    heading: '视频点评专区', wire: 'lbAreaVideo', first: 0, size: 30, wordsFirst: true,
    read: (videoid, query) => selectAreaVideoCommentList({ videoid, ...query }),
    comment: (videoid, comment) => insertAreaVideoComment({ videoid, ...comment }),
    reply: insertAreaVideoReply,
  },
  sharing: { title: ({ content = '' }) => content, pages: ['pageB/videoDetail/videoDetail', 'pageD/videoDetail/videoDetail'] },
  forward: videoContent.forward,
  forwarded: videoContent.forwarded,
  withoutCircle,
}

/** A row of the partners' lists, under the keys of every kind: it opens its page, is drawn and goes on as if it had been read there. */
export const areaPost = ({ createtime: create_time, standby, detailsList, ...item }: AreaItem, text: string) => ({
  ...item, create_time, circleid: '', blocks: detailsList ?? undefined, videolink: standby ?? '', surfaceplot: item.othertext ?? '',
  title: text, dynamiccontent: text, imagesarr: item.othertext, picture: item.othertext,
})
export type AreaPost = ReturnType<typeof areaPost>

const ofContentType = <Kind>(article: Kind, dynamic: Kind, video: Kind) => ({ contenttype }: AreaPost) =>
  contenttype === 1 ? article : contenttype === 2 ? dynamic : video

export const areaKindOf = ofContentType(areaArticleContent, areaDynamicContent, areaVideoContent)
/** From a list articles go on whole. */
export const forwardingOf = ofContentType<Forwarding>(
  { ...articleContent, withoutCircle }, { ...dynamicContent, withoutCircle }, { ...videoContent, withoutCircle },
)

export const listSharing: Sharing = {
  title: ({ content = '' }) => content, picture: ({ picture }) => picturesIn(picture)[0], pages: ['pageB/DynamicDetail/DynamicDetail'],
}
