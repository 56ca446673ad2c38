import { openSheet } from './dialogs'
import { facility } from './facility'

/** The columns of an open picker and the selected place in each. */
export interface Columns {
  columns: string[][]
  selected: number[]
}

export interface ColumnChoice {
  title?: string
  confirmText?: string
  columns: string[][]
  /** In the middle of the screen, not at its foot */
  centred?: boolean
  /** The first of each column as a rule. */
  selected?: number[]
  /** Told when the user has turned a column to a new place; may give the picker other columns and selections. */
  turned?: (column: number, index: number, picker: Columns) => void
}

/** The confirmed place in each column. */
export const pickColumns = facility((choice: ColumnChoice) => openSheet(() => import('./sheets/ColumnPicker.vue'), choice))
