import type { DailyKindId } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'

/** The categories for one kind of entries, without those that are disabled. */
export const getCategories = (type: DailyKindId) =>
  dailyIeService.getExpenseTypeList({ type, status: 1, keyWords: '', pageIndex: -1, pageSize: 100 })
