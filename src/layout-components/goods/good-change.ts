import type { RowChange } from '@/layout-components/lists/row-change'
import type { GoodListItem } from '@/models/good/list'
import { withPriceMarks } from '@/models/good/price'
import type { GoodRefreshPayload } from '@/models/good/record'

/** The change of an item's row after an event; undefined if the list has to load again. */
export function rowChangeOf({ type, detail }: GoodRefreshPayload): RowChange<GoodListItem> | undefined {
  if (type === 'remove' && detail.id) return { id: detail.id }
  if (type === 'update-good' && detail.item)
    return { id: detail.id, values: (good) => withPriceMarks(good, detail.item!), more: detail.more, stays: true }
}
