import { operatorOf } from '../../../shared/operator'

export const operator = operatorOf(import.meta.env)

/** To be filled in by hand: a name, a number or a plate; a date in a clause; the date of a signature. */
export const blank = '_'.repeat(18)
export const dateBlank = '____年 __月 __日'
export const signedOn = '日期：   __ 年 __  月  __ 日'
