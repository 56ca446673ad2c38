import { reactive, readonly } from 'vue'

export const tabs = [
  { path: 'pages/index/index', text: '首页' },
  { path: 'pages/order/order', text: '订单' },
  { path: 'pages/message/message', text: '消息' },
  { path: 'pages/mine/mine', text: '我的' },
] as const

export type TabPath = typeof tabs[number]['path']

export const isTab = (path: string): path is TabPath => tabs.some(tab => tab.path === path)

const badges = reactive<Record<number, string>>({})
export const tabBadges = readonly(badges)

/** An empty text removes the badge. */
export function setTabBadge(index: number, text: string) {
  badges[index] = text
}
