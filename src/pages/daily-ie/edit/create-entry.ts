import { type DailyExpense, type DailyExpenseForm, notesOf, toldEntry } from '@/models/finance'
import { isSameId } from '@/models/source-item'
import { type Ask, createOnce } from '@/saving/create-once'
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
    for (const { id } of (await list(sent, ask)).filter(isNew)) {
      const entry = await ask(() => dailyIeService.getExpenseDetail({ id }))
      const news = isLike(entry, sent) ? undefined : `后改为${toldEntry(entry)}`
      yield { found: entry, id, maker: entry.creator, time: undefined, news }
    }
  },
})
