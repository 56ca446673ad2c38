import type { PictureList } from './circle'
import { post, type Id, type Page } from './endpoint'

// Favourite vehicles
/** Answers the favourite's own id, which removes it again. */
export const addVehicleCollect = post<{ userId: Id; vehicleId: Id }, Id>('/lbVehicleCollect/addVehicleCollect')
export const deleteByCollectId = post<{ id: Id }>('/lbVehicleCollect/deleteByCollectId')
export interface FavouriteVehicle {
  vehicleid: Id
  lb_vehicle_img: string | null
  lb_vehicle_name: string
  lb_vehicle_plate: string | null
  lb_vehicle_daily_rent: number | null
  /** The rent before it was lowered. */
  lb_original_price: number | null
  /** The form that it was published with: 1 rental, 2 sale. */
  lb_if_vendibility_rentable: number
  /** 2 = taken off the shelf. */
  lb_is_shelf?: number
}
/** `type` 1 for sale, empty for rent; pages count from 0. */
export const getVehicleCollect = post<
  { userid: Id; type: number | ''; pageNo: number; pageSize: number },
  Page<FavouriteVehicle>
>('/lbVehicleCollect/VehicleCollectList')

// What the user wrote. The evaluations come as a plain list, the comments as a page; both count pages from 0.
interface OwnEvaluations {
  userid: Id
  pageNo: number
  pageSize: number
}
interface OwnComments {
  userid: Id
  page: number
  size: number
}
interface OwnVehicleEvaluation {
  id: Id
  create_time: string
  lb_count: string
  lb_evaluation_content_imag: PictureList
  lb_vehicle_img: string | null
  lb_vehicle_name: string
}
export const getVehicleEvaluate = post<OwnEvaluations, OwnVehicleEvaluation[]>('/lbVehicleEvaluate/VehicleEvaluateList')
interface OwnRideReview {
  id: Id
  create_time: string
  lb_evaluation_content: string
  /** 1 pictures, 2 a video. */
  lb_evaluation_content_type: number
  lb_evaluation_content_imag: PictureList
  // the ride
  cover_photo: string
  lb_release_theme: string
}
export const getActivityEvaluation = post<OwnEvaluations, OwnRideReview[]>('/lbActivityEvaluation/EvaluationList')
interface OwnComment {
  id: Id
  create_time: string
  comdetails: string
}
export const getCircleArticle = post<OwnComments, Page<OwnComment & { title: string }>>('/lbCircleArticle/selectUserArticleComList')
export const selectUserDynamicComList = post<OwnComments, Page<OwnComment & { picture: PictureList; dynamiccontent: string }>>(
  '/lbCircleDynamic/selectUserDynamicComList',
)
export const selectUserVideoComList = post<OwnComments, Page<OwnComment & { surfaceplot: string | null; videocontent: string }>>(
  '/lbCircleVideo/selectUserVideoComList',
)
export const delVehicleEvaluate = post<{ id: Id }>('/lbVehicleEvaluate/deleteEvaluate')
export const delActivityEvaluation = post<{ id: Id }>('/lbActivityEvaluation/deleteEvaluation')
export const delCircleArticleComment = post<{ id: Id }>('/lbCircleArticleComment/deleteUserComment')
export const deleteUserDynamicComment = post<{ id: Id }>('/lbCircleDynamicComment/deleteUserDynamicComment')
export const deleteUserVideoComment = post<{ id: Id }>('/lbCircleVideoComment/deleteUserVideoComment')
