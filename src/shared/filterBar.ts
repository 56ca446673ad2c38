import { computed, shallowReactive, shallowRef } from 'vue'
import { selectVehicleSeries } from '../api/vehicleList'
import { arrived } from './reply'
import type { Option, Panel, Section } from './vehicles/vehicleFilter'

type Codes = Record<string, string | number>

/**
 * What is chosen in the panels of a list and which of them are open. `codes` follows every tap, so that a list whose
 * choices count at once sends it as it is at the next reload; `confirmed` runs at each "确定".
 */
export function filterBar<Start extends Codes>(panels: Panel<keyof Start & string>[], start: Start, confirmed: (panel: Panel) => void) {
  const codes = shallowReactive({ ...start })
  const open = shallowRef<Panel[]>([])
  /** By the panel's caption: what was confirmed there. Empty while it narrows and sorts nothing. */
  const inForce = shallowReactive<Record<string, string>>({})
  const types = shallowRef<Option[]>([])
  /** Highlighted entries of the region's columns. */
  const place = shallowRef([0, 0, 0])

  const optionsOf = ({ options }: Section<string>) => options ?? types.value
  const choose = (section: Section<string>, { code }: Option) => { Object.assign(codes, { [section.key]: code }) }

  /** A filter's own options begin with "any"; of the types none is chosen then. */
  const chosenIn = (section: Section<string>) =>
    optionsOf(section).find(({ code }) => code === codes[section.key]) ?? (section.title ? section.options?.[0] : undefined)

  function tap(panel: Panel) {
    if (open.value.includes(panel)) {
      if (!panel.staysOpen) open.value = open.value.filter(other => other !== panel)
      return
    }
    open.value = [...open.value.filter(({ kind }) => panel.overFilter && kind === 'filter'), panel]
    // The page was opened without a network.
    if (panel.kind !== 'region' && !types.value.length && panel.sections.some(({ options }) => !options)) void loadTypes()
    const [section] = panel.sections
    const first = section?.options?.[0]
    if (panel.choosesFirst && section && first && !chosenIn(section)) choose(section, first)
  }

  /** Closes the topmost panel without a request; false when none is open. */
  function close() {
    const wasOpen = open.value.length > 0
    open.value = open.value.slice(0, -1)
    return wasOpen
  }

  function pickPlace(panel: Panel, entries: number[], region: Codes) {
    place.value = entries
    if (panel.atOnce) Object.assign(codes, region)
  }

  function choiceIn({ kind, caption, sections, unsorted = '' }: Panel) {
    if (kind === 'sort') return chosenIn(sections[0]!)?.text ?? unsorted
    if (kind === 'region') return String(codes.lb_city)
    return sections.some(({ key }) => codes[key] !== start[key]) ? caption : ''
  }

  function confirm(panel: Panel, region?: Codes) {
    if (!panel.atOnce) Object.assign(codes, region)
    open.value = []
    for (const other of panels) {
      if (other === panel || other.kind !== 'region' && other.atOnce) inForce[other.caption] = choiceIn(other)
    }
    confirmed(panel)
  }

  /** A region is given up at once, the choices of a filter only with "确定". */
  function reset(panel: Panel) {
    for (const { key } of panel.sections) Object.assign(codes, { [key]: start[key] })
    if (panel.kind !== 'region') return
    place.value = [0, 0, 0]
    open.value = []
    inForce[panel.caption] = ''
    confirmed(panel)
  }

  async function loadTypes() {
    const reply = await arrived(selectVehicleSeries())
    if (reply) types.value = reply.result.map(({ id, lbName }) => ({ code: id, text: lbName }))
  }

  return {
    panels: panels as Panel[], codes, open, inForce, place,
    optionsOf, chosenIn, choose, tap, close, pickPlace, confirm, reset, loadTypes,
    isFiltering: computed(() => open.value.some(({ kind }) => kind === 'filter')),
  }
}

export type FilterBar = Omit<ReturnType<typeof filterBar<Codes>>, 'codes'>
