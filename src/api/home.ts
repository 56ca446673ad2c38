import { config } from '../config'
import { post, talk, type Id, type Page, type Reply } from './endpoint'

export interface Advertisement {
  ad_img_url: string
  /** Empty when a tap opens nothing. */
  ad_open_url: string
}

/** The banner, and what stands at the head of each of the feed's tabs. */
export type Advertisements =
  Partial<Record<'home_banner' | 'home_hot_list' | 'home_rent_list' | 'home_sale_list', Advertisement[]>>

/** A card of the feed. */
export interface FeedVehicle {
  id: Id
  lb_vehicle_img: string
  lb_vehicle_name: string
  lb_vehicle_daily_rent: number | null
  lb_vehicle_roll_out_price: number | null
  /** 2 = for rent and for sale. */
  lb_if_rentable_vendibility: number
  /** 1 opens the rental detail, anything else the sale's. */
  lb_if_vendibility_rentable: number
}

interface FeedPage {
  lb_province: string
  lb_city: string
  lng: number
  lat: number
  /** From 1. */
  page: number
  size: number
}

// Outside the main API: the caller reads the envelope from the reply's `data`, and no code shows a toast.
const feed = `/${config.contextPath}/v2/vehicle/home`
export const getAdList = talk<void, Reply<Advertisements>>('GET', `${feed}/ad-list`)
export const getHotList = talk<FeedPage, Reply<Page<FeedVehicle>>>('GET', `${feed}/hot-list`)
export const getRentList = talk<FeedPage, Reply<Page<FeedVehicle>>>('GET', `${feed}/rent-list`)
export const getSaleList = talk<FeedPage, Reply<Page<FeedVehicle>>>('GET', `${feed}/sale-list`)

/** `type` 2 is iOS, 1 any other platform; null when nothing was released. */
export const selectAppUpdateInfo = post<
  { type: number },
  { versionnumber: string; updateaddress: string } | null
>('/lbAppUpdate/selectAppUpdateInfo')

export const selectHotVehicleList = post('/lbVehicle/selectHotVehicleList')
export const selectMoreCar = post('/lbVehicle/selectMoreCar')
export const selectCityList = post('/lbVehicle/selectCityList')
