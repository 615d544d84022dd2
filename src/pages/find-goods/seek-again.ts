import { type Lock, type SaveOptions, useSave } from '@/hooks/save'
import { type DepositMatch, SourcingState } from '@/models/sourcing'
import { changeOnce, changedMeanwhile } from '@/saving/change-once'
import { orderService } from '@/services/order'
import { readTime } from '@/utils/day'

/** In ms. Lists may leave out the seconds of a time. */
const MINUTE = 60_000

/**
 * Gives up what was found for a sourcing order, and goes on looking. What a colleague has found since the order was
 * loaded stays linked: the customer may have been told of it.
 */
export const useSeekAgain = <Order extends Pick<DepositMatch, 'id' | 'findTime'>>(
  question: SaveOptions<unknown, Order>['question'],
  lock?: Lock,
) =>
  useSave(
    {
      question,
      send: ({ id, findTime = '' }: Order) =>
        changeOnce({
          kind: 'sourcing',
          load: () => orderService.getFindGoodDetail({ id }),
          isDone: ({ orderStatus }) => orderStatus === SourcingState.SEARCHING,
          send: (order) =>
            readTime(order.findTime ?? '')! - readTime(findTime)! >= MINUTE
              ? changedMeanwhile('sourcing', '同事刚刚已重新找货，并关联了其他商品，请核对后再操作')
              : orderService.againFindGood({ id }),
        }),
      stays: true,
    },
    lock,
  )
