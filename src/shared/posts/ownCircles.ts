import { computed, ref } from 'vue'
import { myJoinCircle } from '../../api/publish'
import type { Id } from '../../api/endpoint'
import { confirm, toast } from '../../platform/dialogs'
import { goBack, isInFront, usePage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { ownId } from '../../platform/storage'
import { circleName } from '../circles/circleName'
import { outlastReload } from '../forms/outlastReload'
import { useLeaveLater } from '../leaveLater'
import { needed, record } from '../record'
import { ifStillHere } from '../reply'

/** The circles that the user has joined: nobody can post without one. `none` says what becomes of who has none. */
export function joinedCircles(none: () => unknown) {
  const page = usePage()
  const circles = record(() => myJoinCircle({ userId: ownId(), page: 0, size: 999 }), {
    loaded({ list }) { if (list?.length === 0 && isInFront(page)) none() },
  })
  void circles.load()
  return circles
}

/** Back to where circles are found, if that is wanted: the feed then shows them. */
export function askForCircle() {
  const leaveLater = useLeaveLater()
  return async () => {
    const text = '请创建或加入一个摩友圈在发布吧！'
    const isWanted = await confirm({ text, confirmText: '创建/加入', cancelText: '我知道了' })
    leaveLater(0, () => isWanted ? goBack(2, 'circles') : goBack())
  }
}

export function leaveWithoutCircle() {
  const leaveLater = useLeaveLater()
  return () => {
    toast('请加入一个摩友圈再来发布吧')
    leaveLater(1500)
  }
}

/** The one that a post goes into. */
export function circleChoice(...none: Parameters<typeof joinedCircles>) {
  const circles = joinedCircles(...none)
  const chosen = ref<{ id: Id; name: string }>()
  outlastReload({ chosen })

  async function choose() {
    const rows = (await ifStillHere(needed(circles)))?.list ?? []
    const names = rows.map(circle => circleName(circle, 'compact'))
    if (!rows.length) return
    const [row = -1] = await pickColumns({ title: '选择圈子', columns: [names], selected: [Math.max(rows.findIndex(({ id }) => id === chosen.value?.id), 0)] }) ?? []
    if (rows[row]) chosen.value = { id: rows[row].id, name: names[row]! }
  }
  return { choose, circleid: computed(() => chosen.value?.id ?? ''), name: computed(() => chosen.value?.name) }
}
