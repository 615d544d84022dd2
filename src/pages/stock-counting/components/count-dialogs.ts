import type { Count, ScannedItem } from '@/models/count'
import { openForAnswer } from '@/shell'

/** Asks how many pieces there are; nothing when the user leaves it. With `needed` the number can't be left out. */
export const changeStock = ({
  quantity = '',
  remark = '',
  title = '',
  needed,
}: Partial<Count> & { title?: string; needed?: boolean }) =>
  openForAnswer('pages/stock-counting/change-stock', { quantity, remark, title, ...(needed && { needed }) })

/** Says who has counted an item already, and asks whether to change that or to scan another. */
export const repetition = (detail: ScannedItem) => openForAnswer('pages/stock-counting/repetition', { detail })
