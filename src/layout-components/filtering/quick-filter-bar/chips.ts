import type { DrawerBinding } from '../drop-down/drop-down'
import type { Section } from '../filter/filter-table'

/**
 * A chip for a section of a list's filter, from whose table it takes what it doesn't say itself. A chip without such a
 * section isn't known to the filter page.
 */
export interface QuickChip extends Partial<Section> {
  name: string
  /** Shows each option as a chip; at most one is on. */
  toggles?: boolean
  /** One option is always chosen, and choosing closes the drawer. */
  kept?: boolean
  /** The key of a range that the chip replaces: either the chip or the range applies. */
  replaces?: string
  /** The number of options in a row. */
  col?: number
}

/** What the slot for a page's own drawer gets. */
export interface OwnDrawer<Value> {
  bind: DrawerBinding<Value>
  /** Applies the choice. */
  confirm: () => void
  choose: (value: Value) => void
}

const isSet = (value: unknown) => value !== undefined && value !== null && value !== ''
/** Whether a filter value excludes anything. */
export const isFilled = (value: unknown) => (Array.isArray(value) ? value.some(isSet) : !!value)
