import type { PageRequest } from '@/hooks/paged-list'
import { SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'

/** The figures come with the rows. They are asked for by themselves only when a row has changed since. */
export function useRowsWithFigures() {
  const answers = new WeakMap<object, ReturnType<typeof orderService.getFindGoodList>>()
  function request(page: PageRequest) {
    const answer = orderService.getFindGoodList(page)
    answers.set(page, answer)
    return answer
  }
  async function summary(page: object) {
    const answer = answers.get(page) ?? orderService.getFindGoodList(page)
    answers.delete(page)
    const { data, ...rest } = await answer
    const isCancelled = (page as { shortcut?: { orderStatus?: unknown } }).shortcut?.orderStatus === SourcingState.CANCELLED
    return { ...rest, data: data && isCancelled ? { ...data, timeoutQuantity: '0' } : data }
  }
  return { request, summary }
}
