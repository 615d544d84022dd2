import { post } from '@/utils/request/operation'

export const dailyIeService = {
  getExpenseTypeList: post('/api/DailyExpenseType/GetExpenseTypeList'),
  getExpenseTypeDetail: post('/api/DailyExpenseType/GetExpenseTypeDetails'),
  delExpenseTypeInfo: post('/api/DailyExpenseType/DelExpenseTypeInfo'),
  addExpenseType: post('/api/DailyExpenseType/AddExpenseTypeInfo'),
  updateExpenseType: post('/api/DailyExpenseType/SaveExpenseTypeInfo'),

  getExpenseList: post('/api/DailyExpense/GetExpenseList'),
  addExpense: post('/api/DailyExpense/AddExpenseInfo'),
  updateExpense: post('/api/DailyExpense/SaveExpenseInfo'),
  getExpenseDetail: post('/api/DailyExpense/GetExpenseDetails'),
  delExpenseInfo: post('/api/DailyExpense/DelExpenseInfo'),
  getOperatingRecord: post('/api/DailyExpense/GetOperatingRecord'),
}
