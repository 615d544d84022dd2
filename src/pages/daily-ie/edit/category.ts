import { type Ref, computed, ref, watch } from 'vue'
import { joinRecords, useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import { DailyKind, type DailyKindId } from '@/models/finance'
import { getCategories } from '../categories'

/** What an entry is filed under. One that the user has just added is chosen; another kind has categories of its own. */
export function useCategory(kind: Ref<DailyKindId>) {
  const typeId = ref<string>()
  const expenses = useRecord(() => getCategories(DailyKind.EXPENSE))
  const incomes = useRecord(() => getCategories(DailyKind.INCOME))
  const categories = computed(() => (kind.value === DailyKind.INCOME ? incomes : expenses).record.value?.list ?? [])

  watch(kind, () => (typeId.value = undefined), { flush: 'sync' })
  useRefreshEvent('daily-edit', async (added) => {
    await Promise.all([expenses.reload(), incomes.reload()])
    typeId.value = categories.value.find(({ name }) => name === added?.name)?.id ?? typeId.value
  })
  return { typeId, categories, ...joinRecords(expenses, incomes) }
}
