import { eq, getTableColumns } from 'drizzle-orm'
import { db, together } from '../database'
import { users, type User } from '../tables'

/** What a subject does when a user closes the account. */
interface Closing {
  /** Refuses while something is still to be done. All subjects are asked before anything goes. */
  refuses?: (user: User) => void
  /** Ends or hands on what others keep. */
  passesOn?: (user: User) => void
  /** Removes what was the user's alone, and makes nameless what stays. */
  removes?: (user: User) => void
}

const closings: Closing[] = []

export const onClosing = (closing: Closing) => void closings.push(closing)

export const goneName = '已注销用户'

/**
 * The account goes with all that is personal in it. What others took part in stays for them, under no name: orders with
 * their vehicles, conversations, evaluations, stories.
 */
export function closeAccount(user: User) {
  for (const { refuses } of closings) refuses?.(user)
  const emptied = Object.entries(getTableColumns(users)).filter(([, column]) => !column.notNull).map(([field]) => [field, null])
  together(() => {
    for (const { passesOn } of closings) passesOn?.(user)
    for (const { removes } of closings) removes?.(user)
    db.update(users).set({ ...Object.fromEntries(emptied), lbNickname: goneName, lbAuthStatus: 0, lbIfMerchant: 1, ifUserLogout: 2 })
      .where(eq(users.id, user.id)).run()
  })
}
