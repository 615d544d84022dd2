import { useRefreshEvent } from '@/hooks/refresh-event'
import { useSave } from '@/hooks/save'
import { type CheckItem, type Count, countedValues, foundOf, isCounted } from '@/models/count'
import type { Merged } from '@/services/changes'
import { openForAnswer, usePage } from '@/shell'
import { useUserStore } from '@/store/user'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import { type Entry, countBefore, saveCounts } from './save-counts'

type CountedLine = Omit<Entry, 'before'>

/** Counts the lines of a plan one by one. Each line shows its result as soon as that is saved. */
export function useCounting({
  planId,
  send,
  title = '盘点',
  done,
}: {
  planId: string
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
  const { save } = useSave<unknown, CountedLine>({
    stays: true,
    send: ({ line, count, asExpected }) =>
      saveCounts(planId, [{ line, before: countBefore(line), count, asExpected }], async (merged, [entry]) => {
        const answer = await send(merged, line, entry!.count, asExpected)
        if (answer.code === 200) Object.assign(line.productInfo, countedValues(entry!.count, user.userInfo.userName))
        return answer
      }),
    done(_, { asExpected }) {
      if (asExpected) showToast({ type: 'success', message: '已盘到该商品' })
      void done?.()
    },
  })
  return {
    find: (line: CheckItem) =>
      save({ line, count: { quantity: String(line.productInfo.quantity), remark: '' }, asExpected: true }),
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

/**
 * Loads a list of lines again when one of its goods was sold, moved or edited on the pages above. What is counted on the
 * list's own page has already changed in its line.
 */
export function followGoods(reload: () => void) {
  const page = usePage()
  useRefreshEvent('good', () => page.shown || reload())
}
