import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

const digest = (password: string, salt: string) => scryptSync(password.normalize('NFKC'), salt, 32)

export function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('base64url')
  return `${salt}.${digest(password, salt).toString('base64url')}`
}

/** Someone who has never set a password has no hash, and no password matches. */
export function passwordMatches(password: string, hash: string | null): boolean {
  if (!hash) return false
  const [salt = '', expected = ''] = hash.split('.')
  return timingSafeEqual(digest(password, salt), Buffer.from(expected, 'base64url'))
}
