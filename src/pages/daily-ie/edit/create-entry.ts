import { createOnce } from '@/hooks/create-once'
import type { DailyExpenseForm } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'
import { toDailySelect } from '../list/sections'

/** Adds an entry to the daily book, once: a lost one is recognised by day, category and amount. */
export const createEntry = createOnce({
  kind: 'daily-entry',
  subject: ({ typeId, shopId, date }: DailyExpenseForm) => [typeId, shopId, date],
  send: (entry) => dailyIeService.addExpense(entry),
  async find({ ieType, typeId, shopId, date, amount }, ask): Promise<unknown> {
    const select = toDailySelect({ type: ieType, typeList: typeId, shopId, time: [date, date] })
    const { list } = await ask(dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
    return list.flatMap(({ detail }) => detail).find((entry) => compare(entry.amount, amount) === 0)
  },
  question: () => ({
    title: '收支可能已保存',
    message: '上次提交没有收到结果，当天已有分类和金额相同的收支，是同一笔吗？',
    cancelText: '不是，继续保存',
    confirmText: '是同一笔',
  }),
})
