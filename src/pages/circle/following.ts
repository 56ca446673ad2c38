import { ref, shallowRef } from 'vue'
import { insertCircleMutuallyArr, selectFocusCircleDynamic, selectMutuallyList, selectUserMutually, type Dynamic } from '../../api/circle'
import type { Id } from '../../api/endpoint'
import { showLoading, toast } from '../../platform/dialogs'
import { ownId } from '../../platform/storage'
import { submitGuard, userGuard } from '../../shared/forms/submitGuard'
import { pagedList } from '../../shared/pagedList'
import { accepted } from '../../shared/reply'

export type Recommended = Awaited<ReturnType<typeof selectMutuallyList>>['result'][number]

/** What those post whom the user follows; for who follows nobody yet, riders to begin with. */
export function following() {
  const userid = ownId()
  const showThere = ref(true)
  const noAttentionList = shallowRef<Recommended[]>([])
  let attenPage = 0
  /** The ticked ones, of earlier batches, too. */
  const idArr = ref<Id[]>([])

  const list = pagedList<Dynamic>({
    async load(page) {
      const followed = await accepted(selectUserMutually({ userid, page: 0, size: 10 }))
      if (!followed) return undefined
      showThere.value = Boolean(followed.result?.list?.length)
      if (showThere.value) return (await accepted(selectFocusCircleDynamic({ userid, page, size: 10 })))?.result
      return noAttentionList.value.length || await loadBatch() ? { list: [] } : undefined
    },
    ended: () => true,
  })

  async function loadBatch(): Promise<boolean> {
    const reply = await accepted(selectMutuallyList({ userid, page: attenPage, size: 4 }))
    if (!reply) return false
    if (!reply.result.length && attenPage) { // that was the last one
      attenPage = 0
      return loadBatch()
    }
    noAttentionList.value = reply.result
    return true
  }

  const changePage = submitGuard(async () => {
    attenPage++
    if (!await loadBatch()) attenPage--
  })

  function checkAttenttion(id: Id) {
    idArr.value = idArr.value.includes(id) ? idArr.value.filter(other => other !== id) : [...idArr.value, id]
  }
  const allFocus = () => { idArr.value = [...new Set([...idArr.value, ...noAttentionList.value.map(({ id }) => id)])] }

  const follow = userGuard(async () => {
    if (!idArr.value.length) return toast('请选择被关注人')
    const hideLoading = showLoading('加载中', { mask: true })
    const done = await accepted(insertCircleMutuallyArr({ userid, focusid: idArr.value })).finally(hideLoading)
    if (!done) return
    toast('关注成功')
    idArr.value = []
    await list.reload()
  })

  return { list, showThere, noAttentionList, idArr, changePage, checkAttenttion, allFocus, follow }
}
