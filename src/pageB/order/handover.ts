import { reactive, toRefs } from 'vue'
import { toast } from '../../platform/dialogs'
import { pageQuery } from '../../platform/pages'
import { isAmount } from '../../shared/forms/amount'
import { outlastReload } from '../../shared/forms/outlastReload'

/** What is noted down when the motorcycle changes hands. Pictures are addresses; of the odometer there is one. */
export interface HandoverNotes {
  mileage: string
  mileagePic: string[]
  carPics: string[]
  gearPics: string[]
}

/** The notes of the order that the page was opened for. */
export function handoverNotes() {
  const { orderId = '', equipment } = pageQuery<'orderId' | 'equipment'>()
  const notes = reactive<HandoverNotes>({ mileage: '', mileagePic: [], carPics: [], gearPics: [] })
  outlastReload(toRefs(notes))

  /** Tells the user what is missing. */
  function areComplete() {
    const missing = isAmount(notes.mileage) ? !notes.mileagePic.length && '请上传照片' : '请输入里程数'
    if (missing) toast(missing)
    return !missing
  }
  return { orderId, notes, hasGear: Number(equipment) === 2, areComplete }
}
