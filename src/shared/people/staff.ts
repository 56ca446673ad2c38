import type { UserProfile } from '../../api/user'
import { config } from '../../config'

/** Who has the operator's tools: evaluation managers, and the administrators that the settings name. */
export const isStaff = ({ id, evaluationManage }: Pick<UserProfile, 'id' | 'evaluationManage'>) =>
  evaluationManage === 1 || config.adminUserIds.includes(id)

/** Who of them chooses the managers of reviews. */
export const isSuperAdmin = ({ id }: Pick<UserProfile, 'id'>) => config.superAdminUserIds.includes(id)

/** Whatever can't be seen between its characters leaves it a mark. */
const marks = /【[\s\p{Cf}\p{DI}]*平[\s\p{Cf}\p{DI}]*台[\s\p{Cf}\p{DI}]*】/gu

/** Takes out what only the platform's own reviews may have before their name. Where that makes it anew the brackets go, too. */
export function withoutMark(name: string) {
  const rest = name.replace(marks, '')
  return rest.search(marks) < 0 ? rest : rest.replace(/[【】]/g, '')
}

/** Under which name a review of the platform's stands: buyers see whose it is. */
export const platformName = (name: string) => `【平台】${withoutMark(name)}`
