import { type Ref, computed, watch } from 'vue'
import { joinRecords, useRecord } from '@/hooks/record'
import { DailyKind, type DailyKindId } from '@/models/finance'
import { openForAnswer } from '@/shell'
import { getCategories } from '../categories'

/** The category of an entry. Expenses and incomes have different ones. */
export function useCategory(kind: Ref<DailyKindId>, typeId: Ref<string | undefined>) {
  const expenses = useRecord(() => getCategories(DailyKind.EXPENSE), { refreshOn: ['dailyCategory'] })
  const incomes = useRecord(() => getCategories(DailyKind.INCOME), { refreshOn: ['dailyCategory'] })
  const current = computed(() => (kind.value === DailyKind.INCOME ? incomes : expenses))
  const categories = computed(() => current.value.record.value?.list ?? [])
  watch(kind, () => (typeId.value = undefined), { flush: 'sync' })

  /** Opens the form for a new category, and chooses that. */
  async function addCategory() {
    const added = await openForAnswer('pages/daily-ie/category/edit', { type: kind.value })
    if (!added) return
    await current.value.reload()
    typeId.value = categories.value.find(({ name }) => name === added)?.id ?? typeId.value
  }
  return { categories, addCategory, ...joinRecords(expenses, incomes) }
}
