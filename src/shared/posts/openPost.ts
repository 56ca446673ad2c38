import type { Id } from '../../api/endpoint'
import { openPage } from '../../platform/pages'
import type { OpenedKind } from './postKinds'

interface Row {
  id: Id
}

let last: { kind: string; row: Row } | undefined

/** Opens the page of a post, answer or topic, which begins with what the list shows already, before the record has come. */
export function openPost({ name: kind, page }: Pick<OpenedKind, 'name' | 'page'>, row: Row, more?: { name: string }) {
  last = { kind, row }
  void openPage(page, { id: row.id, ...more })
}

/** The row that the page has been opened from, with whatever keys its list has. */
export const glimpseOf = <Shown extends Row>({ name }: { name: string }, id: Id) => last?.kind === name && last.row.id === id ? last.row as Shown : undefined
