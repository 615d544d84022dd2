import type { OfficialFeedback, OfficialFeedbackType } from '@/models/check-price'
import { checkPriceService } from '@/services/check-price'
import { openForAnswer } from '@/shell'
import { useRecord } from './record'
import { useSave } from './save'

export interface FeedbackAnswer {
  feedbackTypesId: number
  /** Only of the type that asks for it. */
  otherFeedback?: string
}

/** Asks what is wrong with an answer of the official-price service. */
export const openFeedback = (types: OfficialFeedbackType[]) =>
  openForAnswer('pages/official-price/feedback/feedback', { source: types })

const lists = ['resultList', 'detailList'] as const

/** Asks what is wrong and tells the service: 0 with what a photo found, 1 with an item. `about` says which. */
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
