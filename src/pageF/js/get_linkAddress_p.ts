import type { Reply } from '../../api/endpoint'
import { selectGaoDeCityOrDistrict, selectProvinceAddress, type Region } from '../../api/mall'
import { http } from './request'

/** Fills the columns of the delivery address picker from the back end, a level at a time. */

interface Picker {
  /** Provinces, cities, districts. To empty a column give it a new list: an answer on its way to the old one is dropped. */
  linkAddress_area: { info: Region[]; current?: number }[]
}

const levels = ['province', 'city', 'district'] as const

export const get_linkAddress_api = (params: object) => http(selectProvinceAddress.path, params, 'POST')
export const get_linkAddressCity_api = (params: Pick<Region, 'id'>) => http(selectGaoDeCityOrDistrict.path, params, 'POST')

const fill = <Params>(lookUp: (params: Params) => ReturnType<typeof http>) =>
  async ({ linkAddress_area }: Picker, level: typeof levels[number], params: Params, callback: (filled: true) => void) => {
    const column = linkAddress_area[levels.indexOf(level)]!
    const { info } = column
    const reply = (await lookUp(params) || undefined)?.data as Partial<Reply<Region[]>> | undefined
    if (Number(reply?.code) !== 200 || !reply?.result || column.info !== info) return
    column.info = reply.result
    callback(true)
  }

export const get_linkAddress = fill(get_linkAddress_api)
export const get_linkAddressOther = fill(get_linkAddressCity_api)
