import { useStore } from '../../store'

/** The period and the city that all lists of a partner are narrowed to, as they send it. */
export function partnerFilter() {
  const { startTime = '', endTime = '', cityName = '' } = useStore().timeCity
  return { stateTime: startTime, endTime, cityName }
}
