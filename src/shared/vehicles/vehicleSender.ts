import type { Reply } from '../../api/endpoint'
import type { PagePath } from '../../pageTable'
import { tellUser, toast } from '../../platform/dialogs'
import { isInFront, replacePage, switchTab, usePage, type Query } from '../../platform/pages'
import { isToasted } from '../../request/request'
import { useLeaveLater } from '../leaveLater'
import { askForRealName } from '../people/realName'
import { licenceReview, needsRealName } from '../refusals'
import { arrived } from '../reply'

/** What becomes of a vehicle's form once it has been sent. */
export function vehicleSender() {
  const page = usePage()
  const leaveLater = useLeaveLater()

  /**
   * Answers true when the page is about to close. `stored` hears that the back end has the vehicle, also when the staff must
   * look at its licence first; `goOn` only when all is well. Without its id the vehicle is there all the same.
   */
  async function send<Result>(request: Promise<Reply<Result>>, stored: (result: Result | null) => unknown, goOn: (result: Result | null) => unknown) {
    const reply = await arrived(request)
    if (reply?.code === 200) {
      stored(reply.result)
      goOn(reply.result)
      return true
    }
    if (reply?.message === licenceReview) {
      stored(reply.result)
      await tellUser('温馨提示', licenceReview)
      return leaveLater(300)
    }
    if (reply?.message === needsRealName) {
      if (isInFront(page)) await askForRealName()
    } else if (reply && !isToasted(reply)) toast(reply.message)
    return false
  }

  /** Puts the follow-up page in the place of the form. */
  const followUp = (path: PagePath, query?: Query) => leaveLater(0, async () => {
    await replacePage(path, query)
    // Without a network the next page doesn't come, and this one must not publish again.
    if (isInFront(page)) await switchTab('pages/index/index')
  })
  return { send, followUp }
}
