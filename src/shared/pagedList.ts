import { computed, ref, shallowRef } from 'vue'
import { onPageScroll, onRetry, usePage } from '../platform/pages'
import { restWhenMoved } from '../platform/taps'
import { arrived } from './reply'

interface Result<Row> {
  list: Row[] | null
  total?: number
  pages?: number
}

interface Progress<Row> {
  /** The page that has just come, counted as the endpoint counts. */
  page: number
  result: Result<Row>
  /** All rows so far. */
  rows: Row[]
}

/** How an endpoint tells that there is no further page. */
export const endsByTotal = ({ rows, result }: Progress<unknown>) => rows.length >= (result.total ?? 0)
export const endsByPages = (first: number) => ({ page, result }: Progress<unknown>) => page - first + 1 >= (result.pages ?? 0)
export const endsByShortPage = (size: number) => ({ result: { list } }: Progress<unknown>) => !list || list.length < size

interface Source<Row, Query, Beside> {
  /** Number of the first page, where that isn't 0. */
  first?: 0 | 1
  /** What can be chosen of what is asked for. Taken at each reload, so that a choice that is not confirmed can't leak into the next page. */
  query?: () => Query
  /** One page, or null where there is none; undefined when it failed, which the user knows by then. */
  load: (page: number, query: Query) => Promise<Result<Row> & Beside | null | undefined>
  ended: (progress: Progress<Row>) => boolean
  /** Tells rows apart: what a list that grows at its beginning has pushed on comes twice, and taps rest when rows have moved. */
  key?: (row: Row) => unknown
}

/**
 * After so many pages without a new row there is nothing more: some back ends repeat the last one, or mix their rows. Fewer say
 * little, as new rows push known ones on.
 */
const mostStale = 5

const differ = (one: unknown, other: unknown) => JSON.stringify(one) !== JSON.stringify(other)

/** A list that comes page by page. Answers to an older query are dropped; a page that failed is asked for again. */
export function pagedList<Row, Query = void, Beside = unknown>(
  { first = 0, query = () => undefined as Query, load, ended, key }: Source<Row, Query, Beside>,
) {
  const rows = shallowRef<Row[]>([])
  if (key) restWhenMoved(() => rows.value, key)
  const mark = (row: Row) => key?.(row) ?? JSON.stringify(row)
  const last = shallowRef<Result<Row> & Beside>()
  const state = ref<'new' | 'loading' | 'more' | 'ended' | 'failed'>('new')
  /** The same for the user, who isn't told when rows in sight, or an empty list, are only read again. */
  const end = ref(state.value)
  let next = first as number
  /** Pages in a row without a new row */
  let stale = 0
  let asked: Query
  let run = 0

  async function more() {
    if (state.value !== 'more' && state.value !== 'failed') return
    end.value = 'loading'
    await read([next])
  }

  async function reload() {
    const before = asked
    asked = query()
    // The same question again: the rows stay in sight until the answer replaces them.
    const isOther = differ(asked, before)
    if (isOther) rows.value = []
    if (isOther || end.value === 'failed') end.value = 'loading'
    next = first
    return read([next])
  }

  /** For whoever comes back to the list or has changed a row: reads again all that is shown, which keeps its place. */
  async function refresh() {
    if (!rows.value.length || next === first || differ(query(), asked)) return reload()
    if (end.value === 'failed') end.value = 'loading'
    // Rows that are on their way are given up.
    return read(Array.from({ length: next - first }, (_, i) => first + i), state.value === 'loading' ? 'failed' : state.value)
  }

  /** Reads a further page, or all from the first on anew. When one of them fails, which gives false, the list stands as `otherwise`. */
  async function read(pages: number[], otherwise: typeof state.value = 'failed'): Promise<false | undefined> {
    const mine = ++run
    state.value = 'loading'
    const results = await Promise.all(pages.map(page => arrived(load(page, asked))))
    if (mine !== run) return
    if (!results.every(result => result !== undefined)) {
      end.value = state.value = otherwise
      return false
    }
    const isFurther = pages[0] !== first
    let shown = isFurther ? rows.value : []
    let newest = isFurther ? last.value : undefined
    if (!isFurther) stale = 0
    const known = new Set(shown.map(mark))
    for (const result of results) {
      const list = result?.list ?? []
      const before = known.size
      for (const row of list) known.add(mark(row))
      const isNew = known.size > before
      if (isNew) shown = [...shown, ...list]
      stale = isNew ? 0 : list.length ? stale + 1 : mostStale
      newest = result ?? newest
    }
    if (key) shown = [...new Map(shown.map(row => [key(row) ?? row, row])).values()]
    next = pages.at(-1)! + 1
    last.value = newest
    rows.value = shown
    end.value = state.value = stale < mostStale && !ended({ page: next - 1, result: newest!, rows: shown }) ? 'more' : 'ended'
  }

  onRetry(() => { if (state.value === 'failed') void more() })

  const total = computed(() => last.value?.total ?? 0)
  const isEmpty = computed(() => end.value === 'ended' && !rows.value.length)
  /** The counts and sums that have come with the rows in sight. */
  const beside = computed(() => rows.value.length || isEmpty.value ? last.value : undefined)
  return { rows, total, beside, state, end, isEmpty, reload, refresh, more }
}

export type PagedList = Pick<ReturnType<typeof pagedList>, 'rows' | 'state' | 'end' | 'isEmpty' | 'reload' | 'more'>

/** Asks for more, if there is, so early that a quick thumb doesn't have to wait. */
export function loadAhead(hasMore: () => boolean, more: () => unknown) {
  const page = usePage()
  onPageScroll(scrollTop => {
    if (hasMore() && page.scroller!.scrollHeight - scrollTop < 3000) void more()
  })
}
