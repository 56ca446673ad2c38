import type { ActivityRow } from '../../api/activity'
import { shareCard } from '../shareCard'

type SharedRide = Pick<ActivityRow, 'id' | 'staty' | 'cover_photo' | 'lb_release_theme'>

const path = ({ id, staty }: SharedRide) => `pageD/activeApply/activeApply?id=${id}&states=${staty}`

export const shareRide = (ride: SharedRide) => shareCard(ride.lb_release_theme, ride.cover_photo, path(ride))

/** What the mini-program edition asks for when its own menu shares a ride of the list; nothing here calls it. */
export const menuShareRide = (ride: SharedRide) => ({ title: ride.lb_release_theme, path: path(ride), imageUrl: ride.cover_photo })
