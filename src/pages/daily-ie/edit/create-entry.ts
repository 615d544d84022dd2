import { currentEmployee } from '@/hooks/current-employee'
import type { DailyExpense, DailyExpenseForm } from '@/models/finance'
import { type Ask, createOnce, isCorrectedSince } from '@/saving/create-once'
import { dailyIeService } from '@/services/daily-ie'
import { serverNow } from '@/utils/clock'
import { compare, shortest } from '@/utils/money'
import { toDailySelect } from '../list/sections'

/** What tells entries apart that are alike in category, day and amount, such as the wages of two employees. */
const notesOf = ({ remark = '', account = '' }: Pick<DailyExpense, 'remark' | 'account'>) =>
  [remark.trim(), account.trim()].filter(Boolean).join('，')

/** What this phone has entered, and when. A parcel may cost the same as the one before, and have no remark either. */
const entered: { key: string; time: number }[] = []
type Noted = Pick<DailyExpenseForm, 'typeId' | 'shopId' | 'date' | 'amount' | 'account'> & { remark?: string }
const keyOf = ({ typeId, shopId, date, amount, ...notes }: Noted) =>
  JSON.stringify([typeId, shopId, date, shortest(amount), notesOf(notes)])

/**
 * To be called before an entry is changed or deleted: it then no longer explains why the book has one like a lost one,
 * which would be sent again. Others like it still do, and so does the entry if only its pictures are `changed`.
 */
export function forgetEntry({ type, shop, date, amount, account, remark }: DailyExpense, changed?: DailyExpenseForm) {
  const key = keyOf({ typeId: type?.id ?? '', shopId: shop?.id ?? '', date, amount: String(amount), account, remark })
  const at = entered.findIndex((one) => one.key === key)
  if (at >= 0 && !(changed && keyOf(changed) === key)) entered.splice(at, 1)
}

/** A new entry of the user that somebody has changed since. */
async function findCorrected({ ieType, date }: DailyExpenseForm, ask: Ask, since: number) {
  const select = toDailySelect({ type: ieType, time: [date, date] })
  const { list } = await ask(dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
  const own = list.flatMap(({ detail }) => detail).filter(({ creator }) => creator === currentEmployee()?.name)
  for (const { id } of own)
    if (isCorrectedSince(await ask(dailyIeService.getOperatingRecord({ id })), since))
      return ask(dailyIeService.getExpenseDetail({ id }))
}

/** The entries that are being sent. */
const sending = new WeakSet<object>()
/** How many alike the book had when the last one was recognised. */
let inBook = 0
const create = createOnce<DailyExpenseForm, unknown>({
  kind: 'daily-entry',
  subject: ({ typeId, shopId }) => [typeId, shopId], // without the date, which is another one on the next morning
  send(entry) {
    sending.add(entry)
    return dailyIeService.addExpense(entry)
  },
  async find(sent, ask, since) {
    const { ieType, typeId, shopId, date, amount } = sent
    const select = toDailySelect({ type: ieType, typeList: typeId, shopId, time: [date, date] })
    const { list } = await ask(dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
    const alike = list.flatMap(({ detail }) => detail).filter((entry) => compare(entry.amount, amount) === 0)
    const entries = await Promise.all(alike.map(({ id }) => ask(dailyIeService.getExpenseDetail({ id }))))
    const same = entries.filter((entry) => notesOf(entry) === notesOf(sent))
    // As many of them as this phone had entered before are others. If there is one more, it is the lost one.
    const others = entered.filter(({ key, time }) => key === keyOf(sent) && time <= since)
    const found = same[others.length]
    inBook = found ? others.length + 1 : 0
    return found ?? findCorrected(sent, ask, since)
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

/**
 * Adds an entry to the daily book, once: a lost one is recognised by day, category, amount, remark and account, unless a
 * colleague has corrected them.
 */
export async function createEntry(entry: DailyExpenseForm) {
  const answer = await create(entry)
  const key = keyOf(entry)
  // One that was recognised may have been counted when its late answer came.
  const isCounted = !sending.delete(entry) && entered.filter((one) => one.key === key).length >= inBook
  if (answer.code === 200 && !isCounted) entered.push({ key, time: serverNow() })
  return answer
}
