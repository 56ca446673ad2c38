/** Riding activities, and the reports and reviews that other areas send through the same door. */
import type { PictureList } from './circle'
import { post, type Id, type Page } from './endpoint'
import type { Payment } from './order'
import type { PersonInRow } from './user'

// Activities

export interface ActivityRow {
  id: Id
  /** "进行中", "报名截止" or "已结束". */
  staty: string
  cover_photo: string
  lb_release_theme: string
  city: string
  setout_time: string | null
  /** Null for a casual ride. */
  end_time: string | null
}

/** A row of the user's own lists. */
export interface MyActivityRow extends ActivityRow {
  chat_room_id: Id
}

export interface Activity extends MyActivityRow {
  /** The publisher's user id. */
  suer_id: Id
  lb_release_user_name: string
  lb_release_mobile: string
  lb_release_wx: string
  lb_wechat_url: string | null
  lb_alipay_url: string | null
  lb_head_url: string | null
  /** 1 casual ride, 2 touring group: only the latter has fees. */
  lb_cycling_activities_type: number
  /** Days of a casual ride. */
  setout_duration: number | null
  total_fee: number | null
  registration_fee: number | null
  balance_fee: number | null
  service_charge: number | null
  fee_purpose: string | null
  collection_place: string
  /** Null = no limit. */
  number_count: number | null
  vehicle_requirements: string
  /** Riding accident insurance, in spite of the name: 1 everyone must take it, 2 everyone may. */
  lb_car_damage_insurance_expire: number
  /** Its price a day, today's. */
  lb_if_riding_accident: number
  /** Its days. */
  insurance_duration: number | null
  necessary_equipment: string
  optional_equipment: string | null
  activity_content: string
  beautiful_scenery: PictureList
  charming_photo: PictureList
  publicity_video: string | null
}

export interface NewActivity {
  /** The publisher's user id. */
  suerId: Id
  lbCyclingActivitiesType: string | number
  lbReleaseUserName: string
  lbReleaseMobile: string
  lbReleaseWx: string
  lbReleaseTheme: string
  setoutTime: string
  collectionPlace: string
  /** Where the publisher was, possibly empty. */
  address: string
  /** 1 no limit, 2 `numberCount`. */
  numberRequirement: number
  numberCount?: string | number
  releaseForm: string
  vehicleRequirements: string
  /** Riding accident insurance: 1 everyone must take it, for `insuranceDuration` days; 2 everyone may. */
  lbCarDamageInsuranceExpire: number
  insuranceDuration?: string | number
  /** Its price a day. */
  lbIfRidingAccident: number
  necessaryEquipment: string
  optionalEquipment: string
  activityContent: string
  activityRecord: string
  coverPhoto: string
  beautifulScenery: string[]
  charmingPhoto: string[]
  publicityVideo: string
  // of a casual ride
  registrationDeadline?: string
  /** Days. */
  setoutDuration?: string | number
  // of a touring group
  endTime?: string
  totalFee?: string | number
  registrationFee?: string | number
  balanceFee?: number
  serviceCharge?: number
  feePurpose?: string
}

/** Yuan a day. */
export interface InsurancePrices {
  lbRidingAccident: number
  lbCarDamageInsurance: number
  /** Liability. */
  lbTertiumQuid: number
  /** Theft. */
  lbDaoQiang: number
}

/** Covers are in yuan, that of riding accidents in 10,000 yuan; ratios are fractions. */
export interface InsuranceTerms extends InsurancePrices {
  lbRidingAccidentCoverage: number
  lbCarDamageInsuranceCoverage: number
  lbTertiumQuidCoverage: number
  lbTertiumQuidRatio: number
  lbDaoQiangCoverage: number
  lbDaoQiangRatio: number
}

/** `city` empty = all; `type` is the search text. Pages count from 0. */
export const selectActivities =
  post<{ city: string; type: string; pageNo: number; pageSize: number }, Page<ActivityRow>>(
    '/lbCyclingActivities/selectActivities')
export const eventdetails = post<{ id: Id }, Activity>('/lbCyclingActivities/eventdetails')

export const finduserByid =
  post<{ userid: Id }, { lb_name: string | null; lb_mobile: string | null }>('/lbCyclingActivities/finduserByid')
export const activityInsurance = post<void, InsuranceTerms>('/lbActivityInsurance/activityInsurance')
export const addActive = post<NewActivity, { chatRoomId: Id }>('/lbCyclingActivities/releaseActivities')
export const editmyactivity =
  post<{ id: Id; publicityVideo: string; beautifulScenery: string[]; charmingPhoto: string[] }>(
    '/lbCyclingActivities/editmyactivity')
export const selectMyrelease = post<{ userid: Id }, MyActivityRow[]>('/lbCyclingActivities/selectMyrelease')
export const cancelrelease = post<{ id: Id }>('/lbCyclingActivities/cancelrelease')

// Signing up

/** Copies of each insurance, 0 or null = none. */
export interface SignUp extends PersonInRow {
  create_time: string
  /** 2 = paid and not cancelled. */
  form: number
  // for the publisher alone
  lb_mobile: string | null
  lb_emergency_contact: string | null
  lb_emergency_contact_mobile: string | null
  lb_riding_accident_number: number | null
  lb_car_damage_insurance_number: number | null
  lb_tertium_quid_number: number | null
  lb_dao_qiang_number: number | null
}

/** Of each insurance: 1 taken, 2 not; and if taken the price a day, the copies and the days. */
export interface SignUpForm {
  acticiclyId: Id
  userId: Id
  lbName: string
  lbCard: string
  lbMobile: string
  lbEmergencyContact: string
  lbEmergencyContactMobile: string
  lbLicensePlateNumber: string
  money: number
  lbServiceCharge: number
  lbRegistrationFee: number
  lbIfRidingAccident: number
  lbRidingAccident?: number
  lbRidingAccidentNumber?: number
  lbRidingAccidentDate?: number
  lbIfCarDamageInsurance: number
  lbCarDamageInsurance?: number
  lbCarDamageInsuranceNumber?: number
  lbCarDamageInsuranceDate?: number
  lbIfTertiumQuid: number
  lbTertiumQuid?: number
  lbTertiumQuidNumber?: number
  lbTertiumQuidDate?: number
  lbIfDaoQiang: number
  lbDaoQiang?: number
  lbDaoQiangNumber?: number
  lbDaoQiangDate?: number
}

export const findInsurance = post<void, InsurancePrices>('/lbActivityInsurance/findInsurance')
export const formFirst = post<SignUpForm>('/lbActivityApplicationForm/form')
/** `type`: 1 WeChat in the mini-program, 2 WeChat, 3 Alipay, which gets its order text alone. */
export const formPay = post<{ userid: Id; activityid: Id; type: number }, Payment | string>('/lbActivityApplicationForm/formPay')
/** 1 = has signed up, 2 = has not. */
export const selectMyifform = post<{ userid: Id; activityid: Id }, number | null>('/lbActivityApplicationForm/selectMyifform')
/** `lb_if_sign_in`: 1 = has checked in, 2 = not yet. */
export const selectMySignupActivities =
  post<{ userid: Id }, (MyActivityRow & { lb_if_sign_in: number })[]>('/lbCyclingActivities/selectMySignupActivities')
export const Signin = post<{ acticiclyId: Id; userid: Id }>('/lbActivityApplicationForm/Signin')
/** 1 = it sets out within 24 hours, and cancelling gives no money back. */
export const findactivitydate = post<{ activityid: Id }, number>('/lbActivityApplicationForm/findactivitydate')
export const cancelForm = post<{ activityid: Id; userid: Id }>('/lbActivityApplicationForm/cancelForm')
/** `type`: 1 not checked in, 2 checked in, 3 cancelled; left out = all. */
export const findMyreleasenumber =
  post<{ activityid: Id; type?: string | number }, SignUp[]>('/lbCyclingActivities/findMyreleasenumber')

// Reviews of an activity. Where a line says "answers a text", the page shows it

export interface ActivityReview extends PersonInRow {
  id: Id
  /** Made up in an anonymous review, as in the replies below it. */
  lb_user_id: Id
  /** 1 public, 2 anonymous: then `anonymous_name` is shown. */
  lb_evaluate_type: number
  anonymous_name: string | null
  /** 0 or null = the user has not liked it. */
  count1: number | null
  likecount: number
  lb_evaluation_content: string
  /** 1 pictures, 2 a video. */
  lb_evaluation_content_type: number
  lb_evaluation_content_imag: PictureList
  create_time: string
  /** The same, for the ride's own page. */
  time: string
  pnglunjihe: ActivityReviewReply[]
}

export interface ActivityReviewReply {
  id: Id
  user_id: Id
  lb_wechat_nickname: string | null
  lb_alipay_nickname: string | null
  lb_nickname: string | null
  /** Whom it answers. */
  bei_user_id: Id
  bei_lb_wechat_nickname: string | null
  bei_lb_alipay_nickname: string | null
  bei_lb_nickname: string | null
  comdetails: string
  create_time: string
}

/** `evaluationId` is the activity's id; `type` 1 good, 2 bad, left out = all. */
export const selectevaluationreply =
  post<{ evaluationId: Id; userid: Id; type?: string | number }, ActivityReview[]>(
    '/lbEvaluationReplyReply/selectevaluationreply')
/** By the activity's id. */
export const selectcount =
  post<{ evaluationId: Id }, { whole: number; praise: number; negative: number }>('/lbEvaluationReplyReply/selectcount')
/** The average scores, null when there are no reviews; `cyclingactivities` is the activity's id. */
export const selectevaluation =
  post<{ cyclingactivities: Id }, {
    lb_activity_experience: number | null
    lb_interaction: number | null
    lb_fraction: number | null
  } | null>('/lbActivityEvaluation/selectevaluation')
/** A score that was not given is empty. */
export const evaluation = post<{
  lbCyclingActivitiesId: Id
  lbUserId: Id
  lbEvaluationContent: string
  lbActivityExperience: string | number
  lbInteraction: string | number
  /** The publisher's. */
  lbFraction: string | number
  /** 1 public, 2 anonymous. */
  lbEvaluateType: string | number
  /** 1 pictures or none, 2 a video. */
  lbEvaluationContentType: number
  lbEvaluationContentImag: string | string[]
}>('/lbActivityEvaluation/evaluation')
/** Answers a text. `commentbackstatus`: 0 answers a review, 1 a reply. */
export const lbEvaluationReplyReplyevaluationreply =
  post<{ commentbackid: Id; commentbackstatus: number; comdetails: string; userId: Id }, string>(
    '/lbEvaluationReplyReply/evaluationreply')
/** Likes a review and answers a text. */
export const fabulousevaluation = post<{ userid: Id; evaluationid: Id }, string>('/lbEvaluationFabulous/fabulousevaluation')
/** Answers a text. `evaluationType`: 0 a review, 1 a reply; `reportContent` is the reason's text. */
export const report =
  post<{ evaluationType: number; evaluationId: Id; reportContent: string; userId: Id }, string>('/lbCommentReplyReport/report')

// A publisher's revenue

interface ActivityRevenue {
  staty: string
  setout_time: string
  lb_release_theme: string
  lb_cycling_activities_type: number
  formcount: number
  registration_fee: number
  totalfee: number
  /** Cancelled with and without money back. */
  delreturnformCount: number
  delnoreturnformCount: number
  /** Checked in. */
  signformCount: number
  /** What is left in the end. */
  retotalfee: number
}

interface Revenue {
  /** Can be withdrawn. */
  bigDecimal: number
  revenue_money: number
  /** Still frozen. */
  lb_registration_fee: number
}

/** Null for whoever has never published a ride. */
export const Publisherrevenue = post<{ userid: Id }, Revenue | null>('/lbPublisherRevenue/Publisherrevenue')
export const selectActivityrevenue = post<{ userid: Id }, ActivityRevenue[]>('/lbPublisherRevenue/selectActivityrevenue')
/** `withdrawalMode`: 2 WeChat, 3 Alipay. */
export const ApplicationWithdrawal =
  post<{ userId: Id; withdrawalMoney: string | number; withdrawalMode: number }>('/lbWithdrawalIssuer/ApplicationWithdrawal')
export const Withdrawalrecord =
  post<{ userid: Id }, { withdrawalMode: number; withdrawalMoney: number; createTime: string }[]>(
    '/lbWithdrawalIssuer/Withdrawalrecord')

// Other areas

/** The reasons that every report form offers. */
export const selectReportList = post<void, { id: Id; reportname: string }[]>('/lbFriendsCircle/selectReportList')
/** Reports a chat user, "-1" from a group. */
export const insertImRepor =
  post<{ userid: Id; beenuserid: string; reportname: string[]; photograph: string[] }>('/lbVehicleImReport/insertImReport')
export const selectUserInfoListIM = post('/lbUser/selectUserInfoListIM')
export const reportss = post('/lbVehicle/report')
/** The renter's review of a rental; a score that was not given is empty. */
export const orderEvaluate = post<{
  orderId: Id
  lbCount: string
  lbBasicsCarCondition: string | number
  lbDriveExperience: string | number
  lbOwnerAttitude: string | number
  /** Joined by ",". */
  lbEvaluateUrl: string
}>('/lbOrder/orderEvaluate')
/** `reporttype` is the reason's id. */
export const insertAnswerReport =
  post<{ topicanswerid: Id; circleid: Id; reporttype: Id; reportuserid: Id; bereportuserid: Id }>(
    '/lbCircleTopicAnswer/insertAnswerReport')
export const deleteCircleTopicAnswer = post<{ id: Id }>('/lbCircleTopicAnswer/deleteCircleTopicAnswer')
