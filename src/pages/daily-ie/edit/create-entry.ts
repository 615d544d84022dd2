import { type DailyExpense, type DailyExpenseForm, notesOf, toldEntry } from '@/models/finance'
import { isSameId } from '@/models/source-item'
import { type Ask, createOnce } from '@/saving/create-once'
import { historyOf } from '@/saving/origin'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'
import { toDailySelect } from '../list/sections'

/** The entries of a day. */
async function list({ date }: Partial<DailyExpenseForm>, ask: Ask) {
  const select = toDailySelect({ time: [date!, date!] })
  const { list: days } = await ask(() => dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
  return days.flatMap(({ detail }) => detail)
}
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
  list,
  async *find(sent, ask, _, isNew) {
    const load = ({ id }: { id: string }) =>
      Promise.all([
        ask(() => dailyIeService.getExpenseDetail({ id })),
        historyOf(() => dailyIeService.getOperatingRecord({ id })),
      ])
    const rows = (await list(sent, ask)).filter(isNew)
    for (const [found, [entering, ...changes]] of await Promise.all(rows.map(load))) {
      const origin = { found, id: found.id, maker: found.creator, time: entering?.operateTime }
      if (isLike(found, sent)) yield origin
      else if (changes.length) yield { ...origin, news: `后改为${toldEntry(found)}` }
    }
  },
})
