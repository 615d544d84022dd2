import { computed, shallowRef } from 'vue'
import { useSaleChannels } from '@/hooks/sale-channels'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import type { QuickChip } from '@/layout-components/filtering/quick-filter-bar/chips'
import type { AfterSalesQuery } from '@/models/after-sale'
import { childrenOf, toList } from '@/models/source-item'
import { caseSections } from './sections'

const chipOf = (channel: string) => `channel-${channel}`

/**
 * The filter of a list that has a chip for each sales channel. Its page offers the groups of channels; a chip and a
 * group exclude each other.
 */
export function useChannelFilter() {
  const { channels } = useSaleChannels()
  const groups = computed(() => channels.value.filter(({ id }) => id !== 'usual'))
  const chips = computed(() =>
    groups.value.map(({ id, name }): QuickChip & FilterSection<never> => ({
      name: chipOf(id),
      label: name,
      options: [{ id, name }],
      toggles: true,
      queryKey: false,
    })),
  )

  const filter = shallowRef<FilterValues>({})
  const levels = computed(() =>
    groups.value.map(({ id }) => ({
      parentId: id,
      children: childrenOf(groups.value, [id], toList(filter.value.saleChannel)),
    })),
  )
  const chosen = computed(() => levels.value.filter(({ parentId }) => filter.value[chipOf(parentId)]))

  /** Keeps chip and group consistent, after a tap on a chip or an answer of the filter page. */
  function agree(chip?: string) {
    const withChildren = levels.value.filter(({ children }) => children.length)
    const changes = chip
      ? { saleChannel: chosen.value.flatMap(({ children }) => children) }
      : Object.fromEntries(withChildren.map(({ parentId }) => [chipOf(parentId), parentId]))
    filter.value = { ...filter.value, ...changes }
  }
  const select = computed(() => ({
    ...toSelect<AfterSalesQuery['select']>([...caseSections, ...chips.value], filter.value),
    saleChannel: chosen.value,
    receiptVoucher: [], // no page offers this filter
  }))
  return { filter, chips, agree, select }
}
