import { CapacitorWechat } from '@capgo/capacitor-wechat'
import { send } from '../request/http'
import { answerOr } from './answerOr.phone'
import { facility } from './facility'
import type * as browser from './signIn.ts'

/** As WeChat gives it. */
interface WeChatRecord {
  openid: string
  unionid: string
  nickname: string
  headimgurl: string
}

export const signInWithWeChat: typeof browser.signInWithWeChat = facility(async () => {
  try {
    const state = crypto.randomUUID()
    const answer = await answerOr(CapacitorWechat.auth({ scope: 'snsapi_userinfo', state }), undefined)
    if (answer?.state !== state) return undefined
    // WeChat tells who that is only to somebody with the app's secret, which the operator keeps.
    const { data } = await send('POST', import.meta.env.VITE_WECHAT_CODE_URL, { code: answer.code })
    const { openid, unionid, nickname, headimgurl } = data as WeChatRecord
    return { openId: openid, unionId: unionid, nickName: nickname, avatarUrl: headimgurl }
  } catch (error) {
    console.warn('no sign-in with WeChat', error)
    return undefined
  }
})
