import { post, type Id, type Page } from './endpoint'

export interface VehicleEvaluation {
  id: Id
  lb_user_headportrait: string | null
  lb_user_name: string | null
  lb_evaluate_time: string
  lb_count: string
  /** Pictures joined by ",". */
  lb_evaluate_url: string | null
  /** 0 = the user who asks has not liked it. */
  giveLikeNum: number
  likeTotalNum: number
}

/** The average scores of a vehicle or a product, its evaluations per class, and a page of them. */
export interface Evaluations<Evaluation> {
  totalEvaluate: number
  basicsEvaluate: number
  driveEvaluate: number
  attitudeEvaluate: number
  totalNum: number
  goodNum: number
  middleNum: number
  poorNum: number
  pageInfo: Page<Evaluation>
}

type VehicleEvaluations = Evaluations<VehicleEvaluation>

interface EvaluationLike {
  lbUserId: Id
  lbVehicleEvaluateId: Id
}

/** `type` 0 all, 1 good, 2 medium, 3 poor; `status` 1 for the vehicle's page, 2 for the list. Pages count from 0. */
export const selectOneCarEvaluate = post<
  { userId: Id; lbVehicleId: Id; page: number; size: number; status: number; type?: number },
  VehicleEvaluations
>('/lbVehicleEvaluate/selectOneCarEvaluate')
export const insertEvaluateGiveLike = post<EvaluationLike>('/lbVehicleEvaluate/insertEvaluateGiveLike')
export const delEvaluateGiveLike = post<EvaluationLike>('/lbVehicleEvaluate/delEvaluateGiveLike')

// Reviews that the staff posts under managed identities
export const insertVehicleEvaluate = post<{
  lbVehicleId: Id
  lbBasicsCarCondition: number | ''
  lbDriveExperience: number | ''
  lbOwnerAttitude: number | ''
  lbCount: string
  lbEvaluateUrl: string[]
  evaluationUserId: Id
  lbUserName: string
  lbUserHeadportrait: string
  lbEvaluateTime: string
}>('/lbVehicleEvaluate/insertVehicleEvaluate')

interface ReviewedVehicle {
  id: Id
  lbVehicleName: string
  lbVehiclePlate: string | null
}

/** By its plate; refused when there is none. */
export const selectOtherCar = post<{ lbVehiclePlate: string; lbUserId: Id }, ReviewedVehicle>('/lbVehicle/selectOtherCar')
export const selectUserCarList = post<{ userid: Id; page: number; size: number }, ReviewedVehicle[]>('/lbVehicle/selectUserCarList')

export interface ReviewManager {
  id: Id
  headportrait: string
  username: string
  phone: string | null
  /** Masked. */
  idcard: string | null
}

export const selectEvaluationManage =
  post<{ page: number; size: number }, Page<ReviewManager>>('/lbEvaluationManage/selectEvaluationManage')
export const insertEvaluationManage = post<{ phone: string }>('/lbEvaluationManage/insertEvaluationManage')
export const deleteEvaluationManage = post<{ id: Id }>('/lbEvaluationManage/deleteEvaluationManage')

/** A name and a picture under which a manager reviews. */
export interface ReviewerIdentity {
  id: Id
  username: string
  headportrait: string
  manageid: Id
}

export const selectEvtionRobotList =
  post<{ page: number; size: number; manageid: Id }, Page<ReviewerIdentity>>('/lbEvaluationRobot/selectEvtionRobotList')
export const insertEvaluationRobot =
  post<Omit<ReviewerIdentity, 'id'>>('/lbEvaluationRobot/insertEvaluationRobot')
export const deleteEvaluationRobot = post<{ id: Id }>('/lbEvaluationRobot/deleteEvaluationRobot')
