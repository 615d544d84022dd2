import { type FunctionalComponent, h } from 'vue'
import type { Range, RangeKind } from '../ranges'
import RangeSection from './range-section.vue'

interface Props {
  label?: string
  name?: string
  sort?: number
  modelValue?: Range
  defaultCollapse?: boolean
  /** The ranges to choose from, and the id of the chosen one. */
  source?: { id: string; name: string }[]
  current?: string
}

/** A filter section for ranges of one kind. */
export const rangeOf =
  (
    kind: RangeKind,
  ): FunctionalComponent<Props, { 'update:modelValue': [range: Range]; 'update:current': [id: string] }> =>
  (props) =>
    h(RangeSection, { ...props, kind })
