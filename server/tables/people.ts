import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id } from './columns'

/** What can be counted (rentals, likes, fans, earnings, the held deposit) is counted when a profile is asked for. */
export const users = sqliteTable('lb_user', {
  id: id(),
  lbMobile: text('lb_mobile').unique(),
  /** Never leaves the back end. */
  passwordHash: text('password_hash'),
  /** What riders call themselves, here or at WeChat and Alipay, goes through `withoutMark`: only the staff write for the platform. */
  lbNickname: text('lb_nickname'),
  lbHeadUrl: text('lb_head_url'),
  lbWechatNickname: text('lb_wechat_nickname'),
  lbWechatUrl: text('lb_wechat_url'),
  lbAlipayNickname: text('lb_alipay_nickname'),
  lbAlipayUrl: text('lb_alipay_url'),
  lbAppOpenid: text('lb_app_openid').unique(),
  lbUnionid: text('lb_unionid'),
  lbAlipayId: text('lb_alipay_id').unique(),
  /** 2 = real name verified */
  lbAuthStatus: code('lb_auth_status', 0),
  lbName: text('lb_name'),
  lbIdCard: text('lb_id_card'),
  /** 1 unknown, 2 male, 3 female */
  lbSex: code('lb_sex'),
  lbStature: integer('lb_stature'),
  lbNowDrivingModel: text('lb_now_driving_model'),
  lbNowModels: text('lb_now_models'),
  /** 0 to 2, or the level's name */
  lbDriveExperience: text('lb_drive_experience'),
  lbLssueDate: text('lb_lssue_date'),
  lbMaxDisplacement: integer('lb_max_displacement'),
  lbAutograph: text('lb_autograph'),
  lbBackgroundImage: text('lb_background_image'),
  lbEmergencyContactName: text('lb_emergency_contact_name'),
  lbEmergencyContactPhone: text('lb_emergency_contact_phone'),
  lbProvince: text('lb_province'),
  lbCity: text('lb_city'),
  lbIdCardUrl: text('lb_id_card_url'),
  lbDrivingLicenceImg: text('lb_driving_licence_img'),
  lbSignaTure: text('lb_signa_ture'),
  /** 1 private owner, 2 merchant, 3 area partner */
  lbIfMerchant: code('lb_if_merchant'),
  /** 1 A, 2 B, 3 C */
  lbMerchantGrade: integer('lb_merchant_grade'),
  /** 2 = Sesame credit authorised */
  lbIfSesameAuthentication: code('lb_if_sesame_authentication'),
  lbSesameCredit: integer('lb_sesame_credit'),
  /** Who brought this user in */
  lbSuperiorId: text('lb_superior_id'),
  /** 2 = the account was deleted */
  ifUserLogout: code('if_user_logout'),
  /** May post nothing until then */
  bannedDuration: text('banned_duration'),
  /** 1 = may ask for invoices */
  invoiceState: code('invoice_state'),
  /** 1 = may manage reviews */
  evaluationManage: code('evaluation_manage', 0),
  createTime: createTime(),
}, table => [index('user_unionid').on(table.lbUnionid), index('user_superior').on(table.lbSuperiorId, table.createTime)])

export type User = typeof users.$inferSelect

export const sessions = sqliteTable('lb_session', {
  tokenHash: text('token_hash').primaryKey(),
  userId: text('user_id').notNull(),
  /** The partner account that has been signed in to beside the user's own, whoever's it is */
  partnerId: text('partner_id'),
  createTime: createTime(),
}, table => [index('session_user').on(table.userId)])

/** The newest code of a phone is the one that counts. */
export const smsCodes = sqliteTable('lb_sms_code', {
  id: id(),
  lbMobile: text('lb_mobile').notNull(),
  codeHash: text('code_hash').notNull(),
  expireTime: text('expire_time').notNull(),
  triesLeft: code('tries_left', 5),
  used: integer('used', { mode: 'boolean' }).notNull().$default(() => false),
  createTime: createTime(),
}, table => [index('sms_code_mobile').on(table.lbMobile, table.createTime)])
