import { comeBack } from './app'
import { openSheet } from './dialogs'
import { facility } from './facility'
import { askProvider } from './provider'
import { front } from './stack/pageStack'

export interface WeChatUser {
  openId: string
  unionId: string
  nickName: string
  avatarUrl: string
}

async function chooseAccount(service: 'wechat' | 'alipay', title: string, failure: string) {
  const asker = front.value
  const accounts = await askProvider<{ nickName: string; avatarUrl: string }[]>(service)
  if (!accounts || front.value !== asker) return undefined
  return openSheet(() => import('./sheets/AccountSheet.vue'), { title, accounts: accounts.result, failure })
}

/** Who the user is at WeChat; undefined when that is cancelled or fails. */
export const signInWithWeChat = facility(async () => {
  const nickName = await chooseAccount('wechat', '微信登录', '登录失败')
  return nickName ? (await askProvider<WeChatUser>('wechat', { nickName }))?.result : undefined
})

/**
 * In place of the Alipay app: when the user has agreed there, this app comes back with launch arguments. False when the
 * phone has no Alipay.
 */
export async function authoriseWithAlipay(address: string) {
  const nickName = await chooseAccount('alipay', '支付宝授权', '未安装支付宝')
  const launchArguments = nickName && await askProvider<string>('alipay', { nickName, address: decodeURIComponent(address) })
  if (launchArguments) comeBack(launchArguments.result)
  return nickName !== ''
}
