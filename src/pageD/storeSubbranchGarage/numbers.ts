import type { selectDetailsById } from '../../api/merchant'
import type { Numbers } from '../../components/NumberRow.vue'
import { openPage } from '../../platform/pages'

type Store = NonNullable<Awaited<ReturnType<typeof selectDetailsById>>['result']>

/** What somebody looks after: a principal the store, staff what is their own. Each number leads to what it counts. */
export function numbersOf(store: Store): Numbers {
  const { merchant_id: storeId, employee_type: role } = store
  if (role === 1) {
    return [
      ['员工数量>', store.branchEmpCount, () => openPage('pageD/storeSubbranchGarage/employeesNum', { storeId }), '（人)'],
      ['车辆数量>', store.branchCarCount, () => openPage('pageD/storeSubbranchGarage/personCar', { status: '3', storeId }), '（辆)'],
      ['分店收益>', store.branchProfitCount, () => openPage('pageD/storeSubbranchGarage/earnings', { status: '4', storeId }), '（元)'],
    ]
  }
  return role === 2 ? [
    ['我负责的车辆>', store.meCarCount, () => openPage('pageD/storeSubbranchGarage/personCar', { status: '2' }), '（辆)'],
    ['我创造的收益>', store.meProfitCount, () => openPage('pageD/storeSubbranchGarage/earnings', { status: '2' }), '（元)'],
  ] : []
}
