import { shallowRef, type Ref } from 'vue'
import type { VehicleForm } from '../../api/vehicle'
import { selectVehicleSeries, type VehicleType } from '../../api/vehicleList'
import { pickDate } from '../../platform/datePicker'
import { isInFront, onShow, openPage, usePage } from '../../platform/pages'
import { pickColumns } from '../../platform/pickers'
import { day } from '../display'
import type { ChosenPlace } from '../places/map'
import { newDate, timeText } from '../newDate'
import { arrived } from '../reply'

/** What is picked, not typed, in the forms of a vehicle: its type, its registration and where it stands. */
export function vehicleChoices(form: Ref<Pick<VehicleForm, 'lbVehicleType' | 'lbLicensePlateTime' | 'lbDispatchVarAddress' | 'lng' | 'lat'>>) {
  const page = usePage()
  const types = shallowRef<VehicleType[]>([])
  async function loadTypes() {
    types.value = (await arrived(selectVehicleSeries()))?.result ?? types.value
  }
  onShow(loadTypes)

  async function chooseType() {
    if (!types.value.length) await loadTypes()
    if (!types.value.length || !isInFront(page)) return undefined
    const [row = 0] = await pickColumns({ title: '请选择车辆类型', columns: [types.value.map(({ lbName }) => lbName)] }) ?? [-1]
    const type = types.value[row]
    if (type) form.value.lbVehicleType = type.id
    return type
  }

  async function chooseDate() {
    const { lbLicensePlateTime: before } = form.value
    const date = await pickDate({ title: '首次上牌日', value: before ? newDate(before) : undefined, to: new Date() })
    if (date) form.value.lbLicensePlateTime = day(timeText(date))
  }

  async function choosePlace() {
    const place = await openPage<ChosenPlace>('pageE/choose')
    if (!place) return
    const { address, point } = place
    Object.assign(form.value, { lbDispatchVarAddress: address, lng: point.longitude, lat: point.latitude })
  }
  return { types, chooseType, chooseDate, choosePlace }
}
