import { confirm } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'

/** For what takes a verified name: leads whoever has none to where it is given. */
export async function askForRealName() {
  const isWilling = await confirm({ title: '实名认证', text: '为确保账户安全请先完成实名认证', confirmText: '立即认证', cancel: false })
  if (isWilling) await openPage('pageA/map/attestationId')
}
