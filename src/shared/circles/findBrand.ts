import type { Ref } from 'vue'
import { selectBrandList } from '../../api/circle'
import { toast } from '../../platform/dialogs'
import { accepted } from '../reply'

/** The id of the brand that somebody has typed. Nothing when there is none: the user is told, and the field is emptied. */
export async function findBrand(typed: Ref<string>) {
  const brandname = typed.value.trim()
  if (!brandname) return void toast('请将信息完善')
  const reply = await accepted(selectBrandList({ brandname }))
  if (reply && !reply.result?.[0]) {
    toast('未查询到该品牌请重新输入')
    typed.value = ''
  }
  return reply?.result?.[0]?.id
}
