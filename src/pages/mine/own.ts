import { ref } from 'vue'
import { myProductOrderNum } from '../../api/mall'
import { selecSystemNoticeList, userInfo } from '../../api/user'
import { onHide } from '../../platform/pages'
import { type Own, ownId, ownStored, store as keep, stored } from '../../platform/storage'
import { accepted, arrived } from '../../shared/reply'
import { toSignIn } from '../../shared/startUpDuties'

/** What the mine tab shows: what it knew last, then what the server says. Each answer fills its own part. */
export function useOwn() {
  const own = ref<Own>(ownStored('own') ?? {})
  onHide(() => {
    const userId = stored('userId')
    if (userId) keep('own', { ...own.value, userId })
  })

  const hasFailed = ref(false)

  async function getNotice() {
    const reply = await accepted(selecSystemNoticeList({ page: 0, size: 6 }))
    if (reply?.result) own.value.notices = reply.result.list
  }

  async function getUserInfo() {
    const userId = stored('userId')
    if (!userId) {
      own.value = {} // signed out on a page above this one
      return toSignIn()
    }
    hasFailed.value = false
    const reply = await arrived(userInfo({ userId }))
    if (reply?.code === 200 && reply.result) own.value.profile = reply.result
    else if (reply && reply.code !== 200) await toSignIn()
    else hasFailed.value = true
  }

  async function getOrderNum() {
    const reply = await accepted(myProductOrderNum({ userId: ownId() }))
    if (reply?.result) own.value.goods = reply.result
  }

  return { own, hasFailed, getNotice, getUserInfo, getOrderNum }
}
