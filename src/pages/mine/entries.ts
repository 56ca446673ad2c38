import type { Account, UserProfile } from '../../api/user'
import calendarOff from '../../assets/icons/calendar-off.svg?raw'
import chat from '../../assets/icons/chat.svg?raw'
import circles from '../../assets/icons/circles.svg?raw'
import edit from '../../assets/icons/edit.svg?raw'
import flag from '../../assets/icons/flag.svg?raw'
import garage from '../../assets/icons/garage.svg?raw'
import invoice from '../../assets/icons/invoice.svg?raw'
import parcel from '../../assets/icons/parcel.svg?raw'
import refund from '../../assets/icons/refund.svg?raw'
import shield from '../../assets/icons/shield.svg?raw'
import star from '../../assets/icons/star.svg?raw'
import store from '../../assets/icons/store.svg?raw'
import truck from '../../assets/icons/truck.svg?raw'
import upload from '../../assets/icons/upload.svg?raw'
import wallet from '../../assets/icons/wallet.svg?raw'
import { openPage } from '../../platform/pages'
import type { Own } from '../../platform/storage'
import { isStaff, isSuperAdmin } from '../../shared/people/staff'

/** What the mine tab offers, and to whom. */
export interface Entry {
  icon: string
  caption: string
  open: () => unknown
  /** Shown in red while it isn't 0. */
  count?: number
}

/** The badge of a merchant or an area partner; private owners have none. */
export function roleOf({ lbIfMerchant, lbMerchantGrade }: Pick<Account, 'lbIfMerchant' | 'lbMerchantGrade'>) {
  if (lbIfMerchant === 3) return '区域合伙人'
  const grade = lbIfMerchant === 2 && { 1: 'A', 2: 'B', 3: 'C' }[lbMerchantGrade ?? 0]
  return grade ? `${grade}级商家` : ''
}

export const shortcuts: Entry[] = [
  { icon: edit, caption: '发布', open: () => openPage('pageD/issue/issue') },
  { icon: chat, caption: '评论', open: () => openPage('pageD/myComment/myComment') },
  { icon: star, caption: '收藏', open: () => openPage('pageD/collect/collect') },
  { icon: flag, caption: '活动', open: () => openPage('pageD/activeMyAdd/activeMyAdd') },
]

/** The mall's orders, all of them or those that wait for something. */
export const goShopOrder = (type: number) => openPage('pageF/order/order', { type: String(type) })

export const goodsEntries = (goods: Own['goods']): Entry[] => [
  { icon: wallet, caption: '待付款', count: goods?.noPay, open: () => goShopOrder(1) },
  { icon: parcel, caption: '待发货', count: goods?.sendGoods, open: () => goShopOrder(2) },
  { icon: truck, caption: '待收货', count: goods?.shipped, open: () => goShopOrder(3) },
  { icon: refund, caption: '退货/售后', count: goods?.salesReturn, open: () => goShopOrder(4) },
]

export const staffEntries = (profile?: UserProfile): Entry[] => !profile || !isStaff(profile) ? [] : [
  { icon: circles, caption: '圈子管理', open: () => openPage('pageB/networkManagement/index') },
  { icon: shield, caption: '骑行意外险', open: () => openPage('pageB/casualty/casualty') },
  { icon: chat, caption: '评论管理', open: () => openPage(isSuperAdmin(profile) ? 'pageD/comment/comment' : 'pageD/comment/entrance') },
]

export function vehicleEntries({ lbIfMerchant = 1, isHide = 1, invoiceState }: Partial<UserProfile> = {}): Entry[] {
  const hasStore = isHide !== 1
  const entries: (Entry | false)[] = [
    // The store's own tile has the other name.
    { icon: garage, caption: lbIfMerchant === 1 || hasStore ? '我的车库' : '商家车库', open: () => openPage('pageD/myGarage/myGarage') },
    hasStore && { icon: store, caption: '商家车库', open: () => openPage('pageD/storeSubbranchGarage/storeSubbranchGarage') },
    { icon: upload, caption: '上传车辆', open: () => openPage('pageA/uploadCar/uploadCar', { ifMerchant: '5' }) },
    { icon: calendarOff, caption: '不可租设置', open: () => openPage('pageD/notRent/notRent', { ifMerchant: String(lbIfMerchant) }) },
    invoiceState === 1 && { icon: invoice, caption: '开具发票', open: () => openPage('pageD/invoice/invoice') },
  ]
  return entries.filter(entry => entry !== false)
}
