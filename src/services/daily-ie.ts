import type {
  DailyExpense,
  DailyExpenseDay,
  DailyExpenseForm,
  DailyExpenseSummary,
  DailyExpenseType,
} from '@/models/finance'
import type { ChangeRecord } from '@/models/operate-log'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'
import { changes, removes } from './changes'

interface Known {
  id: string
}

export const dailyIeService = {
  getExpenseTypeList: post<PageData<DailyExpenseType>>('/api/DailyExpenseType/GetExpenseTypeList'),
  getExpenseTypeDetail: post<DailyExpenseType, Known>('/api/DailyExpenseType/GetExpenseTypeDetails'),
  delExpenseTypeInfo: removes('dailyCategory', post<unknown, Known>('/api/DailyExpenseType/DelExpenseTypeInfo')),
  addExpenseType: changes(
    'dailyCategory',
    post<unknown, Omit<DailyExpenseType, 'id'>>('/api/DailyExpenseType/AddExpenseTypeInfo'),
  ),
  updateExpenseType: changes(
    'dailyCategory',
    post<unknown, DailyExpenseType>('/api/DailyExpenseType/SaveExpenseTypeInfo'),
  ),

  getExpenseList: post<PageData<DailyExpenseDay> & DailyExpenseSummary>('/api/DailyExpense/GetExpenseList'),
  addExpense: changes('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/AddExpenseInfo')),
  updateExpense: changes('dailyEntry', post<unknown, DailyExpenseForm>('/api/DailyExpense/SaveExpenseInfo')),
  getExpenseDetail: post<DailyExpense, Known>('/api/DailyExpense/GetExpenseDetails'),
  delExpenseInfo: removes('dailyEntry', post<unknown, Known>('/api/DailyExpense/DelExpenseInfo')),
  getOperatingRecord: post<PageData<ChangeRecord>>('/api/DailyExpense/GetOperatingRecord'),
}
