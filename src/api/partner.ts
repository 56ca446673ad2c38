/**
 * Area partners: their own sign-in, the people and vehicles they brought, their earnings, and what they publish.
 * Pages count from 0 unless a line says otherwise.
 */
import type { Article, ArticleBlock, CommentNode, Dynamic, NewComment, NewReply, Paging, PictureList, Video } from './circle'
import { post, type Id, type Page } from './endpoint'
import type { PersonInRow } from './user'

// Joining and signing in

export const selectBusinessList = post<void, { id: Id; businessname: string }[]>('/lbAreaPartner/selectBusinessList')
export const insertAreaPartner = post<{
  lbUserId: Id
  /** The phone number. */
  lbAccountNumber: string
  lbPassworld: string
  /** From the SMS. */
  code: string
  lbProvince: string
  lbCity: string
  /** Ids joined by ",". */
  lbBusiness: string
  /** A remark. */
  lbOther: string
}>('/lbAreaPartner/insertAreaPartner')
export const getPartnerMessageCode = post<{ phone: string }>('/lbAreaPartner/getPartnerMessageCode')
export const selectPartnerAppLogin =
  post<{ lbAccountNumber: string; lbPassworld: string }, { id: Id }>('/lbAreaPartner/selectPartnerAppLogin')
export const updatePartnerPassword =
  post<{ lbAccountNumber: string; code: string; lbPassworld: string; userId: Id }>('/lbAreaPartner/updatePartnerPassword')

// The console

interface PartnerFigures {
  totalEarnings: number | null
  fiveEarnings: number | null
  tenEarnings: number | null
  fourTenEarnings: number | null
}

/** The date range and the city that a partner's lists are narrowed to, each empty for all. */
interface PartnerFilter {
  stateTime: string
  endTime: string
  cityName: string
}

export interface InvitedUser {
  lbName: string | null
  /** "已认证" or "未认证". */
  status: string
  createTime: string
  lbIdCard: string | null
  lbCity: string | null
  lbMobile: string | null
}

export interface InvitedVehicle {
  lb_vehicle_img: string
  lb_vehicle_name: string
  lb_vehicle_plate: string
  /** The owner's. */
  lb_name: string
  create_time: string
}

/** By the partner record's id. */
export const selectPartnerById = post<{ id: Id }, PartnerFigures & {
  lbAreaPartner: {
    lbAccountNumber: string
    lbUserId: Id
    /** The posters with the partner's code, for the app and for WeChat. */
    lbAppCode: string | null
    lbAppletCode: string | null
  }
  userNum: number | null
  vehicleNum: number | null
  userAreaNum: number | null
}>('/lbAreaPartner/selectPartnerById')

// These four take the partner's user id

export const selectInviteUserList =
  post<Paging & PartnerFilter & { id: Id }, { pageInfo: Page<InvitedUser>; userNum: number; userAuthNum: number }>(
    '/lbAreaPartner/selectInviteUserList')
export const selectInviteUserCarList =
  post<Paging & PartnerFilter & { id: Id }, Page<InvitedVehicle>>('/lbAreaPartner/selectInviteUserCarList')
/** Search by name, ID number or phone number. Pages count from 1. */
export const selectUserNumList =
  post<Paging & { id: Id; infoName: string }, Page<InvitedUser>>('/lbAreaPartner/selectUserNumList')
/** Search by plate, vehicle or owner. Pages count from 1. */
export const selectCarNumList =
  post<Paging & { id: Id; infoName: string }, Page<InvitedVehicle>>('/lbAreaPartner/selectCarNumList')

// What the partner searched for; deleting clears it all

export const selectPartUserList = post<{ partnerid: Id }, { historyname: string }[]>('/lbPartuserHistory/selectPartUserList')
export const insertPartUser = post<{ partnerid: Id; historyname: string }>('/lbPartuserHistory/insertPartUser')
export const delPartUser = post<{ partnerid: Id }>('/lbPartuserHistory/delPartUser')
export const selectPartCarList = post<{ partnerid: Id }, { historycar: string }[]>('/lbPartcarHistory/selectPartCarList')
export const insertPartCar = post<{ partnerid: Id; historycar: string }>('/lbPartcarHistory/insertPartCar')
export const delPartCar = post<{ partnerid: Id }>('/lbPartcarHistory/delPartCar')

// Earnings, of three rates (`earningstype` 1 to 3); `id` is the partner record's

export interface PartnerEarning {
  earningstype: number
  createTime: string
  ordernumber: string
  carname: string
  carusername: string
  renttime: string
  rentmoney: number
  supermileage: number
  overfee: number
  totalearnings: number
}

export const selectEarningsById =
  post<{ id: Id }, PartnerFigures & { sourceList: PartnerEarning[] }>('/lbAreaPartner/selectEarningsById')
/** Pages count from 1. */
export const selectEarningsTypeList =
  post<Paging & PartnerFilter & { id: Id; earningstype: string | number }, Page<PartnerEarning> | null>(
    '/lbAreaPartner/selectEarningsTypeList')
/** The balance of one rate and of one way: `type` 1 WeChat, 2 Alipay. It also names the partner's user id. */
export const selectPartnerWithdrawalInfo =
  post<{ id: Id; earningsType: number; type: number }, { residueEarningsNum: number; userId: Id }>(
    '/lbAreaPartner/selectPartnerWithdrawalInfo')
/** `waystate`: 1 WeChat, 3 Alipay. */
export const insertPartnerWithdrawalInfo =
  post<{ userId: Id; partnerId: Id; amount: string | number; earningsType: number; waystate: number }>(
    '/lbAreaPartner/insertPartnerWithdrawalInfo')

// What partners publish for their area

type AreaArticle = Omit<Article, 'circleid' | 'boutique' | 'placedtop'>
type AreaDynamic = Omit<Dynamic, 'circleid'>
type AreaVideo = Omit<Video, 'circleid'>

/** An item of any kind: `contenttype` 1 article, 2 dynamic, 3 video. */
export interface AreaItem extends PersonInRow {
  id: Id
  userid: Id
  contenttype: number
  content: string
  /** In the partner's own library these stand before `content`, where they aren't empty. */
  dynamiccontent?: string
  title?: string
  topicname?: string
  /** The pictures; a video's cover. */
  othertext: PictureList
  /** A video's file. */
  standby: string | null
  /** An article's blocks. */
  detailsList: ArticleBlock[] | null
  location: string
  createtime: string
  likenum: number
  /** 0 = the viewer has not liked it. */
  givelikeNum: number
  countNum: number
  viewsnum: number
}

interface NewAreaItem {
  userid: Id
  location: string
  /** 2 = also for the library that all partners share, 1 = not. */
  detailslibrary: number
}

/** The library that all partners share. */
export const selectDetailsInfoList = post<Paging & { userid: Id }, Page<AreaItem>>('/lbAreaArticle/selectDetailsInfoList')
export const selectUserAreaArticle = post<Paging & { userid: Id }, Page<AreaItem>>('/lbAreaArticle/selectUserAreaArticle')
/** Deletes a dynamic or a video too, as `contenttype` says. */
export const deleteAreaArticleInfo = post<{ id: Id; contenttype: number }>('/lbAreaArticle/deleteAreaArticleInfo')

export const insertAreaArticle = post<NewAreaItem & {
  title: string
  /** The blocks' texts and picture addresses, in reading order. */
  content: string[]
  /** The blocks' places, from 0. */
  paragraph: number[]
  imagesarr: string[]
}>('/lbAreaArticle/insertAreaArticle')
export const insertAreaDynamic =
  post<NewAreaItem & { dynamiccontent: string; picture: string[] }>('/lbAreaDynamic/insertAreaDynamic')
export const insertAreaVideo =
  post<NewAreaItem & { content: string; videolink: string; surfaceplot: string }>('/lbAreaVideo/insertAreaVideo')

export const selectByIdAreaArticle =
  post<{ id: Id; userid: Id }, { areaArticle: AreaArticle; detailsList: ArticleBlock[] }>('/lbAreaArticle/selectByIdAreaArticle')
export const selectByIdAreaDynamic = post<{ id: Id; userid: Id }, AreaDynamic>('/lbAreaDynamic/selectByIdAreaDynamic')
export const selectByIdAreaVideo = post<{ id: Id; userid: Id }, AreaVideo>('/lbAreaVideo/selectByIdAreaVideo')

export const insertAreaArticleGiveLike = post<{ articleid: Id; userid: Id }>('/lbAreaArticle/insertAreaArticleGiveLike')
export const delAreaArticleGiveLike = post<{ articleid: Id; userid: Id }>('/lbAreaArticle/delAreaArticleGiveLike')
export const insertAreaDynamicGiveLike = post<{ dynamicid: Id; userid: Id }>('/lbAreaDynamic/insertAreaDynamicGiveLike')
export const delAreaDynamicGiveLike = post<{ dynamicid: Id; userid: Id }>('/lbAreaDynamic/delAreaDynamicGiveLike')
export const insertAreaVideoGiveLike = post<{ videoid: Id; userid: Id }>('/lbAreaVideo/insertAreaVideoGiveLike')
export const delAreaVideoGiveLike = post<{ videoid: Id; userid: Id }>('/lbAreaVideo/delAreaVideoGiveLike')

export const selectAreaArticleCommentList =
  post<Paging & { userid: Id; articleid: Id }, Page<CommentNode<'lbAreaArticle'>>>(
    '/lbAreaArticleComment/selectAreaArticleCommentList')
export const selectAreaDynamicCommentList =
  post<Paging & { userid: Id; dynamicid: Id }, Page<CommentNode<'lbAreaDynamic'>>>(
    '/lbAreaDynamicComment/selectAreaDynamicCommentList')
export const selectAreaVideoCommentList =
  post<Paging & { userid: Id; videoid: Id }, Page<CommentNode<'lbAreaVideo'>>>('/lbAreaVideoComment/selectAreaVideoCommentList')
export const insertAreaArticleComment = post<NewComment & { articleid: Id }>('/lbAreaArticleComment/insertAreaArticleComment')
export const insertAreaDynamicComment = post<NewComment & { dynamicid: Id }>('/lbAreaDynamicComment/insertAreaDynamicComment')
export const insertAreaVideoComment = post<NewComment & { videoid: Id }>('/lbAreaVideoComment/insertAreaVideoComment')
export const insertAreaArticleReply = post<NewReply>('/lbAreaArticleComment/insertAreaArticleReply')
export const insertAreaDynamicReply = post<NewReply>('/lbAreaDynamicComment/insertAreaDynamicReply')
export const insertAreaVideoReply = post<NewReply>('/lbAreaVideoComment/insertAreaVideoReply')
