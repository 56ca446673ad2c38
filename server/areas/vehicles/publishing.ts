import { eq, lte } from 'drizzle-orm'
import { insertNewVehicle, queryIfJoinMerchant, selectVehicleDiscount, updateCar } from '../../../src/api/user'
import type { VehicleForm } from '../../../src/api/vehicle'
import { refusedVehicle } from '../../../src/pageA/freeUpload/rules'
import { refusedTerms } from '../../../src/shared/vehicles/saleTerms'
import { answer, type Received } from '../../answer'
import { moment, regularly } from '../../chores'
import { db } from '../../database'
import { tell } from '../../events'
import { storeOf } from '../../merchants'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import { settings } from '../../settings'
import { vehicles, type Vehicle } from '../../tables'
import { fromNow, stamp } from '../../time'
import { checkPort, editedVehicle, publish, publisher, readForm, text } from '../../vehicles/vehicleForms'
import { rebates } from '../../vehicles/terms'

/** Owners offer motorcycles for rent and change them; the operator's staff look at each before riders see it. */

answer(queryIfJoinMerchant, ({ userId }, asker) => ({ type: storeOf(asker.sender(userId).id) ? 2 : 1 }))

answer(selectVehicleDiscount, () => Array.from(rebates, ([id, lbName]) => ({ id, lbName })))

/** Refuses a vehicle that nobody could rent like this, and gives its columns. */
function checked(sent: Received<VehicleForm>, before?: Vehicle) {
  const { whole, columns } = readForm(sent, before)
  const port = Number(whole.lbUploadingEntrance)
  // Without a single term the owner has not got round to them yet: until then nobody sees it as for sale.
  const isForSale = Number(whole.lbIfRentableVendibility) === 2 && Boolean(whole.lbDiscountsId || whole.lbVehicleRollOutPrice)
  const refused = refusedVehicle(whole) ?? (isForSale ? refusedTerms(whole) : undefined)
  if (refused) refuse(refused)
  checkPort(port, isForSale ? whole.lbDiscountsId : null, before)
  checkWords(sent.lbVehicleName, sent.lbDispatchVarAddress, sent.lbRemark)
  return {
    ...columns,
    lbIfRentableVendibility: isForSale ? 2 : 1,
    lbIfOnlySell: isForSale ? 2 : null,
    lbUploadingEntrance: port,
    lbRemark: text(sent.lbRemark),
  }
}

answer(insertNewVehicle, (sent, asker) => {
  const { id } = publisher(sent.lbUploadingUserId, asker)
  // Whoever has no store, or has just left it, publishes private ones.
  return publish({ ...checked(sent), lbUploadingUserId: id, type2: sent.type2 === '1' && storeOf(id) ? '1' : '' }, asker)
})

answer(updateCar, ({ lbOriginalPrice, ...sent }, asker) => {
  const before = editedVehicle(sent.id, asker)
  const vehicle = checked(sent, before)
  // Nobody invents a discount: the former rent is the one that riders have seen until now.
  const was = before.lbVehicleDailyRent
  const isLower = was !== null && (vehicle.lbVehicleDailyRent ?? was) < was
  db.update(vehicles).set({
    ...vehicle,
    lbOriginalPrice: lbOriginalPrice === undefined ? undefined : isLower && Number(lbOriginalPrice) === was ? was : null,
  }).where(eq(vehicles.id, before.id)).run()
})

function review({ id, lbVehicleName, lbUploadingUserId }: Vehicle) {
  const isRefused = settings.vehicleReview === 'refused'
  db.update(vehicles).set({ lbVehicleAudit: isRefused ? 3 : 2, reviewSince: null, ...!isRefused && { shelfTime: stamp() } }).where(eq(vehicles.id, id)).run()
  tell(lbUploadingUserId, isRefused
    ? { type: 16, title: '车辆审核未通过', text: `您的车辆“${lbVehicleName}”未通过审核，请修改信息后再次提交。` }
    : { type: 16, title: '车辆审核通过', text: `您的车辆“${lbVehicleName}”已通过审核，骑手现在可以看到它了。` })
}

regularly(() => db.select().from(vehicles).where(lte(vehicles.reviewSince, fromNow(-moment))).all(), review)
