import type { DailyExpenseType } from '@/models/finance'
import { createNamed } from '@/saving/named-records'
import { dailyIeService } from '@/services/daily-ie'

/** Creates a category of the daily book, once. */
export const createCategory = createNamed({
  kind: 'daily-category',
  what: '收支分类',
  nameOf: ({ name }: Omit<DailyExpenseType, 'id'>) => name,
  send: (category) => dailyIeService.addExpenseType(category),
  async search({ type, name }, ask) {
    const query = { type, keyWords: name, pageIndex: -1, pageSize: 100 }
    return (await ask(() => dailyIeService.getExpenseTypeList(query))).list
  },
})
