import type { OfficialFeedback, OfficialFeedbackType } from '@/models/check-price'
import { checkPriceService } from '@/services/check-price'
import { openForAnswer } from '@/shell'
import { useRecord } from './record'
import { useSave } from './save'

export interface FeedbackAnswer {
  feedbackTypesId: number
  /** The user's own words, for the type "其他". */
  otherFeedback?: string
}

/** Asks what is wrong with the official-price service's results. */
export const openFeedback = (types: OfficialFeedbackType[]) =>
  openForAnswer('pages/official-price/feedback/feedback', { source: types })

const lists = ['resultList', 'detailList'] as const

/**
 * Asks what is wrong with a result and reports it: 0 for the results of a photo search, 1 for an item. `about` names
 * it.
 */
export function useFeedback(
  feedbackType: OfficialFeedback['feedbackType'],
  about: () => Pick<OfficialFeedback, 'imageUrl' | 'keyword' | 'productId'>,
) {
  const { record: types, reload } = useRecord(checkPriceService.getFeedbackList)
  const { save } = useSave({
    send: ({ feedbackTypesId, otherFeedback }: FeedbackAnswer) =>
      checkPriceService.submitFeedback({
        feedbackType,
        ...about(),
        questionType: feedbackTypesId,
        otherContext: otherFeedback,
      }),
    successText: '感谢反馈',
    stays: true,
  })

  return async function report() {
    if (!types.value) await reload()
    const answer = await openFeedback(types.value?.[lists[feedbackType]] ?? [])
    if (answer) await save(answer)
  }
}
