import type { SourceItem } from '@/models/source-item'
import type { DrawerBinding } from '../drop-down/drop-down'

/** One key of a list's filter, as its bar shows it. */
export interface QuickChip<Filter> {
  key: keyof Filter & string
  /** The text of the chip that opens a drawer. */
  name?: string
  /** Instead of a drawer: chips that are on or off, one of them at most on. */
  toggles?: SourceItem<number | string>[]
  /** What the drawer offers; without it the page brings its own drawer. */
  source?: SourceItem[]
  /** The value is one id, not a list. */
  single?: boolean
  /** Options beside each other. */
  col?: number
  /** The page with all filters does not know this key. */
  apart?: boolean
}

/** What a page's own drawer works with. */
export interface OwnDrawer<Value> {
  bind: DrawerBinding<Value>
  /** Takes what is picked in the drawer. */
  confirm: () => void
  choose: (value: Value) => void
}

const isSet = (value: unknown) => value !== undefined && value !== null && value !== ''
/** Whether a filter leaves anything out. */
export const isFilled = (filter: object) => Object.values(filter).some((value) => (Array.isArray(value) ? value.some(isSet) : !!value))
