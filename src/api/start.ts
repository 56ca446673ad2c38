import { chat, post, type Id } from './endpoint'
import type { UsedVehicle } from './usedCar'
import type { UserProfile } from './user'
import type { RentalVehicle } from './vehicle'

/**
 * What the app asks at every start and at a tap on the first screen, and what its store asks later. Each endpoint belongs to
 * the catalogue's module that hands it on; here it comes without the others of that module, which the first screen would
 * have to wait for.
 */

export const userInfo = post<{ userId: Id }, UserProfile>('/lbUser/queryAutonymAndSignature')
/** 2 = the account was deleted. */
export const ifUserLogout = post<{ userId: Id }, { ifUserLogout: number }>('/lbUser/ifUserLogout')
/** `bannedState` 2 = may not post until `bannedDuration`. */
export const selectUserBannedState =
  post<{ userId: Id }, { bannedState: number; bannedDuration: string | null }>('/lbUser/selectUserBannedState')
/**
 * May this be published? Code 200 says yes, with any other the message says why not. Every field is sent, empty where the
 * post has no such part; an article sends the list of its blocks as its text.
 */
export const selectSensitiveWords =
  post<{ text: string | string[]; imgUrl: string | string[]; videoName: string; videoUrl: string }>(
    '/lbUser/selectSensitiveWords')
/** Code 200 means that the user should verify the real name. */
export const nominator = post<{ userId: Id }>('/lbUser/nominator')

/** Signs the user up, as often as wanted, and answers the chat user id. */
export const KvtChatServer = chat<{ UUID: string; name: string; img: string }, string>('user/register/motuo/user')
export const selMessageReadonlyCount = chat<{ UUID: string }, number>('api/chatRoomMessage/selMessageReadonlyCount')
export const orderselMessageReadOnlyCount =
  post<{ userId: Id; /** 2 = unread. */ readonly: number }, number>('/LbMessage/selMessageReadOnlyCount')

export const vehicleDetails = post<{ vehicleId: Id; userId?: Id }, RentalVehicle>('/lbVehicle/vehicleDetails')
/** `orderId` is the rental order after which the user buys. */
export const selectSecondVehicle = post<{ vehicleid: Id; userid: Id; orderId?: Id }, UsedVehicle>('/lbVehicle/selectSecondVehicle')
