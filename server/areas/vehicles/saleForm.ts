import { eq } from 'drizzle-orm'
import {
  insertAllocationInfo, insertSecondVehicle, selectPromiseList, updateSecondVehicle, type UsedVehicleForm,
} from '../../../src/api/secondVehicle'
import { refusedSale } from '../../../src/pageE/uploadSellCar/rules'
import { answer, type Received } from '../../answer'
import { db, together } from '../../database'
import { earnedBy } from '../../merchants'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import { allocationItems, promises, vehicles, type Vehicle } from '../../tables'
import { storedPictures } from '../../files/uploads'
import { checkPort, editedVehicle, number, publish, publisher, readForm, text } from '../../vehicles/vehicleForms'
import { ownVehicle } from '../../vehicles'

/** Sellers offer motorcycles for sale, or for sale and rent, and change them. */

answer(selectPromiseList, () => db.select().from(promises).orderBy(promises.id).all())

/** Refuses a vehicle that nobody could buy like this, and gives its columns. */
function checked(sent: Received<UsedVehicleForm>, before?: Vehicle) {
  const known = db.select().from(promises).all().map(({ id }) => id)
  const lbPromise = sent.lbPromise === undefined ? before?.lbPromise : [...new Set(sent.lbPromise.split(','))].filter(id => known.includes(id)).join()
  const { whole, columns } = readForm(sent, before)
  const refused = refusedSale({ ...whole, lbPromise })
  if (refused) refuse(refused)
  checkWords(sent.lbVehicleName, sent.lbDispatchVarAddress, sent.lbVehicleCondition)

  const isForRent = Number(whole.lbIfOnlySell) === 2
  const port = isForRent ? Number(whole.lbUploadingEntrance) : 0
  if (isForRent) checkPort(port, whole.lbDiscountsId, before)
  // Terms that the seller had typed before choosing to sell only would show it to renters.
  const terms = isForRent ? { lbRentDay: number(sent.lbRentDay) } : { lbRentDay: null, lbDeposit: null, lbVehicleDailyRent: null, lbDiscountsId: null }
  return {
    ...columns,
    lbVehicleCondition: text(sent.lbVehicleCondition),
    lbDailyLimitDistance: number(sent.lbDailyLimitDistance),
    lbLocalityImage: sent.lbLocalityImage === undefined ? undefined : storedPictures(sent.lbLocalityImage).slice(0, 6).join(),
    lbPromise,
    lbIfOnlySell: isForRent ? 2 : 1,
    lbIfRentableVendibility: isForRent ? 2 : 0,
    lbUploadingEntrance: port,
    ...terms,
  }
}

answer(insertSecondVehicle, (sent, asker) => {
  const { id } = publisher(sent.lbUploadingUserId, asker)
  return publish({ ...checked(sent), lbUploadingUserId: id, lbIfVendibilityRentable: 2, type2: '' }, asker)
})

answer(updateSecondVehicle, (sent, asker) => {
  const before = editedVehicle(sent.id, asker)
  const after = checked(sent, before)
  // What is only for sale is its publisher's, no longer the merchant's: its owner, too, would lose it.
  const isOwners = before.lbUploadingUserId === earnedBy(before).earnerId
  if (!after.lbIfRentableVendibility && !isOwners) refuse('员工上传的商家车辆不能改为仅出售，请先转移给商家的拥有人')
  db.update(vehicles).set(after).where(eq(vehicles.id, before.id)).run()
})

answer(insertAllocationInfo, ({ vehicleid, allocalname = '', allocaldetails = '', customstate = '' }, asker) => {
  const { id } = ownVehicle(vehicleid, asker)
  const [names, details, kinds] = [allocalname, allocaldetails, customstate].map(joined => joined ? joined.split(',') : []) as [string[], string[], string[]]
  const items = names.map((name, position) => ({
    vehicleid: id, position, allocalname: name.trim(), allocaldetails: details[position]?.trim() ?? '', customstate: Number(kinds[position]),
  }))
  const isWhole = details.length === names.length && items.every(item => item.allocalname && item.allocaldetails && [1, 2].includes(item.customstate))
  if (!isWhole || items.length > 50) refuse('请填写完配置的详细信息')
  checkWords(allocalname, allocaldetails)
  together(() => {
    db.delete(allocationItems).where(eq(allocationItems.vehicleid, id)).run()
    if (items.length) db.insert(allocationItems).values(items).run()
  })
})
