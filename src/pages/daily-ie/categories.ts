import type { DailyKindId } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'

/** What an entry of this kind can be filed under; stopped categories are left out. */
export const getCategories = (type: DailyKindId) =>
  dailyIeService.getExpenseTypeList({ type, status: 1, keyWords: '', pageIndex: -1, pageSize: 100 })
