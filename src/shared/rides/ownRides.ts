import { computed } from 'vue'
import {
  cancelForm, cancelrelease, findactivitydate, selectMyrelease, selectMySignupActivities, Signin, type MyActivityRow,
} from '../../api/activity'
import type { Reply } from '../../api/endpoint'
import { confirm, toast } from '../../platform/dialogs'
import { isInFront, openPage, usePage } from '../../platform/pages'
import { ownId } from '../../platform/storage'
import { useStore } from '../../store'
import { onHeard, paidOf } from '../orders/paidHere'
import { record } from '../record'
import { accepted, arrived } from '../reply'
import { enterRoom } from './enterRoom'

/** 1 = the user has checked in, 2 = not yet; only where they take part. */
type OwnRide = MyActivityRow & { lb_if_sign_in?: number }

/** `types`: 1 the user leads it, 0 they take part. */
const opens = (types: '0' | '1') => ({ id, staty: statuse }: OwnRide) => openPage('pageD/publisher/publisher', { type: '0', id, statuse, types })

/** True when the user wants to tell friends of the ride that has just been published. */
export const wantsToInvite = () =>
  confirm({ title: '发布成功', text: '发布成功，快去邀请好友吧！', cancelText: '稍后邀请', confirmText: '立即邀请' })

/** Whoever is refused has seen a list that is out of date. */
async function cancelled(request: Promise<Reply<unknown>>, list: { load: () => unknown }) {
  if (await accepted(request)) toast('取消成功', { icon: 'success' })
  if (await arrived(request)) await list.load()
}

/** The rides that the user has published, and what an organiser does from their list. */
export function publishedRides() {
  const userid = ownId()
  const list = record<OwnRide[]>(() => selectMyrelease({ userid }))

  async function cancel({ id }: OwnRide) {
    const text = '取消活动必须与以报名人员协商，否则由此产生的 相关责任、纠纷、赔偿由发布者承担择哦'
    if (!await confirm({ title: '取消活动', text, cancelText: '我再想想', confirmText: '确认取消' })) return
    await cancelled(cancelrelease({ id }), list)
  }

  const actions = {
    取消活动: cancel,
    进入群聊: enterRoom,
    报名人数: ({ id }: OwnRide) => openPage('pageD/registrationNumber/registrationNumber', { id }),
  }
  return { list, open: opens('1'), actions, buttons: (_: OwnRide) => Object.keys(actions).map(text => ({ text })) }
}

/** Those that the user has signed up for. `checkedIn` is said to whoever wants to check in again. */
export function joinedRides({ checkedIn }: { checkedIn?: string } = {}) {
  const userid = ownId()
  const page = usePage()
  const list = record<OwnRide[]>(() => selectMySignupActivities({ userid }))
  onHeard(list.load)
  /** The list lacks them, or doesn't tell. */
  const unheard = computed(() => paidOf('signUp'))

  async function cancel({ id: activityid }: OwnRide) {
    const isSoon = await accepted(findactivitydate({ activityid }))
    if (!isSoon) return
    const text = '当前距离活动出发时间不足24小时，继续取消报名费和您购买的保险将不予退还，确定取消吗？'
    // Without an answer it may cost the fee, too.
    if ((isSoon.result ?? 1) === 1 && !(isInFront(page) && await confirm({ title: '取消报名', text, cancelText: '我再想想', confirmText: '取消报名' }))) return
    await cancelled(cancelForm({ activityid, userid }), list)
    void useStore().readUnread() // without what was new in the group room
  }

  async function gosign({ id: acticiclyId }: OwnRide) {
    const request = Signin({ acticiclyId, userid })
    if (await accepted(request)) toast('签到成功')
    const reply = await arrived(request)
    // 300: it is too early or too late, and nothing has changed.
    if (reply && reply.code !== 300) await list.load()
  }

  const actions = {
    取消报名: cancel,
    进入群聊: enterRoom,
    发表评价: ({ id }: OwnRide) => openPage('pageD/addEvaluate/addEvaluate', { id }),
    立即签到: gosign,
  }
  const buttons = ({ id, staty, lb_if_sign_in: state }: OwnRide) => [
    ...staty === '进行中' && !unheard.value.includes(id) ? [{ text: '取消报名' }] : [],
    { text: '进入群聊' },
    { text: '发表评价' },
    ...state === 2 ? [{ text: '立即签到' }] : state === 1 ? [{ text: '已签到', isGrey: true, why: checkedIn }] : [],
  ]
  return { list, unheard, open: opens('0'), actions, buttons }
}

export type OwnRides = ReturnType<typeof publishedRides> | ReturnType<typeof joinedRides>
