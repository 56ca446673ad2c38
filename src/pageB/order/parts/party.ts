import { selUserInfo } from '../../../api/order'
import { pageQuery, setTitle, usePage } from '../../../platform/pages'
import { record } from '../../../shared/record'

/** The user that one of the two profile pages was opened with; the page is named after them. */
export function shownParty() {
  const { userId = '', vehicleId = '' } = pageQuery<'userId' | 'vehicleId'>()
  const page = usePage()
  const party = record(async () => {
    const reply = await selUserInfo({ userId, vehicleId })
    setTitle(page, reply.result?.user.lbWechatNickname ?? '')
    return reply
  })
  void party.load()
  return party
}
