import {
  type DailyExpense,
  type DailyExpenseDay,
  type DailyExpenseForm,
  type DailyExpenseQuery,
  type DailyExpenseSummary,
  type DailyExpenseType,
  type ExpenseTypeQuery,
  notesOf,
} from '@/models/finance'
import type { ChangeHistory } from '@/models/operate-log'
import { isSameId } from '@/models/source-item'
import { openPage } from '@/shell'
import { compare } from '@/utils/money'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { type Alike, creates, firstOf, search } from './creates'

export const dailyIeService = {
  getExpenseTypeList: query<PageData<DailyExpenseType>, Paging & ExpenseTypeQuery>(
    '/api/DailyExpenseType/GetExpenseTypeList',
  ),
  getExpenseTypeDetail: post<Omit<DailyExpenseType, 'id'>, WithId>('/api/DailyExpenseType/GetExpenseTypeDetails'),
  delExpenseTypeInfo: removes('dailyCategory', post<unknown, WithId>('/api/DailyExpenseType/DelExpenseTypeInfo')),
  addExpenseType: changes(
    'dailyCategory',
    post<unknown, Omit<DailyExpenseType, 'id'>>('/api/DailyExpenseType/AddExpenseTypeInfo'),
  ),
  updateExpenseType: edits(
    'dailyCategory',
    post<unknown, DailyExpenseType>('/api/DailyExpenseType/SaveExpenseTypeInfo'),
  ),

  getExpenseList: query<PageData<DailyExpenseDay> & DailyExpenseSummary, Paging & DailyExpenseQuery>(
    '/api/DailyExpense/GetExpenseList',
  ),
  addExpense: creates('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/AddExpenseInfo'), {
    what: '收支',
    look: () => openPage('pages/daily-ie/list/list'),
    alike: sameEntries,
  }),
  updateExpense: edits('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/SaveExpenseInfo')),
  getExpenseDetail: post<DailyExpense, WithId>('/api/DailyExpense/GetExpenseDetails'),
  delExpenseInfo: removes('dailyEntry', post<unknown, WithId>('/api/DailyExpense/DelExpenseInfo')),
  getOperatingRecord: post<ChangeHistory, WithId>('/api/DailyExpense/GetOperatingRecord'),
}

async function sameEntries(sent: DailyExpenseForm): Promise<Alike[]> {
  const { date, amount, typeId, ieType: type } = sent
  const select = { startTime: date, endTime: date, type, typeList: [], shopId: [], payStatus: [], receiptStatus: [] }
  const days = await search(() =>
    dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select: { ...select, receiptVoucher: [] } }),
  )
  const entries = days.list.flatMap(({ detail }) => detail).filter((entry) => compare(entry.amount, amount) === 0)
  const found = await Promise.all(
    entries.map(async ({ id }) => {
      const [entry, { list }] = await Promise.all([
        search(() => dailyIeService.getExpenseDetail({ id })),
        search(() => dailyIeService.getOperatingRecord({ id })),
      ])
      return { entry, time: firstOf(list)?.operateTime }
    }),
  )
  return found
    .filter(({ entry }) => isSameId(entry.type?.id ?? typeId, typeId) && notesOf(entry) === notesOf(sent))
    .map(({ entry, time }) => ({ maker: entry.creator, time }))
}
