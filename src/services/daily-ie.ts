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

interface Known {
  id: string
}

export const dailyIeService = {
  getExpenseTypeList: post<PageData<DailyExpenseType>>('/api/DailyExpenseType/GetExpenseTypeList'),
  getExpenseTypeDetail: post<DailyExpenseType, Known>('/api/DailyExpenseType/GetExpenseTypeDetails'),
  delExpenseTypeInfo: post<unknown, Known>('/api/DailyExpenseType/DelExpenseTypeInfo'),
  addExpenseType: post<unknown, Omit<DailyExpenseType, 'id'>>('/api/DailyExpenseType/AddExpenseTypeInfo'),
  updateExpenseType: post<unknown, DailyExpenseType>('/api/DailyExpenseType/SaveExpenseTypeInfo'),

  getExpenseList: post<PageData<DailyExpenseDay> & DailyExpenseSummary>('/api/DailyExpense/GetExpenseList'),
  addExpense: post<unknown, DailyExpenseForm>('/api/DailyExpense/AddExpenseInfo'),
  updateExpense: post<unknown, DailyExpenseForm>('/api/DailyExpense/SaveExpenseInfo'),
  getExpenseDetail: post<DailyExpense, Known>('/api/DailyExpense/GetExpenseDetails'),
  delExpenseInfo: post<unknown, Known>('/api/DailyExpense/DelExpenseInfo'),
  getOperatingRecord: post<PageData<ChangeRecord>>('/api/DailyExpense/GetOperatingRecord'),
}
