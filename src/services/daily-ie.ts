import type {
  DailyExpense,
  DailyExpenseDay,
  DailyExpenseForm,
  DailyExpenseQuery,
  DailyExpenseSummary,
  DailyExpenseType,
  ExpenseTypeQuery,
} from '@/models/finance'
import { hasAmount } from '@/models/hidden'
import type { ChangeHistory } from '@/models/operate-log'
import { openPage } from '@/shell'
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
    look: ({ date }) => openPage('pages/daily-ie/list/list', { defaultQuery: { time: [date, date] } }),
    alike: sameEntries,
  }),
  updateExpense: edits('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/SaveExpenseInfo')),
  getExpenseDetail: post<DailyExpense, WithId>('/api/DailyExpense/GetExpenseDetails'),
  delExpenseInfo: removes('dailyEntry', post<unknown, WithId>('/api/DailyExpense/DelExpenseInfo')),
  getOperatingRecord: post<ChangeHistory, WithId>('/api/DailyExpense/GetOperatingRecord'),
}

async function sameEntries({ ieType: type, date, amount }: DailyExpenseForm): Promise<Alike[]> {
  const select = { type, startTime: date, endTime: date }
  const days = await search(() => dailyIeService.getExpenseList({ pageIndex: 1, pageSize: 20, select }))
  const same = days.list.flatMap(({ detail }) => detail).filter((entry) => hasAmount(entry.amount, amount))
  return Promise.all(
    same.map(async ({ id, creator: maker }) => {
      const { list } = await search(() => dailyIeService.getOperatingRecord({ id }))
      return { maker, time: firstOf(list)?.operateTime }
    }),
  )
}
