import { config } from '../../config'
import { clearLaunchArguments, launchArguments, openOtherApp } from '../../platform/app'
import { toast } from '../../platform/dialogs'
import { platform } from '../../platform/system'
import { baseUrl } from '../../request/http'

const { VITE_ALIPAY_LINK, VITE_ALIPAY_LINK_IOS, VITE_ALIPAY_PERMISSION_URL } = import.meta.env
/** Opens an address in the Alipay app: encoded, it goes to the end. */
const link = (platform === 'ios' ? VITE_ALIPAY_LINK_IOS : VITE_ALIPAY_LINK) ?? 'alipays://platformapi/startapp?appId=20000067&url='
const permissionPage = VITE_ALIPAY_PERMISSION_URL ?? 'https://openauth.alipay.com/oauth2/publicAppAuthorize.htm'

/**
 * Lets the user say yes in the Alipay app, which then opens this one again with launch arguments. `query` tells the back
 * end's callback who asks.
 */
export async function askAlipay(query = '') {
  const permission = new URLSearchParams({ app_id: config.alipayAppId, scope: 'auth_user' })
  // The callback goes unencoded: only the whole address is encoded, once.
  const address = `${permissionPage}?${permission}&redirect_uri=${baseUrl}/lbUser/selectAliUserLogin${query}`
  const opened = await openOtherApp(link + encodeURIComponent(address))
  if (!opened) toast('打开支付宝失败！请检查是否已安装？')
}

/** What Alipay has answered, once. */
export function takeAlipayAnswer(): { aliUserId: string; accessToken: string } | undefined {
  const given = launchArguments()
  clearLaunchArguments()
  try {
    const answer = JSON.parse(decodeURIComponent(given.split(/\?(.*)/s)[1] ?? '')) as Record<string, unknown>
    // The sign-in gets the id in a list, and the token under another name.
    const [aliUserId] = [answer.code].flat()
    const accessToken = answer.code1 ?? answer.accessToken
    return typeof aliUserId === 'string' && typeof accessToken === 'string' ? { aliUserId, accessToken } : undefined
  } catch {
    return undefined // opened by something else
  }
}
