import { shallowRef } from 'vue'
import type { Id } from '../../api/endpoint'
import { selectVehicleDiscount } from '../../api/user'
import { isInFront, usePage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { accepted } from '../reply'
import { isOffered } from './saleTerms'

/** How much of the rent a port lets an owner give back to a tenant who buys. The best offer for the tenant comes last. */
export function rebateChoice(port: number, vehicleId?: Id) {
  const page = usePage()
  const rebates = shallowRef<{ id: Id; lbName: string }[]>([])
  async function load() {
    const rows = (await accepted(selectVehicleDiscount({ vehicleId })))?.result ?? []
    rebates.value = rows.filter(({ lbName }) => isOffered(lbName, port)).reverse()
  }
  const loaded = load()

  async function choose() {
    if (!rebates.value.length) await load()
    if (!rebates.value.length || !isInFront(page)) return undefined
    const chosen = await pickColumns({ title: '购车租金折扣', columns: [rebates.value.map(({ lbName }) => lbName)] })
    return chosen && rebates.value[chosen[0]!]
  }
  return { rebates, loaded, choose }
}
