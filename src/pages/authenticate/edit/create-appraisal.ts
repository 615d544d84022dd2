import { type AppraisalListRow, type NewAppraisal, isAppraisalCancelled } from '@/models/authenticate'
import { OrderType, areSameItems, mayBeSameItems } from '@/models/service-order'
import { isSameId } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { madeAt } from '@/saving/origin'
import { refunded, toldDocument } from '@/saving/told-records'
import { authenticateService } from '@/services/authenticate'
import { yesterday } from '@/utils/day'
import { allRows } from '@/utils/request/all-rows'
import { quietly } from '@/utils/request/request'

const isStock = ({ customer }: NewAppraisal) => !customer
/** Only one appraisal of an item can run: that of a colleague, who stands for it himself, keeps the user's from being saved. */
const isByOther = ({ initiator }: AppraisalListRow, sent: NewAppraisal) =>
  !!initiator && !!sent.initiator && !isSameId(initiator.id, sent.initiator)
const idsIn = (products: readonly { id?: string; name?: string }[]) => products.map(({ id }) => id).sort()

/** Begins an appraisal, and only once: goods are known by their ids, what a customer has brought by its photos. */
export const createAppraisal = createOnce<NewAppraisal, unknown>({
  kind: 'appraisal',
  tell: (sent, found) => toldDocument('鉴定单', found ?? sent),
  send: (form) =>
    isStock(form) ? authenticateService.addStockAppraisal(form) : authenticateService.addExternalAppraisal(form),
  async *find(sent, ask, since, isNew) {
    const byId = isStock(sent)
    const query = {
      type: byId ? OrderType.STOCK : OrderType.CUSTOMER,
      sort: 1,
      keyWords: '',
      select: { createStartTime: [sent.startTime, yesterday(since)].sort()[0] },
    }
    const rows = allRows((paging) => quietly(() => authenticateService.getAppraisalList({ ...paging, ...query })))
    for await (const row of rows) {
      const { id, products } = row
      const isOver = isAppraisalCancelled(row)
      const mayBeIt = byId
        ? !isOver && !isByOther(row, sent) && idsIn(products).join() === idsIn(sent.products).join()
        : mayBeSameItems(sent.products, products)
      if (!isNew(row) || !mayBeIt) continue
      const [order, time] = await Promise.all([
        ask(() => authenticateService.getAppraisalDetail({ id })),
        madeAt(() => authenticateService.getAppraisalRecord({ id, pageIndex: 1, pageSize: 100 })),
      ])
      if (!byId && !areSameItems(sent.products, order.products)) continue
      // What a customer has paid may lie in his wallet.
      yield { found: order, id, maker: undefined, time, ...(isOver && { isOver, news: refunded() }) }
    }
  },
})
