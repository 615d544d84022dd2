import { type AppraisalOrder, type NewAppraisal, isAppraisalCancelled, isAppraised } from '@/models/authenticate'
import { OrderType, areSameItems, mayBeSameItems } from '@/models/service-order'
import { allRows } from '@/saving/all-rows'
import { cancelledSince, createOnce, sameDocument } from '@/saving/old-create-once'
import { madeAt } from '@/saving/origin'
import { authenticateService } from '@/services/authenticate'
import { yesterday } from '@/utils/day'

const isStock = ({ customer }: NewAppraisal) => !customer
const idsIn = (products: readonly { id?: string; name?: string }[]) => products.map(({ id }) => id).sort()

/** Begins an appraisal, and only once. A customer's next one is asked about: its items may be named another way. */
export const createAppraisal = createOnce({
  kind: 'appraisal',
  subject: (form: NewAppraisal) => form.customer ?? idsIn(form.products),
  send: (form) =>
    isStock(form) ? authenticateService.addStockAppraisal(form) : authenticateService.addExternalAppraisal(form),
  async *find(form, ask, since) {
    const byId = isStock(form)
    const query = {
      type: byId ? OrderType.STOCK : OrderType.CUSTOMER,
      sort: 1,
      keyWords: '',
      select: { createStartTime: [form.startTime, yesterday(since)].sort()[0] },
    }
    for await (const row of allRows((paging) => authenticateService.getAppraisalList({ ...paging, ...query }))) {
      // Goods are known by their ids, what a customer has brought by its photos.
      const hasItems = byId
        ? idsIn(row.products).join() === idsIn(form.products).join()
        : mayBeSameItems(form.products, row.products)
      if (!hasItems || (byId && isAppraisalCancelled(row))) continue // what a customer has paid may lie in his wallet
      const order = await ask(authenticateService.getAppraisalDetail({ id: row.id }))
      if (!byId && !areSameItems(form.products, order.products)) continue
      const { id } = row
      const time = await madeAt(() => authenticateService.getAppraisalRecord({ id, pageIndex: 1, pageSize: 100 }))
      const found = isAppraisalCancelled(row) ? cancelledSince('鉴定单', order) : order
      yield { found, id, maker: undefined, time }
    }
  },
  question(found) {
    // The goods may have had one before, on the same day.
    const isOver = !!found && isAppraised(found as AppraisalOrder)
    return sameDocument(isOver ? '已完成的鉴定单' : '鉴定单', '不是，继续新增')(found)
  },
})
