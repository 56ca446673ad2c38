import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { code, createTime, id, yuan } from './columns'

/** A ride that one user offers to others. Its group room is there from the start. */
export const rides = sqliteTable('lb_cycling_activities', {
  id: id(),
  createTime: createTime(),
  /** The organiser, with the contact that riders read */
  suerId: text('suer_id').notNull(),
  lbReleaseUserName: text('lb_release_user_name').notNull(),
  lbReleaseMobile: text('lb_release_mobile').notNull(),
  lbReleaseWx: text('lb_release_wx').notNull(),
  chatRoomId: text('chat_room_id').notNull(),
  /** 1 casual ride, 2 touring group: only the latter has fees and a time to end */
  lbCyclingActivitiesType: code('lb_cycling_activities_type'),
  lbReleaseTheme: text('lb_release_theme').notNull(),
  setoutTime: text('setout_time').notNull(),
  endTime: text('end_time'),
  /** Days of a casual ride */
  setoutDuration: integer('setout_duration'),
  /** Ends then, whatever its kind; or was called off then */
  overTime: text('over_time').notNull(),
  calledOff: integer('called_off', { mode: 'boolean' }).notNull().$default(() => false),
  collectionPlace: text('collection_place').notNull(),
  /** Where the organiser was when publishing it, which is nobody else's business */
  address: text('address'),
  city: text('city').notNull(),
  /** None = no limit */
  numberCount: integer('number_count'),
  vehicleRequirements: text('vehicle_requirements').notNull(),
  /** Riding accident insurance, in spite of the name: 1 everyone must take it, for `insuranceDuration` days; 2 everyone may */
  lbCarDamageInsuranceExpire: code('lb_car_damage_insurance_expire'),
  insuranceDuration: integer('insurance_duration'),
  necessaryEquipment: text('necessary_equipment').notNull(),
  optionalEquipment: text('optional_equipment'),
  activityContent: text('activity_content').notNull(),
  activityRecord: text('activity_record'),
  coverPhoto: text('cover_photo').notNull(),
  beautifulScenery: text('beautiful_scenery'),
  charmingPhoto: text('charming_photo'),
  publicityVideo: text('publicity_video'),

  /** Per rider: `registrationFee` is paid here, `balanceFee` on the spot, `serviceCharge` to the platform */
  totalFee: yuan('total_fee'),
  registrationFee: yuan('registration_fee'),
  balanceFee: yuan('balance_fee'),
  serviceCharge: yuan('service_charge'),
  feePurpose: text('fee_purpose'),
}, table => [
  index('ride_departure').on(table.setoutTime),
  index('ride_organiser').on(table.suerId, table.createTime),
  index('ride_room').on(table.chatRoomId),
])

export type Ride = typeof rides.$inferSelect

const copies = <Name extends string>(name: Name) => integer(name).notNull().$default(() => 0)

/** Somebody's place in a ride. After a cancellation signing up again makes another one. */
export const signUps = sqliteTable('lb_activity_application_form', {
  id: id(),
  createTime: createTime(),
  activityId: text('activity_id').notNull(),
  userId: text('user_id').notNull(),
  /** The ride's */
  organiserId: text('organiser_id').notNull(),
  /** One of `signUpStatus` */
  status: code('status'),

  lbName: text('lb_name'),
  lbCard: text('lb_card'),
  lbMobile: text('lb_mobile'),
  lbEmergencyContact: text('lb_emergency_contact'),
  lbEmergencyContactMobile: text('lb_emergency_contact_mobile'),
  lbLicensePlateNumber: text('lb_license_plate_number'),

  /** Copies of each insurance, all for `insuredDays` */
  lbRidingAccidentNumber: copies('lb_riding_accident_number'),
  lbCarDamageInsuranceNumber: copies('lb_car_damage_insurance_number'),
  lbTertiumQuidNumber: copies('lb_tertium_quid_number'),
  lbDaoQiangNumber: copies('lb_dao_qiang_number'),
  insuredDays: copies('insured_days'),

  /** 2 Alipay, 3 WeChat */
  lbPayType: code('lb_pay_type', 3),
  premium: yuan('premium').notNull(),
  lbServiceCharge: yuan('lb_service_charge').notNull(),
  lbRegistrationFee: yuan('lb_registration_fee').notNull(),
  /** The organiser can't have the fee before the ride has ended. */
  feeHeld: integer('fee_held', { mode: 'boolean' }).notNull().$default(() => false),
}, table => [
  index('sign_up_ride').on(table.activityId, table.status, table.lbRegistrationFee),
  index('sign_up_user').on(table.userId, table.activityId, table.status),
  index('sign_up_held').on(table.feeHeld, table.activityId),
])

export type SignUp = typeof signUps.$inferSelect

export const rideReviews = sqliteTable('lb_activity_evaluation', {
  id: id(),
  createTime: createTime(),
  lbCyclingActivitiesId: text('lb_cycling_activities_id').notNull(),
  lbUserId: text('lb_user_id').notNull(),
  /** 1 public, 2 anonymous */
  lbEvaluateType: code('lb_evaluate_type'),
  lbEvaluationContent: text('lb_evaluation_content').notNull(),
  /** 1 pictures, 2 a video */
  lbEvaluationContentType: code('lb_evaluation_content_type'),
  lbEvaluationContentImag: text('lb_evaluation_content_imag'),
  /** Stars, 1 to 5, as far as given; the last are the organiser's */
  lbActivityExperience: integer('lb_activity_experience'),
  lbInteraction: integer('lb_interaction'),
  lbFraction: integer('lb_fraction'),
  /** 1 good, 2 bad */
  type: integer('type').notNull(),
}, table => [
  index('ride_review').on(table.lbCyclingActivitiesId, table.createTime),
  index('ride_reviewer').on(table.lbUserId, table.createTime),
])

/** Good from 3 stars on average. Who gives none has nothing against the ride. */
export function reviewClass(...stars: (number | null)[]) {
  const given = stars.filter(star => star !== null)
  return given.reduce((sum, star) => sum + star, 0) >= 3 * given.length ? 1 : 2
}
