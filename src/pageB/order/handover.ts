import { onScopeDispose, reactive, watch } from 'vue'
import { toast } from '../../platform/dialogs'
import { pageQuery } from '../../platform/pages'
import { forget, store, stored } from '../../platform/storage'
import { isAmount } from '../../shared/forms/amount'

/** What is noted down when the motorcycle changes hands. Pictures are addresses; of the odometer there is one. */
export interface HandoverNotes {
  mileage: string
  mileagePic: string[]
  carPics: string[]
  gearPics: string[]
}

/**
 * The notes of the order that the page was opened for. A phone may end the app to make room for its camera: what has been
 * noted is back when the page opens again, and forgotten when it closes.
 */
export function handoverNotes() {
  const { orderId = '', equipment } = pageQuery<'orderId' | 'equipment'>()
  const kept = stored('handover')
  const empty: HandoverNotes = { mileage: '', mileagePic: [], carPics: [], gearPics: [] }
  const notes = reactive(kept?.orderId === orderId ? { ...empty, ...kept.notes } : empty)
  watch(notes, () => store('handover', { orderId, notes }))
  onScopeDispose(() => forget('handover'))

  /** Tells the user what is missing. */
  function areComplete() {
    const missing = isAmount(notes.mileage) ? !notes.mileagePic.length && '请上传照片' : '请输入里程数'
    if (missing) toast(missing)
    return !missing
  }
  return { orderId, notes, hasGear: Number(equipment) === 2, areComplete }
}
