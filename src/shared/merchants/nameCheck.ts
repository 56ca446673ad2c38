import type { Reply } from '../../api/endpoint'
import { openPage } from '../../platform/pages'
import { useLeaveLater } from '../leaveLater'
import { realNameForMerchant } from '../refusals'
import { accepted, arrived } from '../reply'

/** Joining and founding a merchant take a verified name: whoever lacks it is told so, then led to where it is given. */
export function nameCheck() {
  const leaveLater = useLeaveLater()
  return async <Result>(request: Promise<Reply<Result>>) => {
    const reply = await accepted(request)
    if (!reply && (await arrived(request))?.message === realNameForMerchant) leaveLater(1500, () => openPage('pageA/map/attestationId'))
    return reply
  }
}
