import { readFileSync } from 'node:fs'
import { outbox } from '../../server/people/smsCodes'

/** The code in the last text message to a phone. */
export function receivedCode(phone: string) {
  const message = readFileSync(outbox, 'utf8').trim().split('\n').findLast(line => line.includes(phone))
  return /验证码(\d{6})/.exec(message ?? '')?.[1] ?? ''
}
