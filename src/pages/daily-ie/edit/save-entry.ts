import { useCreateOnce } from '@/hooks/create-once'
import { useChangeOnce } from '@/hooks/change-once'
import { type DailyExpenseForm, isSavedAs } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'
import { toDailySelect } from '../list/sections'

/** Writes an entry into the daily book, or changes it, and counts its money once. */
export function useSaveEntry(id?: string) {
  const add = useCreateOnce({
    send: dailyIeService.addExpense,
    async find({ ieType, typeId, shopId, date, amount }: DailyExpenseForm): Promise<unknown> {
      const select = toDailySelect({ type: ieType, typeList: typeId, shopId, time: [date, date] })
      const { data } = await dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select })
      return data?.list.flatMap(({ detail }) => detail).find((entry) => compare(entry.amount, amount) === 0)
    },
    question: () => ({
      title: '收支可能已保存',
      message: '上次提交没有收到结果，当天已有分类和金额相同的收支，是同一笔吗？',
      cancelText: '不是，继续保存',
      confirmText: '是同一笔',
    }),
  })
  // An income whose money has come can't be changed any more.
  let sent: DailyExpenseForm
  const change = useChangeOnce(
    () => dailyIeService.getExpenseDetail({ id: id! }),
    (entry) => isSavedAs(entry, sent),
    (form: DailyExpenseForm) => dailyIeService.updateExpense((sent = form)),
  )
  return (form: DailyExpenseForm) => (id ? change({ ...form, id }) : add(form))
}
