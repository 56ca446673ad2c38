import type { UserProfile } from '../../api/user'
import { config } from '../../config'

/** Who has the operator's tools: evaluation managers, and the administrators that the settings name. */
export const isStaff = ({ id, evaluationManage }: Pick<UserProfile, 'id' | 'evaluationManage'>) =>
  evaluationManage === 1 || config.adminUserIds.includes(id)

/** Who of them chooses the managers of reviews. */
export const isSuperAdmin = ({ id }: Pick<UserProfile, 'id'>) => config.superAdminUserIds.includes(id)
