import { type CheckItem, type Count, countShown, countedValues, foundOf, isCounted, isInProgress } from '@/models/count'
import { inventoryService } from '@/services/inventory'
import { type Merged, refresh } from '@/services/changes'
import { askWhose } from '@/utils/dialogs'
import { finder } from '@/utils/finder'
import { isSame, merge } from '@/utils/merge'
import { type ApiResponse, notSent } from '@/utils/request/types'
import { showToast } from '@/utils/toast'

/** A line with the result that the user enters, and the one that it had before. */
export interface Entry {
  line: CheckItem
  before: Count
  count: Count
  /** All pieces were found that the user has seen to be expected. */
  asExpected?: boolean
  /** The line is as old as the find: what isn't expected any more has left since. */
  isFresh?: boolean
}

/**
 * The former result of a line; empty if nobody had counted it, so that a colleague's result is noticed as a difference.
 */
export const countBefore = (line: CheckItem): Count =>
  isCounted(line.productInfo) ? countShown(line) : { quantity: '', remark: '' }

function tellCount({ productInfo }: CheckItem) {
  const { name, operator, remark } = productInfo
  return `${operator}已盘点「${name}」：实盘${foundOf(productInfo)}件${remark ? `，${remark}` : ''}`
}

/** The line as it is now. Pieces of one item may lie in several warehouses, each with a line and a result of its own. */
export function currentOf(line: CheckItem, lines: readonly CheckItem[]) {
  const { id, warehouse } = line.productInfo
  const ofItem = lines.filter(({ productInfo }) => productInfo.id === id)
  return ofItem.find(({ productInfo }) => productInfo.warehouse?.id === warehouse?.id) ?? ofItem[0] ?? line
}

/**
 * How many pieces were found if `seen` were expected before: fewer if some were sold since. If none is expected any more,
 * because the item should lie elsewhere, it is here all the same.
 */
const foundAmong = (expected: number, seen: number) => Math.min(expected, seen) || seen

/** Whoever ends a count has thereby counted all other lines as missing: nobody can have found them since. */
async function hasEnded(id: string) {
  const { data } = await inventoryService.getCheckList({ id, pageIndex: 1, pageSize: 1 })
  return !!data && !isInProgress(data)
}

/**
 * Saves results of a stock count. Colleagues may count the same goods, so the lines are read again first: where both
 * have counted a line, the user decides.
 */
export async function saveCounts(
  planId: string,
  entries: Entry[],
  send: (merged: <Sent>(sent: Sent) => Merged<Sent>, entries: Entry[]) => Promise<ApiResponse>,
): Promise<ApiResponse> {
  const productIds = entries.map(({ line }) => line.productInfo.id)
  const { data, ...answer } = await inventoryService.getRFIDCheckList({ id: planId, productIds })
  if (answer.code !== 200 || !data) {
    refresh('count') // a colleague may have deleted the count
    return notSent
  }

  const linesOf = finder(data, ({ productInfo }) => productInfo.id)
  const now = (line: CheckItem) => currentOf(line, linesOf(line.productInfo.id))
  // One deleted item would keep all others that a reader has found from being saved.
  const left = entries.filter(({ line }) => linesOf(line.productInfo.id).length)
  // A reader takes its time, and the shop goes on selling: a bag that was there and has left isn't one too many.
  const hasLeft = ({ line, isFresh }: Entry) =>
    isFresh && line.productInfo.quantity > 0 && !now(line).productInfo.quantity
  const there = (left.length ? left : entries).filter((entry) => !hasLeft(entry))
  const compared = there.map((entry) => {
    const current = now(entry.line)
    const { quantity } = current.productInfo
    const found = entry.asExpected ? String(foundAmong(quantity, Number(entry.count.quantity))) : entry.count.quantity
    const count = { ...entry.count, quantity: found }
    return { ...entry, count, current, theirs: isCounted(current.productInfo) ? countShown(current) : entry.before }
  })
  // Pieces may have been sold since the lines were loaded: they aren't missing.
  for (const { line, current } of compared) line.productInfo.quantity = current.productInfo.quantity
  const conflicts = compared.filter(({ count, before, theirs }) => merge(count, before, theirs).conflicts.length)
  if (conflicts.length && (await hasEnded(planId))) {
    showToast({ message: '该盘点已结束' })
    refresh('count')
    return notSent
  }
  const lines = conflicts.map(({ current }) => tellCount(current))
  const whose = lines.length ? await askWhose(lines, '该商品已盘点过') : 'mine'
  if (!whose) return notSent

  const rest = compared.flatMap(({ line, before, count: entered, current, theirs }) => {
    const count = merge(entered, before, theirs, whose === 'theirs').merged
    const { operator } = current.productInfo
    const isNew = !!operator && (!isCounted(line.productInfo) || !isSame(theirs, before))
    if (!isNew || !isSame(theirs, count)) return { line, before, count }
    Object.assign(line.productInfo, countedValues(theirs, operator))
    return []
  })
  return rest.length ? send((sent) => sent as Merged<typeof sent>, rest) : { ...answer, data: null }
}
