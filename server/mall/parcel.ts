import { newDate } from '../../src/shared/newDate'
import type { ProductOrder } from '../tables'
import { minute, stamp } from '../time'
import { productBy } from './placing'

/** The way of a parcel, as the courier tells it: the newest first. Who has it in hand needs no more news. */
export function parcelEvents({ lbProductId, sentTime, receivedTime, lbCity, lbDistrict }: ProductOrder) {
  const from = productBy(lbProductId)
  const road: [minutes: number, context: string][] = [
    [0, `【${from.lbCity}】商家已发货，快递员已在${from.lbDistrict}揽收`],
    [3, `【${from.lbCity}】快件已到达${from.lbCity}转运中心`],
    [8, `【${from.lbCity}】快件已发往${lbCity}转运中心`],
    [20, `【${lbCity}】快件已到达${lbCity}转运中心`],
    [30, `【${lbCity}】快件已到达${lbDistrict}营业点，快递员正在派送`],
    [45, `【${lbCity}】快件已送达，请及时取件并确认收货`],
  ]
  const until = receivedTime ?? stamp()
  const events = road.map(([minutes, context]) => ({ time: stamp(new Date(newDate(sentTime!).getTime() + minutes * minute)), context }))
    .filter(({ time }) => time <= until)
  if (receivedTime) events.push({ time: receivedTime, context: `【${lbCity}】已签收，感谢您使用骑行快递` })
  return { logisticsCompany: '骑行快递', data: events.reverse().map(event => ({ ...event, ftime: event.time })) }
}
