import { type DailyExpense, type DailyExpenseForm, notesOf } from '@/models/finance'
import { createOnce } from '@/saving/create-once'
import { isMadeSince, isOwn, ownOf } from '@/saving/origin'
import { dailyIeService } from '@/services/daily-ie'
import { compare } from '@/utils/money'
import { toDailySelect } from '../list/sections'

/**
 * Adds an entry to the daily book, once: a lost one is recognised by day, category, amount, remark and account, unless a
 * colleague has corrected them.
 */
export const createEntry = createOnce<DailyExpenseForm, unknown>({
  kind: 'daily-entry',
  subject: ({ typeId, shopId }) => [typeId, shopId], // without the date, which is another one on the next morning
  send: (entry) => dailyIeService.addExpense(entry),
  async *find(sent, ask, since) {
    const { ieType, typeId, shopId, date, amount } = sent
    const select = toDailySelect({ type: ieType, time: [date, date] })
    const { list } = await ask(dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
    const rows = list.flatMap(({ detail }) => detail)
    const detailOf = ({ id }: { id: string }) => ask(dailyIeService.getExpenseDetail({ id }))
    const isLike = (entry: DailyExpense) =>
      (entry.type?.id ?? typeId) === typeId && (entry.shop?.id ?? shopId) === shopId && notesOf(entry) === notesOf(sent)
    const alike = rows.filter((row) => isOwn(row.creator) && compare(row.amount, amount) === 0)
    const same = (await Promise.all(alike.map(detailOf))).filter(isLike)
    yield* await ownOf(same, dailyIeService.getOperatingRecord)
    // A colleague may have corrected what tells them apart.
    for (const { isChanged, ...row } of await ownOf(rows, dailyIeService.getOperatingRecord))
      if (isChanged && isMadeSince(row.time, since)) yield { ...row, found: await detailOf(row.found) }
  },
  // Named, because the user may have gone on to the next entry, which must not be taken for this one.
  question(found) {
    const entry = (found ?? {}) as Partial<DailyExpense> // without an amount, if only the late answer is known
    const named = entry.amount
      ? `（${[`¥${entry.amount}`, notesOf(entry), entry.date].filter(Boolean).join('，')}）`
      : ''
    return {
      title: '收支可能已保存',
      message: `上次提交没有收到结果，但收支${named}已经保存，是同一笔吗？`,
      cancelText: '不是，继续保存',
      confirmText: '是同一笔',
    }
  },
})
