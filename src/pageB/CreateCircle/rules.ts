import type { CircleForm } from '../../api/circle'
import { textsOf, type Given } from '../../shared/forms/formChecks'

export type Kind = 1 | 2 | 3

const always = ['circlemain', 'releasewechat', 'circlecontent', 'coverpicture'] as const
/** What only some kinds have: what a circle can't be without, then the rest. */
const own = {
  1: [['circlename', 'circleinterest'], ['robottype']],
  2: [['areaid', 'circlename'], ['robottype']],
  3: [['brandid', 'modelsid'], ['vehiclename']],
} as const satisfies Record<Kind, (keyof CircleForm)[][]>

/** The fields of a form that belong to a circle of this kind. */
export const sentFields = <Form extends object>(form: Form, kind: Kind) =>
  Object.fromEntries([...always, ...own[kind].flat()].map(key => [key, form[key as keyof Form]])) as Partial<CircleForm>

/** What to tell whoever has left something out. */
export function unfinished(form: Given<CircleForm>, kind: Kind) {
  const text = textsOf(form)
  if ([...always, ...own[kind][0]].every(text)) return undefined
  return kind === 1 ? '请把信息完善' : '请将信息完善'
}
