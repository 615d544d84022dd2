import { type CheckItem, type Count, counted, foundOf, isCounted } from '@/models/count'
import { inventoryService } from '@/services/inventory'
import type { Merged } from '@/services/changes'
import { confirm } from '@/utils/dialogs'
import { isSame, merge } from '@/utils/merge'
import type { ApiResponse } from '@/utils/request/types'
import { hideToast, showToast } from '@/utils/toast'

/** A line as it is counted here, and what it said before. */
export interface Entry {
  line: CheckItem
  before: Count
  count: Count
}

/** What a line says of its count, as the forms hold it. */
export const countShown = ({ productInfo }: CheckItem): Count => ({
  quantity: String(foundOf(productInfo)),
  remark: productInfo.remark ?? '',
})
/** The same, where nobody has counted yet, is nothing: what is entered then contradicts a colleague's count. */
export const countBefore = (line: CheckItem): Count =>
  isCounted(line.productInfo) ? countShown(line) : { quantity: '', remark: '' }

async function askWhose(goods: CheckItem['productInfo'][]) {
  hideToast()
  const lines = goods.map((good) => {
    const { name, operator, remark } = good
    return `${operator}已盘点「${name}」：实盘${foundOf(good)}件${remark ? `，${remark}` : ''}`
  })
  const answer = await confirm({
    title: '该商品已盘点过',
    message: lines.join('\n'),
    cancelText: '保留对方的',
    confirmText: '以我的为准',
    tellDismissal: true,
  })
  showToast({ type: 'loading', message: '加载中' })
  return answer === 'dismiss' ? undefined : answer === 'confirm' ? 'own' : 'theirs'
}

/**
 * Saves counts of a plan. Colleagues count the same goods: the lines are read again first, what only they have counted
 * stays theirs, and where both have, the user decides.
 */
export async function saveCounts(
  planId: string,
  entries: Entry[],
  send: (merged: <Sent>(sent: Sent) => Merged<Sent>, entries: Entry[]) => Promise<ApiResponse>,
): Promise<ApiResponse> {
  const productIds = entries.map(({ line }) => line.productInfo.id)
  const { data, ...answer } = await inventoryService.getRFIDCheckList({ id: planId, productIds })
  if (answer.code !== 200 || !data) return { ...answer, code: 0, data: null }

  const found = entries.map((entry) => {
    const { productInfo } = data.find((now) => now.productInfo.id === entry.line.productInfo.id) ?? entry.line
    const theirs = isCounted(productInfo) ? countShown({ ...entry.line, productInfo }) : entry.before
    return { ...entry, productInfo, theirs, ...merge(entry.count, entry.before, theirs) }
  })
  const disputed = found.filter((entry) => entry.disputed.length)
  const owner = disputed.length ? await askWhose(disputed.map(({ productInfo }) => productInfo)) : 'own'
  if (!owner) return { ...answer, code: 0, data: null }

  const rest = found.flatMap(({ line, before, productInfo, theirs, merged, disputed }) => {
    const count = { ...merged }
    if (owner === 'theirs') for (const key of disputed) count[key] = theirs[key]
    if (isSame(theirs, before) || !isSame(theirs, count)) return { line, before, count }
    Object.assign(line.productInfo, counted(theirs, productInfo.operator!))
    return []
  })
  return rest.length ? send((sent) => sent as Merged<typeof sent>, rest) : { ...answer, data: null }
}
