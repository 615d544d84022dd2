import type { ChatImageSearch } from '@/models/check-market'
import { imService } from '@/services/im'
import { dayOf, today } from '@/utils/day'

function monthAgo() {
  const day = new Date()
  day.setDate(day.getDate() - 30)
  return dayOf(day)
}
/** Similar pictures that dealers have lately sent to their group, and the words that belong to them. */
export const findGroupPictures = (imgUrl: string, words: Pick<ChatImageSearch, 'KeyWords' | 'keyWords'>) =>
  imService.searchAliCloudImages({
    score: 70,
    imgUrl,
    ...words,
    intAttr2Operator: 4,
    startTime: monthAgo(),
    endTime: today(),
  })
