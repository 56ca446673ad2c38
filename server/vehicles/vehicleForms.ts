import { and, eq, isNull } from 'drizzle-orm'
import type { VehicleForm } from '../../src/api/vehicle'
import { licenceReview, needsRealName } from '../../src/shared/refusals'
import { isOffered } from '../../src/shared/vehicles/saleTerms'
import type { Received } from '../answer'
import { db } from '../database'
import { dailyLimit } from '../limit'
import { placeAt } from '../places'
import { refuse } from '../refusal'
import { byId } from '../rows'
import type { Asker } from '../session'
import { settings } from '../settings'
import { vehicles, vehicleTypes, type Vehicle } from '../tables'
import { stamp } from '../time'
import { storedPictures } from '../files/uploads'
import { ownVehicle } from '.'
import { rebates } from './terms'

/** What the two forms have in common that offer motorcycles for rent and for sale. */

/** What was sent empty is emptied, what was not sent stays as it is. */
export const text = (sent: string | undefined) => sent === undefined ? undefined : sent.trim() || null
export function number(sent: string | undefined) {
  if (!sent?.trim()) return text(sent) as null | undefined
  return Number.isFinite(Number(sent)) ? Number(sent) : refuse('请输入正确的数字')
}

/** What both forms send: as a whole with what stands there already, for the rules, and as columns. */
export function readForm<Sent extends Received<Partial<VehicleForm>>>(sent: Sent, before?: Vehicle) {
  const pictures = sent.lbVehicleImgs === undefined ? before?.lbVehicleImgs : storedPictures(sent.lbVehicleImgs).slice(0, 6).join()
  const licence = sent.lbVehicleDrivingLicense === undefined ? before?.lbVehicleDrivingLicense : storedPictures(sent.lbVehicleDrivingLicense)[0]
  const type = sent.lbVehicleType === undefined ? before?.lbVehicleType
    : byId(vehicleTypes, sent.lbVehicleType.trim())?.id ?? null
  const rebate = sent.lbDiscountsId === undefined ? before?.lbDiscountsId : rebates.has(sent.lbDiscountsId) ? sent.lbDiscountsId : null
  const whole = { ...before, ...sent, lbVehicleImgs: pictures, lbVehicleDrivingLicense: licence, lbVehicleType: type, lbDiscountsId: rebate }
  // The lists choose by the place that the position lies in.
  const place = placeAt(Number(whole.lng), Number(whole.lat))
  return { whole, columns: {
    lbVehicleName: text(sent.lbVehicleName) ?? undefined,
    lbVehicleType: type,
    lbDisplacement: number(sent.lbDisplacement),
    lbVehiclePlate: text(sent.lbVehiclePlate),
    lbLicensePlateTime: text(sent.lbLicensePlateTime),
    lbDeposit: number(sent.lbDeposit),
    lbVehicleDailyRent: number(sent.lbVehicleDailyRent),
    lbDispatchVarAddress: text(sent.lbDispatchVarAddress),
    lng: number(sent.lng),
    lat: number(sent.lat),
    lbProvince: place?.province ?? null,
    lbCity: place?.city ?? null,
    lbCounty: place?.district ?? null,
    lbVehicleImgs: pictures,
    lbVehicleImg: pictures?.split(',')[0],
    lbVehicleDrivingLicense: licence,
    lbVehiclePurchasePrice: number(sent.lbVehiclePurchasePrice),
    lbVehicleRollOutPrice: number(sent.lbVehicleRollOutPrice),
    lbVehicleMileage: number(sent.lbVehicleMileage),
    lbVehicleTransferNum: number(sent.lbVehicleTransferNum),
    lbDiscountsId: rebate,
    lbVehicleAudit: 1,
    reviewSince: stamp(),
  } }
}

/** Refuses a port that there is not, and a rebate that it doesn't offer. One stays when the port is changed afterwards. */
export function checkPort(port: number, rebate: string | null | undefined, before?: Vehicle) {
  if (![0, 1, 2].includes(port)) refuse('请选择出租服务上传的端口')
  if (rebate && rebate !== before?.lbDiscountsId && !isOffered(rebates.get(rebate) ?? '', port)) refuse('请选择租金比例')
}

/** For the forms that change a published vehicle. */
export function editedVehicle(id: string | undefined, asker: Asker) {
  const vehicle = ownVehicle(id, asker)
  return vehicle.lbIfReserve === 2 ? refuse('该车辆已售出') : vehicle
}

/** Who publishes a vehicle must have proved their name. */
export function publisher(userId: string | undefined, asker: Asker) {
  const user = asker.sender(userId)
  return user.lbAuthStatus === 2 ? user : refuse(needsRealName)
}

const countVehicle = dailyLimit(100, '发布的车辆')

/** Stores a new vehicle. One whose licence is unclear is stored as well, and the app is told its id all the same. */
export function publish(vehicle: Omit<typeof vehicles.$inferInsert, 'lbVehicleName'> & { lbVehicleName?: string }, asker: Asker) {
  const photos = vehicle.lbVehicleImgs ?? ''
  // Every photo has an address of its own: the same ones again come from a phone that didn't get the first answer.
  const same = and(
    eq(vehicles.lbUploadingUserId, vehicle.lbUploadingUserId), eq(vehicles.lbVehicleImgs, photos), isNull(vehicles.deletedTime), eq(vehicles.lbIfReserve, 1))
  const insert = () => {
    countVehicle(vehicle.lbUploadingUserId)
    return db.insert(vehicles).values({ ...vehicle, lbVehicleName: vehicle.lbVehicleName ?? '' }).returning({ id: vehicles.id }).get()
  }
  const { id } = (photos.startsWith('/uploads/') && db.update(vehicles).set(vehicle).where(same).returning({ id: vehicles.id }).get()) || insert()
  return settings.vehicleReview === 'licence' ? asker.context.json({ code: 500, message: licenceReview, result: { id } }) : { id }
}
