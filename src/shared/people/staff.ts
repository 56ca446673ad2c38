import type { UserProfile } from '../../api/user'
import { config } from '../../config'

/** Who has the operator's tools: evaluation managers, and the administrators that the settings name. */
export const isStaff = ({ id, evaluationManage }: Pick<UserProfile, 'id' | 'evaluationManage'>) =>
  evaluationManage === 1 || config.adminUserIds.includes(id)

/** Who of them chooses the managers of reviews. */
export const isSuperAdmin = ({ id }: Pick<UserProfile, 'id'>) => config.superAdminUserIds.includes(id)

/** Takes out what only the platform's own reviews may have before their name, also where taking it out would make it anew. */
export function withoutMark(name: string): string {
  const rest = name.replace(/【[\s\p{Cf}]*平[\s\p{Cf}]*台[\s\p{Cf}]*】/gu, '')
  return rest === name ? name : withoutMark(rest)
}

/** Under which name a review of the platform's stands: buyers see whose it is. */
export const platformName = (name: string) => `【平台】${withoutMark(name)}`
