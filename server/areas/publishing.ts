import { eq, lte } from 'drizzle-orm'
import { insertNewVehicle, queryIfJoinMerchant, selectVehicleDiscount, updateCar } from '../../src/api/user'
import type { VehicleForm } from '../../src/api/vehicle'
import { refusedVehicle } from '../../src/pageA/freeUpload/rules'
import { isOffered, refusedTerms } from '../../src/pageD/sellCarInfo/rules'
import { licenceReview, needsRealName } from '../../src/shared/refusals'
import { answer, type Received } from '../answer'
import { regularly } from '../chores'
import { db, together } from '../database'
import { tell } from '../events'
import { placeAt } from '../places'
import { checkWords } from '../published'
import { refuse } from '../refusal'
import { settings } from '../settings'
import { vehicles, type User, type Vehicle } from '../tables'
import { stamp } from '../time'
import { storedPictures } from '../uploads'
import { ownVehicle } from '../vehicles'
import { rebates } from './saleTerms'

/** Owners offer motorcycles for rent and change them; the operator's staff look at each before riders see it. */

const belongsToMerchant = ({ lbIfMerchant }: User) => lbIfMerchant !== 1

answer(queryIfJoinMerchant, ({ userId }, asker) => ({ type: belongsToMerchant(asker.sender(userId)) ? 2 : 1 }))

answer(selectVehicleDiscount, () => Array.from(rebates, ([id, lbName]) => ({ id, lbName })))

/** What was sent empty is emptied, what was not sent stays as it is. */
const text = (sent: string | undefined) => sent === undefined ? undefined : sent.trim() || null
const number = (sent: string | undefined) => sent?.trim() ? Number(sent) : text(sent) as null | undefined

/** Refuses a vehicle that nobody could rent like this, and gives its columns. */
function checked(sent: Received<VehicleForm>, before?: Vehicle) {
  const pictures = sent.lbVehicleImgs === undefined ? before?.lbVehicleImgs : storedPictures(sent.lbVehicleImgs).slice(0, 6).join()
  const licence = sent.lbVehicleDrivingLicense === undefined ? before?.lbVehicleDrivingLicense : storedPictures(sent.lbVehicleDrivingLicense)[0]
  const whole = { ...before, ...sent, lbVehicleImgs: pictures, lbVehicleDrivingLicense: licence }
  const port = Number(whole.lbUploadingEntrance)
  const isForSale = Number(whole.lbIfRentableVendibility) === 2
  // Without a single term the owner has not got round to them yet.
  const hasTerms = isForSale && Boolean(whole.lbDiscountsId || whole.lbVehicleRollOutPrice)
  const refused = refusedVehicle(whole) ?? (hasTerms ? refusedTerms(whole) : undefined)
  if (refused) refuse(refused)
  if (![0, 1, 2].includes(port)) refuse('请选择出租服务上传的端口')
  // A rebate stays when the port is changed afterwards.
  if (hasTerms && whole.lbDiscountsId !== before?.lbDiscountsId && !isOffered(rebates.get(whole.lbDiscountsId ?? '') ?? '', port)) refuse('请选择租金比例')
  checkWords(sent.lbVehicleName, sent.lbDispatchVarAddress, sent.lbRemark)

  // The lists choose by the place that the position lies in.
  const place = placeAt(Number(whole.lng), Number(whole.lat))
  return {
    lbVehicleName: text(sent.lbVehicleName) ?? undefined,
    lbVehicleType: text(sent.lbVehicleType),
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
    lbIfRentableVendibility: isForSale ? 2 : 1,
    lbIfOnlySell: isForSale ? 2 : null,
    lbUploadingEntrance: port,
    lbVehiclePurchasePrice: number(sent.lbVehiclePurchasePrice),
    lbVehicleRollOutPrice: number(sent.lbVehicleRollOutPrice),
    lbVehicleMileage: number(sent.lbVehicleMileage),
    lbVehicleTransferNum: number(sent.lbVehicleTransferNum),
    lbDiscountsId: text(sent.lbDiscountsId),
    lbRemark: text(sent.lbRemark),
    lbVehicleAudit: 1,
    reviewSince: stamp(),
  }
}

answer(insertNewVehicle, (sent, asker) => {
  const user = asker.sender(sent.lbUploadingUserId)
  if (user.lbAuthStatus !== 2) refuse(needsRealName)
  if (sent.type2 === '1' && !belongsToMerchant(user)) refuse('请您创建或加入商家后，再将车辆上传至“商家车库”！')
  const vehicle = checked(sent)
  const { id } = db.insert(vehicles).values({
    ...vehicle, lbVehicleName: vehicle.lbVehicleName ?? '', lbUploadingUserId: user.id, type2: sent.type2 === '1' ? '1' : '',
  }).returning({ id: vehicles.id }).get()
  if (settings.vehicleReview === 'licence') refuse(licenceReview)
  return { id }
})

answer(updateCar, ({ lbOriginalPrice, ...sent }, asker) => {
  const before = ownVehicle(sent.id, asker)
  const vehicle = checked(sent, before)
  // Nobody invents a discount: the former rent is the one that riders have seen until now.
  const was = before.lbVehicleDailyRent
  const isLower = was !== null && (vehicle.lbVehicleDailyRent ?? was) < was
  db.update(vehicles).set({
    ...vehicle,
    lbOriginalPrice: lbOriginalPrice === undefined ? undefined : isLower && Number(lbOriginalPrice) === was ? was : null,
  }).where(eq(vehicles.id, before.id)).run()
})

/** Time for the staff's look */
const moment = 3000

regularly(() => {
  const seen = lte(vehicles.reviewSince, stamp(new Date(Date.now() - moment)))
  for (const { id, lbVehicleName, lbUploadingUserId } of db.select().from(vehicles).where(seen).all()) {
    const isRefused = settings.vehicleReview === 'refused'
    together(() => {
      db.update(vehicles).set({ lbVehicleAudit: isRefused ? 3 : 2, reviewSince: null, ...!isRefused && { shelfTime: stamp() } }).where(eq(vehicles.id, id)).run()
      tell(lbUploadingUserId, isRefused
        ? { about: 'notice', title: '车辆审核未通过', text: `您的车辆“${lbVehicleName}”未通过审核，请修改信息后再次提交。` }
        : { about: 'notice', title: '车辆审核通过', text: `您的车辆“${lbVehicleName}”已通过审核，骑手现在可以看到它了。` })
    })
  }
})
