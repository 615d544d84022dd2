import { type DailyExpense, type DailyExpenseForm, notesOf, toldEntry } from '@/models/finance'
import { isSameId } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { historyOf } from '@/saving/origin'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'
import { toDailySelect } from '../list/sections'

const isLike = (entry: DailyExpense, sent: DailyExpenseForm) =>
  isSameId(entry.type?.id ?? sent.typeId, sent.typeId) &&
  isSameId(entry.shop?.id ?? sent.shopId, sent.shopId) &&
  compare(entry.amount, sent.amount) === 0 &&
  notesOf(entry) === notesOf(sent)

/** Adds an entry to the daily book, once. */
export const createEntry = createOnce<DailyExpenseForm, unknown>({
  kind: 'daily-entry',
  tell: (entry) => `收支（${toldEntry(entry)}）`,
  send: (entry) => dailyIeService.addExpense(entry),
  async *find(sent, ask, _, isNew) {
    const load = ({ id }: { id: string }) =>
      Promise.all([
        ask(() => dailyIeService.getExpenseDetail({ id })),
        historyOf(() => dailyIeService.getOperatingRecord({ id })),
      ])
    const select = toDailySelect({ time: [sent.date, sent.date] })
    const { list } = await ask(() => dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
    const rows = list.flatMap(({ detail }) => detail).filter(isNew)
    for (const [found, [entering, ...changes]] of await Promise.all(rows.map(load))) {
      const origin = { found, id: found.id, maker: found.creator, time: entering?.operateTime }
      if (isLike(found, sent)) yield origin
      else if (changes.length) yield { ...origin, news: `后改为${toldEntry(found)}` }
    }
  },
})
