import type { Partner } from '../tables'

/** The partner's code alone, for what riders pass on, or on a poster for the app or for WeChat. */
export type Poster = 'code' | 'app' | 'wechat'

export const posterOf = ({ lbUserId }: Partner, poster: Poster) => `/pictures/partners/${poster}-${lbUserId}.png`
