import { eq } from 'drizzle-orm'
import { updateVehicleInfo } from '../../../src/api/user'
import type { ConfigurationItem } from '../../../src/api/vehicle'
import { refusedLimits } from '../../../src/pageA/perfectInfo/rules'
import { jsonList } from '../../../src/shared/jsonList'
import { answer } from '../../answer'
import { db } from '../../database'
import { checkWords } from '../../published'
import { refuse } from '../../refusal'
import { vehicles } from '../../tables'
import { ownVehicle } from '../../vehicles'

const isItem = (item: Partial<ConfigurationItem> | null) => typeof item?.select === 'string' && typeof item.config_name === 'string'

/** What is empty or missing stays as it was; a blank takes the text away. */
answer(updateVehicleInfo, (sent, asker) => {
  const vehicle = ownVehicle(sent.id, asker)
  const given = (key: keyof typeof sent) => sent[key]?.trim() ?? ''
  const [days, distance] = [given('lb_rent_day'), given('lb_daily_limit_distance')]
  const [configuration, other] = [given('lb_vehicle_configuration'), given('lb_vehicle_other_configuration')]
  const refused = refusedLimits({ days, distance }, { days: '', distance: '' })
  if (refused) refuse(refused)
  // It travels in the address of the page that changes it.
  if (configuration.length > 5000 || !jsonList<ConfigurationItem>(configuration)?.every(isItem)) refuse('车辆配置有误，请重新选择')
  checkWords(configuration, other)
  db.update(vehicles).set({
    lbRentDay: days ? Number(days) : vehicle.lbRentDay,
    lbDailyLimitDistance: distance ? Number(distance) : vehicle.lbDailyLimitDistance,
    lbVehicleConfiguration: configuration || vehicle.lbVehicleConfiguration,
    lbVehicleOtherConfiguration: sent.lb_vehicle_other_configuration ? other : vehicle.lbVehicleOtherConfiguration,
  }).where(eq(vehicles.id, vehicle.id)).run()
})
