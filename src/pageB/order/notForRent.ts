import type { Id } from '../../api/endpoint'
import { choose } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

/** The vehicle is taken or blocked then: leads to when it is. */
export async function notForRent(vid: Id, text: string) {
  const isClear = await choose({ title: '温馨提示', text, cancelText: '不可租时间', confirmText: '我知道了' })
  if (isClear === false) await openPage('pageE/bkzTime', { vid })
}
