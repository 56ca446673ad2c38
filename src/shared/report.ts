import { selectReportList } from '../api/activity'
import type { Id, Reply } from '../api/endpoint'
import { toast } from '../platform/dialogs'
import { topPage } from '../platform/pages'
import { pickColumns } from '../platform/pickers'
import { userGuard } from './forms/submitGuard'
import { needed, record } from './record'
import { accepted } from './reply'

const reasons = record(() => selectReportList())

/** Asks for the reason of a report and sends it, again when it was not accepted. The wheel begins with its reason `first`. */
export const report = userGuard(async (send: (reportid: Id, reportname: string) => Promise<Reply<unknown>>, first?: number) => {
  const page = topPage.value
  const list = await needed(reasons)
  if (!list?.length) return
  let selected = [Math.min(first ?? 0, list.length - 1)]
  while (topPage.value === page) {
    const chosen = await pickColumns({ title: '选择举报理由', confirmText: '确定', columns: [list.map(({ reportname }) => reportname)], selected })
    if (!chosen) return
    const { id, reportname } = list[chosen[0]!]!
    const reply = await accepted(send(id, reportname))
    // Some answers have words of their own.
    if (reply) return toast(typeof reply.result === 'string' && reply.result || '举报成功')
    selected = chosen
  }
})
