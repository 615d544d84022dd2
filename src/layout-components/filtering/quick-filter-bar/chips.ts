import type { DrawerBinding } from '../drop-down/drop-down'
import type { FilterSection } from '../filter/filter-table'

/**
 * A section of a list's filter in short. What the list's table says of the section holds for its chip too;
 * a chip without such a section is the list's own, and the page with all filters doesn't hear of it.
 */
export interface QuickChip extends Partial<FilterSection> {
  name: string
  /** Its options are chips themselves, of which one at most is on. */
  toggles?: boolean
  /** One option is always chosen; a drawer closes with the choice. */
  kept?: boolean
  /** The key of a range that this chip stands for: only one of both holds. */
  replaces?: string
  /** Options beside each other. */
  col?: number
}

/** What a page's own drawer works with. */
export interface OwnDrawer<Value> {
  bind: DrawerBinding<Value>
  /** Takes what is picked in the drawer. */
  confirm: () => void
  choose: (value: Value) => void
}

const isSet = (value: unknown) => value !== undefined && value !== null && value !== ''
/** Whether a value leaves anything out. */
export const isFilled = (value: unknown) => (Array.isArray(value) ? value.some(isSet) : !!value)
