import type { ActivityRow } from '../../api/activity'
import { shareCard } from '../shareCard'

export const shareRide = ({ id, staty, cover_photo, lb_release_theme }: Pick<ActivityRow, 'id' | 'staty' | 'cover_photo' | 'lb_release_theme'>) =>
  shareCard(lb_release_theme, cover_photo, `pageD/activeApply/activeApply?id=${id}&states=${staty}`)
