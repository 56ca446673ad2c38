import { switchTab } from '../../platform/pages'

let asked: number | undefined

/** Opens the orders tab at the user's orders as tenant (0) or owner (1), whichever were shown there last. */
export function openOrders(role: 0 | 1) {
  asked = role
  return switchTab('pages/order/order')
}

/** For the tab itself: which orders it was opened for, once. */
export function takeAskedRole() {
  const role = asked
  asked = undefined
  return role
}
