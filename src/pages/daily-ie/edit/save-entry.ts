import { useCreateOnce } from '@/hooks/create-once'
import { useChangeOnce } from '@/hooks/change-once'
import { type DailyExpenseForm, isSettled } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'

/** Writes an entry into the daily book, or changes it, and counts its money once. */
export function useSaveEntry(id?: string) {
  const add = useCreateOnce({
    send: dailyIeService.addExpense,
    async find({ ieType, typeId, shopId, date, amount }: DailyExpenseForm): Promise<unknown> {
      const select = { type: ieType, typeList: [typeId], shopId: [shopId], startTime: date, endTime: date }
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
  const change = useChangeOnce(
    () => dailyIeService.getExpenseDetail({ id: id! }),
    isSettled,
    dailyIeService.updateExpense,
  )
  return (form: DailyExpenseForm) => (id ? change({ ...form, id }) : add(form))
}
