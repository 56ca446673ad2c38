import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const hashed = promisify<string, string, number, Buffer>(scrypt)
/** Nobody types more than these signs, and to normalize millions would stop the server. */
const digest = (password: string, salt: string) => hashed(password.slice(0, 1000).normalize('NFKC'), salt, 32)

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16).toString('base64url')
  return `${salt}.${(await digest(password, salt)).toString('base64url')}`
}

/** Someone who has never set a password has no hash, and no password matches. It takes as long: the time tells nobody who has an account. */
export async function passwordMatches(password: string, hash: string | null | undefined): Promise<boolean> {
  const [salt = '', expected = ''] = hash?.split('.') ?? []
  const given = await digest(password, salt)
  return !!hash && timingSafeEqual(given, Buffer.from(expected, 'base64url'))
}
