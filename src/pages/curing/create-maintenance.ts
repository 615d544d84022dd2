import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import { type MaintainListSelect, type NewMaintenance, MaintainStatus } from '@/models/maintain'
import { OrderType, areSameItems, mayBeSameItems } from '@/models/service-order'
import { allRows } from '@/saving/all-rows'
import { cancelledSince, createOnce, sameDocument } from '@/saving/old-create-once'
import { historyOf, isMadeSince } from '@/saving/origin'
import { maintainService } from '@/services/maintain'
import { yesterday } from '@/utils/day'
import { maintainSections } from './sections'

const isStock = ({ customerId }: NewMaintenance) => !customerId

/**
 * Begins work on an item, and only once: goods are known by their id, a customer's item by its photos. His next one is
 * asked about, because it may be named another way.
 */
export const createMaintenance = createOnce({
  kind: 'maintenance',
  subject: ({ customerId, products: [sent] }: NewMaintenance) => ('id' in sent! ? sent.id : customerId),
  send: (form) => (isStock(form) ? maintainService.addStockMaintain(form) : maintainService.addExternalMaintain(form)),
  async *find({ products }, ask, since) {
    const [sent] = products
    const query = {
      type: 'id' in sent! ? OrderType.STOCK : OrderType.CUSTOMER,
      status: 0, // the order is known whatever has become of it: a colleague may have finished the work
      sort: 1,
      keyWords: '',
      select: { ...toSelect<MaintainListSelect>(maintainSections(), {}), createStartTime: yesterday(since) },
    }
    for await (const row of allRows((paging) => maintainService.loadMaintainList({ ...paging, ...query }))) {
      const isCancelled = row.maintainStatus === MaintainStatus.CANCELLED
      // The same goods may have been maintained before; what a customer has paid may lie in his wallet.
      const mayBeIt =
        'id' in sent! ? !isCancelled && isMadeSince(row.createTime, since) : mayBeSameItems(products, [row.products])
      if (!mayBeIt) continue
      // The list shows neither the item's id nor all photos, so that each order has to be loaded.
      const order = await ask(maintainService.loadMaintainDetail({ id: row.id }))
      if ('id' in sent! ? order.products[0]?.id !== sent.id : !areSameItems(products, order.products)) continue
      const { id } = row
      const [beginning] = await historyOf(() => maintainService.loadMaintainRecord({ id, pageIndex: -1 }))
      const found = isCancelled ? cancelledSince('养护单', order) : order
      // This history has the employee where others have a label.
      yield { found, id, maker: beginning?.contents[0]?.label, time: beginning?.operateTime }
    }
  },
  question: sameDocument('养护单', '不是，继续新增'),
})
