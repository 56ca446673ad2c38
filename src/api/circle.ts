/** Circles, what riders post in them, and who follows whom. Pages count from 0 unless a line says otherwise. */
import { post, type Id, type Page } from './endpoint'
import type { PersonInRow } from './user'

export * from './postComment'

export interface Paging {
  page: number
  size: number
}

// Circles

/** A circle in a list. Its name is `circleName(circle)`. */
export interface Circle {
  id: Id
  /** 1 interest, 2 region, 3 car model. */
  circletype: number
  /** Region circles have one, too, beside their city. */
  circlename: string | null
  /** Of region circles. */
  cityName: string | null
  /** Of car-model circles, as the next two. */
  brandName: string | null
  /** The vehicle type's name. */
  modelsName: string | null
  vehiclename: string | null
  coverpicture: string
  /** The owner's name as shown. */
  circlemain: string | null
  /** 1 = the asking user is a member. */
  memberNum: number
  /** How many members there are. */
  countNum: number
  /** 1 = has no owner and looks for one. */
  recruitstate: number
  /** New items, on circles that the user has joined. */
  messageNum?: number
  /** "a" to "z"; anything else stays out of the letter index. */
  namePinYin?: string
  cityPinYin?: string
}

export interface CircleDetail extends Circle {
  /** A city without its "市". */
  areaid: string | null
  brandid: Id | null
  modelsid: Id | null
  /** The owner's user id. */
  userid: Id | null
  /** For the owner alone. */
  releasewechat: string | null
  circlecontent: string | null
  circleinterest: string | null
  robottype: string | null
}

/** What an owner writes about a circle. Each kind has its own set of fields. */
export interface CircleForm {
  userid: Id
  circletype: string | number
  circlename?: string
  circlemain?: string
  releasewechat?: string
  circlecontent?: string
  circleinterest?: string
  coverpicture?: string
  areaid?: string
  brandid?: Id
  modelsid?: Id
  vehiclename?: string
  robottype?: string
}

export interface CircleBrand {
  id: Id
  lbName: string
  lbImage: string
  brandPinYin: string
}

export const selectHotCircleList =
  post<Paging & { userid: Id; /** Search text. */ synthesis?: string; /** Without its "市". */ city?: string }, Page<Circle>>(
    '/lbFriendsCircle/selectHotCircleList')
export const selectItCircleList =
  post<Paging & { userid: Id; /** Search text. */ circlename?: string }, Page<Circle>>('/lbFriendsCircle/selectItCircleList')
export const selectRlCircleList =
  post<Paging & { userid: Id; /** Search text. */ areaid?: string }, { hotPageInfo: Page<Circle>; sourceList: Circle[] }>(
    '/lbFriendsCircle/selectRlCircleList')
export const selectMsCircleList =
  post<Paging & { userid: Id; /** Search text. */ brandid?: string }, { hotPageInfo: Page<Circle>; sourceList: CircleBrand[] }>(
    '/lbFriendsCircle/selectMsCircleList')
export const selectBdCircleList = post<Paging & {
  userid: Id
  brandid: Id
  modelsid: Id
  displacement: string | number
  friendsNum: string | number
  textNum: string | number
}, Page<Circle>>('/lbFriendsCircle/selectBdCircleList')
export const selectUserCircleList = post<Paging & { userId: Id }, Page<Circle>>('/lbFriendsCircle/selectUserCircleList')
/** `memberNum` is told for `myuserid`, the one who looks at another user's circles. */
export const selectUserApplyList =
  post<Paging & { userId: Id; myuserid?: Id }, Page<Circle>>('/lbFriendsCircle/selectUserApplyList')
export const selectCircleById = post<{ id: Id; userid?: Id }, CircleDetail>('/lbFriendsCircle/selectCircleById')
export const insertFriendsCircle = post<CircleForm>('/lbFriendsCircle/insertFriendsCircle')
export const updateFriendsCircle = post<CircleForm & { id: Id }>('/lbFriendsCircle/updateFriendsCircle')

export const selectCarModelList = post<void, { id: Id; lbName: string }[]>('/lbFriendsCircle/selectCarModelList')
export const selectVehicleBrand = post('/lbFriendsCircle/selectVehicleBrand')
export const selectBrandList = post<{ brandname: string }, { id: Id }[]>('/lbFriendsCircle/selectBrandList')

// Members and owners

/** With the user's id. */
export type CirclePerson = PersonInRow & { id: Id }
export type CircleMember = CirclePerson & { /** 1 = the owner. */ identity: number }

export const selectMemberList = post<Paging & { circleid: Id; username?: string }, Page<CircleMember>>('/lbFriendsCircle/selectMemberList')
export const selectJoinUserList = post<Paging & { circleid: Id }, Page<CirclePerson>>('/lbFriendsCircle/selectJoinUserList')
export const insertMember = post<{ circleid: Id; userid: Id }>('/lbFriendsCircle/insertMember')
export const deleteCircleMember = post<{ circleid: Id; userid: Id }>('/lbFriendsCircle/deleteCircleMember')
export const selectSalesBusinessList =
  post<void, { id: Id; salesbusinessname: string }[]>('/lbCircleApply/selectSalesBusinessList')
export const insertCircleApply = post<{
  circleid: Id
  circlename: string
  userid: Id
  username: string
  idcardnum: string
  locationcity: string
  professional: string
  education: string
  /** 1 = has managed a circle before, 2 = has not. */
  mgrsuffer: number
  businessid: Id[]
  reason: string
}>('/lbCircleApply/insertCircleApply')

// What is posted. `contenttype`: 1 article, 2 dynamic, 3 video

/** Several pictures are one text, joined by ","; null or empty means none. */
export type PictureList = string | null

export interface Post extends PersonInRow {
  id: Id
  /** The author. */
  userid: Id
  circleid: Id
  create_time: string
  likenum: number
  /** Comments. */
  countNum: number
  viewsnum: number
  /** 0 = the viewer has not liked it. */
  givelikeNum: number
  /** 0 = the viewer does not follow the author; only in a detail. */
  mutuallyNum?: number
  /** 2 = posted under a managed identity, which has no home page and cannot be followed. */
  robotstate?: number
}

export interface Dynamic extends Post {
  dynamiccontent: string
  picture: PictureList
  location: string
}

export interface Article extends Post {
  title: string
  imagesarr: PictureList
  location: string
  /** 1 yes, 2 no, as `placedtop`. */
  boutique: number
  placedtop: number
}

/** A text, or the address of a picture. */
export interface ArticleBlock {
  content: string
  /** Its place, from 0. */
  paragraph: number
}

export interface Video extends Post {
  content: string
  videolink: string
  /** The cover picture. */
  surfaceplot: string
  location: string
  /** List rows have this in place of `create_time`. */
  createTime?: string
}

export interface TopicAnswer extends Post {
  content: string
  picture: PictureList
}

export interface Topic extends PersonInRow {
  id: Id
  userid: Id
  circleid: Id
  topicname: string
  create_time: string
  /** All of them, not a page. */
  topicAnswerList: TopicAnswer[]
}

/** An article, dynamic or video in a list that mixes them. */
export interface MixedPost extends PersonInRow {
  id: Id
  userid: Id
  circleid: Id
  contenttype: number
  create_time: string
  /** 2 = posted under a managed identity, as in `Post`. */
  robotstate?: number
  /** The text; an article's title. */
  content: string
  /** The pictures; a video's cover. */
  othertext: PictureList
  location: string
  boutique: number
  placedtop: number
  givelikeNum: number
  likenum: number
  countNum: number
  viewsnum: number
}

/** The circle that an item of one user's list was posted in; the names are in lower case here. */
export interface PostedIn {
  circletype: number
  circlename: string | null
  cityname: string | null
  brandname: string | null
  modelsname: string | null
}

type Feed = Paging & { userid: Id; /** A city without its "市", or empty. */ location: string }
type Viewed = { id: Id; /** The viewer, empty when nobody is signed in. */ userid: Id }
type UsersPosts = Paging & { userid: Id }

export const selectCircleArticle = post<Feed, Page<Article>>('/lbCircleArticle/selectCircleArticle')
export const selectCircleDynamic = post<Feed, Page<Dynamic>>('/lbCircleDynamic/selectCircleDynamic')
export const selectCircleVideo = post<Feed, Page<Video>>('/lbCircleVideo/selectCircleVideo')
/** By the people whom `userid` follows. */
export const selectFocusCircleDynamic = post<UsersPosts, Page<Dynamic>>('/lbCircleDynamic/selectFocusCircleDynamic')
export const selectHotArticleList = post('/lbCircleArticle/selectHotArticleList')

export const selectUserCircleArticle =
  post<UsersPosts, Page<Article & PostedIn & { contenttype: number; articleCommentCount: number }>>(
    '/lbCircleArticle/selectUserCircleArticle')
export const selectUserCircleDynamic =
  post<UsersPosts, Page<Dynamic & PostedIn & { contenttype: number; dynamicCommentCount: number }>>(
    '/lbCircleDynamic/selectUserCircleDynamic')
export const selectUserCircleVideo =
  post<UsersPosts, Page<Video & PostedIn & { contenttype: number; videoCommentCount: number }>>(
    '/lbCircleVideo/selectUserCircleVideo')
export const selectUserCircleTopic =
  post<UsersPosts, Page<Post & PostedIn & { topicname: string; topicCommentCount: number }>>(
    '/lbCircleTopic/selectUserCircleTopic')

export const selectByIdArticle =
  post<Viewed, { articleSource: Article; articleDetailsList: ArticleBlock[] }>('/lbCircleArticle/selectByIdArticle')
export const selectByIdDynamic = post<Viewed, Dynamic>('/lbCircleDynamic/selectByIdDynamic')
export const selectByIdVideo = post<Viewed, Video>('/lbCircleVideo/selectByIdVideo')
export const selectByIdTopic = post<Viewed, Topic>('/lbCircleTopic/selectByIdTopic')
export const selectByIdTopicAnswer = post<Viewed, TopicAnswer>('/lbCircleTopicAnswer/selectByIdTopicAnswer')

// Posting; a dynamic is posted with `addDynamic` of publish.ts

export interface NewArticle {
  userid: Id
  title: string
  /** The blocks' texts and picture addresses, in reading order. */
  content: string[]
  /** The blocks' places, from 0. */
  paragraph: number[]
  imagesarr: string[]
  location: string
  boutique: string | number
  placedtop: string | number
}

export interface NewVideo {
  userid: Id
  content: string
  videolink: string
  surfaceplot: string
  location: string
}

/** One post into several circles, under a managed identity. */
export interface BatchPost {
  /** The circles. */
  batchIdArr: Id[]
  robotstate: number
  /** 1 = as the service persona; empty = as `robotid`. */
  randomstate: string | number
  robotid: Id | number
}

export const insertCircleArticle = post<NewArticle & { circleid: Id }>('/lbCircleArticle/insertCircleArticle')
export const insertCircleVideo = post<NewVideo & { circleid: Id }>('/lbCircleVideo/insertCircleVideo')
export const insertCircleTopic = post<{ topicname: string; circleid: Id; userid: Id }>('/lbCircleTopic/insertCircleTopic')
export const insertCircleTopicAnswer =
  post<{ topicid: Id; userid: Id; content: string }>('/lbCircleTopicAnswer/insertCircleTopicAnswer')
export const insertBatchArticle = post<NewArticle & BatchPost>('/lbCircleArticle/insertBatchArticle')
export const insertBatchVideo = post<NewVideo & BatchPost>('/lbCircleVideo/insertBatchVideo')

// A circle's home page and its management

export const selectPlacedtopArticle =
  post<{ circleid: Id; userid: Id }, { id: Id; title: string; contenttype: number }[]>('/lbCircleArticle/selectPlacedtopArticle')
export const selectHotCircleTopic =
  post<{ circleid: Id }, (PersonInRow & { id: Id; topicname: string })[]>('/lbCircleTopic/selectHotCircleTopic')
export const selectContentTypeList =
  post<Paging & { circleid: Id; userid: Id; /** 1 newest first, 2 hottest first. */ sortstate: number }, Page<MixedPost>>(
    '/lbFriendsCircle/selectContentTypeList')
export const selectBoutiqueArticle =
  post<Paging & { circleid: Id }, Page<MixedPost & { title: string; imagesarr: PictureList }>>(
    '/lbCircleArticle/selectBoutiqueArticle')
export const selectCircleMgrList =
  post<Paging & { userid: Id; circletype: number }, Page<MixedPost>>('/lbFriendsCircle/selectCircleMgrList')
export const selectCircleMgrMsList = post<Paging & { userid: Id }, Page<Circle>>('/lbFriendsCircle/selectCircleMgrMsList')
export const updateArticlePlacedtop =
  post<{ id: Id; circleid: Id; /** 1 pins, 2 unpins. */ placedtop: number }>('/lbCircleArticle/updateArticlePlacedtop')
export const updateArticleBoutique =
  post<{ id: Id; /** 1 marks, 2 unmarks. */ boutique: number }>('/lbCircleArticle/updateArticleBoutique')
/** Deletes a dynamic or a video too, as `contenttype` says. */
export const deleteArticleInfo = post<{ id: Id; contenttype: number }>('/lbCircleArticle/deleteArticleInfo')

// Likes of a post

export const insertArticleGiveLike = post<{ articleid: Id; userid: Id }>('/lbCircleArticle/insertArticleGiveLike')
export const delArticleGiveLike = post<{ articleid: Id; userid: Id }>('/lbCircleArticle/delArticleGiveLike')
export const insertDynamicGiveLike = post<{ dynamicid: Id; userid: Id }>('/lbCircleDynamic/insertDynamicGiveLike')
export const delDynamicGiveLike = post<{ dynamicid: Id; userid: Id }>('/lbCircleDynamic/delDynamicGiveLike')
export const insertVideoGiveLike = post<{ videoid: Id; userid: Id }>('/lbCircleVideo/insertVideoGiveLike')
export const delVideoGiveLike = post<{ videoid: Id; userid: Id }>('/lbCircleVideo/delVideoGiveLike')
export const insertAnswerGiveLike = post<{ topicanswerid: Id; userid: Id }>('/lbCircleTopicAnswer/insertAnswerGiveLike')
export const delAnswerGiveLike = post<{ topicanswerid: Id; userid: Id }>('/lbCircleTopicAnswer/delAnswerGiveLike')

// Follows: `userid` follows `focusid`

export interface Follow extends PersonInRow {
  userid: Id
  focusid: Id
  /** 1 = each follows the other. */
  mutuallyNum: number
  create_time: string
}

/** Callers page these two lists under either pair of names. */
type FollowPaging = Partial<Paging> & { pageNo?: number; pageSize?: number }

/** The followers of `focusid`. */
export const selectFocusMutually = post<FollowPaging & { focusid: Id }, Page<Follow>>('/lbCircleMutually/selectFocusMutually')
/** Those whom `userid` follows. */
export const selectUserMutually = post<FollowPaging & { userid: Id }, Page<Follow>>('/lbCircleMutually/selectUserMutually')
/** 0 = does not follow. */
export const selectCircleMutually = post<{ userid: Id; focusid: Id }, number>('/lbCircleMutually/selectCircleMutually')
export const insertCircleMutually = post<{ userid: Id; focusid: Id }>('/lbCircleMutually/insertCircleMutually')
export const insertCircleMutuallyArr = post<{ userid: Id; focusid: Id[] }>('/lbCircleMutually/insertCircleMutuallyArr')
export const deleteCircleMutually = post<{ userid: Id; focusid: Id }>('/lbCircleMutually/deleteCircleMutually')
/** People worth following, a batch a page. */
export const selectMutuallyList =
  post<Paging & { userid: Id }, (PersonInRow & { id: Id; robotstate: number })[]>('/lbUser/selectMutuallyList')
