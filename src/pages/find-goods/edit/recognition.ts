import type { MatchForm } from '@/models/sourcing'
import { goodService } from '@/services/good'
import { newestOnly } from '@/utils/newest'

/** Brand and category, where they are still empty, as the wanted item's name tells them. */
export function useRecognition(values: Pick<MatchForm, 'name' | 'brand' | 'categoryId'>) {
  const newest = newestOnly()
  return async function recognise() {
    const isLatest = newest.begin()
    if (!values.name.trim() || (values.brand && values.categoryId)) return
    const answer = await goodService.getBrandCategoryInText({ articleContent: values.name }).catch(console.error)
    if (answer?.code !== 200 || !answer.data || !isLatest()) return
    values.brand ||= answer.data.brand
    values.categoryId ||= answer.data.category?.id
  }
}
