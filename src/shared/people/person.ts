import type { Account, PersonInRow } from '../../api/user'

const names = { wechat: 'lbWechatNickname', alipay: 'lbAlipayNickname', own: 'lbNickname' } as const
const pictures = { wechat: 'lbWechatUrl', alipay: 'lbAlipayUrl', own: 'lbHeadUrl' } as const

export type Source = keyof typeof names
type Person = Partial<Pick<Account, typeof names[Source] | typeof pictures[Source]>>

/** An empty text is none, and so is "null": the operator's host may say that. */
export const isFilled = (text: string | null | undefined): text is string => Boolean(text) && text !== 'null'

const usual: readonly Source[] = ['wechat', 'alipay', 'own']

/** The order of circles and of whom one follows */
export const ownFirst: readonly Source[] = ['wechat', 'own', 'alipay']

/** A user's name as others see it: the first of the sources that has one. Some places have another order. */
export const nameOf = (person: Person, order = usual) => order.map(source => person[names[source]]).find(isFilled) ?? ''
export const pictureOf = (person: Person, order = usual) => order.map(source => person[pictures[source]]).find(isFilled) ?? ''

const rowNames = { wechat: 'lb_wechat_nickname', alipay: 'lb_alipay_nickname', own: 'lb_nickname' } as const
const rowPictures = { wechat: 'lb_wechat_url', alipay: 'lb_alipay_url', own: 'lb_head_url' } as const

/** The same from the row of a list. */
export const nameInRow = (row: Pick<PersonInRow, typeof rowNames[Source]>, order = usual) => order.map(source => row[rowNames[source]]).find(isFilled) ?? ''
export const pictureInRow = (row: Pick<PersonInRow, typeof rowPictures[Source]>, order = usual) => order.map(source => row[rowPictures[source]]).find(isFilled) ?? ''

export const experienceLevels = ['初级', '中级', '高级']

/** How well somebody rides: stored by its number from the real-name form, by its name from the profile editor. */
export const experienceOf = (level: string | null | undefined) => level ? experienceLevels[Number(level)] ?? level : ''

/** A merchant's grade; a new one starts with the lowest. */
export const gradeLetter = (grade: number | null | undefined) => ({ 1: 'A', 2: 'B' }[grade ?? 0] ?? 'C')
