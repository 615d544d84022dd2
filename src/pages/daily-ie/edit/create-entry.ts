import { type DailyExpense, type DailyExpenseForm, notesOf, toldEntry } from '@/models/finance'
import { isSameId } from '@/models/source-item'
import { type Ask, createOnce, sameEntry } from '@/saving/create-once'
import { withOrigin } from '@/saving/origin'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'
import { toDailySelect } from '../list/sections'

/** The entries of a day. */
async function list({ date }: Partial<DailyExpenseForm>, ask: Ask) {
  const select = toDailySelect({ time: [date!, date!] })
  const { list: days } = await ask(dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
  return days.flatMap(({ detail }) => detail)
}

/**
 * Adds an entry to the daily book, once: a lost one is recognised by day, category, amount, remark and account, unless a
 * colleague has corrected them.
 */
export const createEntry = createOnce<DailyExpenseForm, unknown>({
  kind: 'daily-entry',
  subject: ({ typeId, shopId }) => [typeId, shopId], // without the date, which is another one on the next morning
  send: (entry) => dailyIeService.addExpense(entry),
  list,
  async *find(sent, ask, _, isNew) {
    const { typeId, shopId, amount } = sent
    const isLike = ({ found: entry }: { found: DailyExpense }) =>
      isSameId(entry.type?.id ?? typeId, typeId) &&
      isSameId(entry.shop?.id ?? shopId, shopId) &&
      compare(entry.amount, amount) === 0 &&
      notesOf(entry) === notesOf(sent)
    const rows = (await list(sent, ask)).filter(isNew)
    const entries = await Promise.all(rows.map(({ id }) => ask(dailyIeService.getExpenseDetail({ id }))))
    const found = await withOrigin(entries, dailyIeService.getOperatingRecord)
    yield* found.filter(isLike)
    yield* found.filter(({ isChanged }) => isChanged) // a colleague may have corrected what tells them apart
  },
  question: (_, sent) => sameEntry('收支', toldEntry(sent)),
})
