import { computed, reactive, ref } from 'vue'
import type { BookingData, RidingGear } from '../../api/order'
import { explain, toast } from '../../platform/dialogs'
import { openPage } from '../../platform/pages'
import { outlastReload } from '../../shared/forms/outlastReload'
import { beginsToday, bookingBill, type Insurance } from '../../shared/orders/rentalPrice'
import { day, later, minute, pickTime } from './times'
import { insuranceTips } from './tips'

/** The period, gear and insurances that a rider chooses, and what they cost. */
export function bookingChoice(vehicleId: string, data: () => BookingData) {
  const begin = ref(later(new Date(), 30 * minute))
  const end = ref(later(begin.value, day))
  /** Until a time has been picked the begin counts as one of today, late in the evening too. */
  const isSameDay = ref(true)
  const rideZb = ref<RidingGear[]>([])
  const insured = reactive<Record<Insurance, { bought: boolean; copies: number }>>({
    ifRidingInsurance: { bought: false, copies: 1 },
    ifCarDamageInsurance: { bought: false, copies: 1 },
    ifThreeInsurance: { bought: false, copies: 1 },
    ifDaoqiangInsurance: { bought: false, copies: 1 },
  })

  // A rider who comes back from another app must not order for today by mistake.
  outlastReload({ choice: computed({
    get: () => ({ begin: begin.value.getTime(), end: end.value.getTime(), isSameDay: isSameDay.value, rideZb: rideZb.value, insured }),
    set(earlier) {
      if (earlier.begin < Date.now()) return
      begin.value = new Date(earlier.begin)
      end.value = new Date(earlier.end)
      isSameDay.value = earlier.isSameDay
      rideZb.value = earlier.rideZb
      Object.assign(insured, earlier.insured)
    },
  }) })

  const bill = computed(() => {
    const bought = Object.entries(insured).filter(([, { bought }]) => bought)
    const copies = Object.fromEntries(bought.map(([name, { copies }]) => [name, copies]))
    return bookingBill(data(), { begin: begin.value, end: end.value, gear: rideZb.value, copies })
  })

  async function pickBegin() {
    const picked = await pickTime('开始时间', begin.value)
    if (!picked) return
    begin.value = picked
    if (end.value < picked) end.value = later(picked, day)
    followBegin()
  }

  async function pickEnd() {
    const picked = await pickTime('结束时间', end.value)
    if (!picked) return
    if (picked < begin.value) return toast('结束时间应大于开始时间')
    end.value = picked
    followBegin()
  }

  function followBegin() {
    isSameDay.value = beginsToday(begin.value)
    if (isSameDay.value) insured.ifRidingInsurance.bought = insured.ifCarDamageInsurance.bought = false
  }

  function toggleInsurance(name: Insurance) {
    const insurance = insured[name]
    if (!insurance.bought && isSameDay.value) return toast('当天起租，不允许选择任何保险')
    insurance.bought = !insurance.bought
    if (insurance.bought && name === 'ifCarDamageInsurance') explain(insuranceTips[name](data()))
  }

  async function chooseGear() {
    const selectList = JSON.stringify(rideZb.value)
    rideZb.value = await openPage<RidingGear[]>('pageB/RidingEquipment/RidingEquipment', { id: vehicleId, selectList }) ?? rideZb.value
  }

  return { begin, end, rideZb, insured, bill, pickBegin, pickEnd, toggleInsurance, chooseGear }
}

export type BookingChoice = ReturnType<typeof bookingChoice>
