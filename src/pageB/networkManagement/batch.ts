import { computed, onScopeDispose, ref } from 'vue'
import type { BatchPost } from '../../api/circle'
import type { Id, Reply } from '../../api/endpoint'
import { selectNoCircle } from '../../api/publish'
import { pickColumns } from '../../platform/pickers'
import { outlastReload } from '../../shared/forms/outlastReload'
import { needed, record } from '../../shared/record'
import { accepted, arrived, ifStillHere } from '../../shared/reply'
import { useStore } from '../../store'

/** What the staff post: into the circles that they have ticked, as the platform or under another identity of its own. */
export function batch() {
  const store = useStore()
  const identities = record(selectNoCircle)
  void identities.load()

  const isPlatform = ref(true)
  /** The one picked last; "1" stands for none. */
  const identity = ref<{ id: Id; robot_name: string }>({ id: '1', robot_name: '' })
  outlastReload({ isPlatform, identity })

  async function pickIdentity() {
    const rows = await ifStillHere(needed(identities))
    if (!rows?.length) return
    const [row = -1] = await pickColumns({ title: '选择身份', columns: [rows.map(({ robot_name }) => robot_name)] }) ?? []
    if (!rows[row]) return
    identity.value = rows[row]
    isPlatform.value = false
  }

  function forgetCircles() {
    store.SET_IDARR([])
    store.SET_IdARRNAME([])
  }
  onScopeDispose(forgetCircles)

  /** Whatever the answer: another try needs the circles chosen anew. */
  async function send(post: (target: BatchPost) => Promise<Reply<unknown>>) {
    const request = post({ batchIdArr: store.idArr, robotstate: 2, randomstate: isPlatform.value ? 1 : '', robotid: identity.value.id })
    const reply = await accepted(request)
    if (await arrived(request)) forgetCircles()
    return reply
  }
  return { isPlatform, identity, pickIdentity, send, hasCircles: computed(() => store.idArr.length > 0), names: computed(() => store.idArrName?.join()) }
}
