import type {
  DailyExpense,
  DailyExpenseDay,
  DailyExpenseForm,
  DailyExpenseQuery,
  DailyExpenseSummary,
  DailyExpenseType,
  ExpenseTypeQuery,
} from '@/models/finance'
import type { ChangeHistory } from '@/models/operate-log'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { creates, edits, removes } from './changes'

export const dailyIeService = {
  getExpenseTypeList: query<PageData<DailyExpenseType>, Paging & ExpenseTypeQuery>(
    '/api/DailyExpenseType/GetExpenseTypeList',
  ),
  getExpenseTypeDetail: post<Omit<DailyExpenseType, 'id'>, WithId>('/api/DailyExpenseType/GetExpenseTypeDetails'),
  delExpenseTypeInfo: removes('dailyCategory', post<unknown, WithId>('/api/DailyExpenseType/DelExpenseTypeInfo')),
  addExpenseType: creates(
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
  addExpense: creates('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/AddExpenseInfo')),
  updateExpense: edits('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/SaveExpenseInfo')),
  getExpenseDetail: post<DailyExpense, WithId>('/api/DailyExpense/GetExpenseDetails'),
  delExpenseInfo: removes('dailyEntry', post<unknown, WithId>('/api/DailyExpense/DelExpenseInfo')),
  getOperatingRecord: post<ChangeHistory, WithId>('/api/DailyExpense/GetOperatingRecord'),
}
