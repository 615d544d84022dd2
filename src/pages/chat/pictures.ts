import { ConversationType, SuperTargetId } from '@/models/chat'
import { imService } from '@/services/im'

const DAYS = 90

/** Pictures of a conversation next to a time: older ones with the latest first, newer ones with the earliest first. Time 0 is now. */
export const findPictures = ({
  targetId,
  keyWords = '',
  time,
  count,
  newer = false,
}: {
  targetId: string
  keyWords?: string
  time: number
  count: number
  newer?: boolean
}) =>
  imService.getImageHistory({
    conversationType: targetId === SuperTargetId ? ConversationType.group : ConversationType.private,
    targetId,
    keyWords,
    includeDays: DAYS,
    pageSize: count,
    orderbyAscending: !newer,
    pageIndex: time,
  })
