import type { ChatImageSearch } from '@/models/check-market'
import { imService } from '@/services/im'
import { inDays, today } from '@/utils/day'

/** Similar pictures that dealers have lately sent to their group, and the words that belong to them. */
export const findGroupPictures = (imgUrl: string, words: Pick<ChatImageSearch, 'KeyWords' | 'keyWords'>) =>
  imService.searchAliCloudImages({
    score: 70,
    imgUrl,
    ...words,
    intAttr2Operator: 4,
    startTime: inDays(-30),
    endTime: today(),
  })
