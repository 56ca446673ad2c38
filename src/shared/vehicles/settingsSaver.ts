import type { Reply } from '../../api/endpoint'
import { toast } from '../../platform/dialogs'
import { useLeaveLater } from '../leaveLater'
import { accepted } from '../reply'
import { pageRefuses, submitGuard } from '../forms/submitGuard'

interface Settings {
  /** What is wrong with them, or nothing. */
  refused?: () => string | undefined
  /** For a vehicle that has no page of its own yet: leaves them to the page that will send them. */
  keep?: () => void
  send: () => Promise<Reply<unknown>>
  done?: () => string
}

/** The button of a page with a vehicle's settings: they are checked and sent, or kept, and the page closes. */
export function settingsSaver({ refused, keep, send, done = () => '修改成功' }: Settings) {
  const leaveLater = useLeaveLater()
  return submitGuard(async () => {
    const refusal = refused?.()
    if (refusal) return pageRefuses(refusal)
    if (keep) {
      keep()
      return leaveLater(0)
    }
    if (!await accepted(send())) return false
    toast(done())
    return leaveLater(500)
  })
}
