import type { SourcingValues } from '@/models/sourcing'
import { goodService } from '@/services/good'
import { newestOnly } from '@/utils/newest'

/** Recognises brand and category from the wanted item's name, and fills them in where they are empty. */
export function useRecognition(values: Pick<SourcingValues, 'name' | 'brand' | 'categoryId'>) {
  const newest = newestOnly()
  return async function recognise() {
    const isNewest = newest.begin()
    if (!values.name.trim() || (values.brand && values.categoryId)) return
    const answer = await goodService.getBrandCategoryInText({ articleContent: values.name }).catch(console.error)
    if (answer?.code !== 200 || !answer.data || !isNewest()) return
    values.brand ||= answer.data.brand
    values.categoryId ||= answer.data.category?.id
  }
}
