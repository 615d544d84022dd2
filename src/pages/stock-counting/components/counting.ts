import { useRefreshEvent } from '@/hooks/refresh-event'
import { useSave } from '@/hooks/save'
import { type CheckItem, type Count, countShown, countedValues, foundOf, isCounted } from '@/models/count'
import type { Merged } from '@/services/changes'
import { inventoryService } from '@/services/inventory'
import { openForAnswer } from '@/shell'
import { useUserStore } from '@/store/user'
import { quietly } from '@/utils/request/request'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import { type Entry, countBefore, currentOf, saveCounts } from './save-counts'

type CountedLine = Omit<Entry, 'before'>
/** What `data-list` offers of its rows. */
interface LineList {
  getData(): CheckItem[]
  list: { renewRow(at: number): Promise<unknown>; state: { complete: boolean; reloading: boolean } }
}

/**
 * Counts the lines of a plan one by one. Each line shows its result as soon as that is saved, and an item that was edited
 * on its own page changes in its line: a reload would take the user's place from him.
 */
export function useCounting({
  planId,
  list,
  reload,
  send,
  title = '盘点',
  done,
}: {
  planId: string
  list: () => LineList
  /** Loads the lines again, after other changes and refusals. */
  reload: () => void
  send: (
    merged: <Sent>(sent: Sent) => Merged<Sent>,
    line: CheckItem,
    count: Count,
    asExpected?: boolean,
  ) => Promise<ApiResponse>
  /** The dialog's title for a line that nobody has counted yet. */
  title?: string
  /** Called when the figures have changed. */
  done?: () => unknown
}) {
  const user = useUserStore()
  let isCountingHere = false
  useRefreshEvent('count', (scanned) => {
    if (isCountingHere) return
    const lines = list()
      .getData()
      .filter(({ productInfo }) => productInfo.id === scanned?.productId)
    for (const line of lines) void lookUp(line).catch(console.error)
    if (lines.length) return
    if (scanned && !list().list.state.complete)
      void done?.() // the line comes when the user scrolls on
    else reload()
  })
  useRefreshEvent('good', (change) => {
    const at = list()
      .getData()
      .findIndex(({ productInfo }) => productInfo.id === change?.detail.id)
    if (at >= 0) void list().list.renewRow(at)
  })

  /**
   * Shows what has become of a line, and the new figures. It stays where it is: if the list loaded again with a filter,
   * the user would go on with the next item, and count what he hasn't seen.
   */
  async function lookUp(line: CheckItem) {
    void done?.()
    const { id } = line.productInfo
    const { data } = await quietly(() => inventoryService.getRFIDCheckList({ id: planId, productIds: [id] }))
    Object.assign(line.productInfo, currentOf(line, data ?? []).productInfo)
  }
  /** Saves a line that then changes in place: a reload with a filter would remove it at once. */
  async function sendLine(merged: <Sent>(sent: Sent) => Merged<Sent>, { line, count, asExpected }: Entry) {
    isCountingHere = true
    let answer: ApiResponse | undefined
    try {
      answer = await send(merged, line, count, asExpected)
      if (answer.code !== 200) return answer
      // On a slow line other rows may have come since the tap, or are about to come as they were before it.
      const shown =
        list()
          .getData()
          .find(({ id }) => id === line.id) ?? line
      Object.assign(shown.productInfo, countedValues(count, user.userInfo.userName))
      if (list().list.state.reloading) reload()
      return answer
    } finally {
      isCountingHere = false
      if (!answer) lookUp(line).catch(console.error)
      else if (answer.code !== 200) reload() // somebody else may have finished the stock count
    }
  }
  const { save } = useSave<unknown, CountedLine>({
    stays: true,
    send: ({ line, count, asExpected }) =>
      saveCounts(planId, [{ line, before: countBefore(line), count, asExpected }], (merged, [entry]) =>
        sendLine(merged, entry!),
      ),
    done(_, { line, asExpected }) {
      // A corrected result is compared with the stock of now: what was missing may have been entered as sold since.
      if (!asExpected) return void lookUp(line).catch(console.error)
      showToast({ type: 'success', message: '已盘到该商品' })
      void done?.()
    },
  })
  return {
    find: (line: CheckItem) => save({ line, count: countShown(line), asExpected: true }),
    async enter(line: CheckItem) {
      const { quantity, remark } = line.productInfo
      const isChange = isCounted(line.productInfo)
      const count = await openForAnswer('pages/stock-counting/change-stock', {
        quantity: String(isChange ? foundOf(line.productInfo) : quantity),
        remark,
        title: isChange ? '修改盘点' : title,
        needed: true,
      })
      if (count) await save({ line, count })
    },
  }
}
