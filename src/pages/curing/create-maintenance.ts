import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import { type MaintainListSelect, type NewMaintenance, MaintainStatus } from '@/models/maintain'
import { OrderType, areSameItems, mayBeSameItems } from '@/models/service-order'
import { createOnce } from '@/saving/create-once'
import { historyOf, isMadeSince } from '@/saving/origin'
import { refunded, toldDocument } from '@/saving/told-records'
import { maintainService } from '@/services/maintain'
import { yesterday } from '@/utils/day'
import { allRows } from '@/utils/request/all-rows'
import { quietly } from '@/utils/request/request'
import { maintainSections } from './sections'

const isStock = ({ customerId }: NewMaintenance) => !customerId

/** Begins work on an item, and only once: goods are known by their id, a customer's item by its photos. */
export const createMaintenance = createOnce<NewMaintenance, unknown>({
  kind: 'maintenance',
  tell: (sent, found) => toldDocument('养护单', found ?? sent),
  send: (form) => (isStock(form) ? maintainService.addStockMaintain(form) : maintainService.addExternalMaintain(form)),
  async *find({ products }, ask, since, isNew) {
    const [sent] = products
    const query = {
      type: 'id' in sent! ? OrderType.STOCK : OrderType.CUSTOMER,
      status: 0, // the order is known whatever has become of it: a colleague may have finished the work
      sort: 1,
      keyWords: '',
      select: { ...toSelect<MaintainListSelect>(maintainSections(), {}), createStartTime: yesterday(since) },
    }
    const rows = allRows((paging) => quietly(() => maintainService.loadMaintainList({ ...paging, ...query })))
    for await (const row of rows) {
      const { id } = row
      const isOver = row.maintainStatus === MaintainStatus.CANCELLED
      const mayBeIt =
        'id' in sent! ? !isOver && isMadeSince(row.createTime, since) : mayBeSameItems(products, [row.products])
      if (!isNew({ id }) || !mayBeIt) continue
      // The list shows neither the item's id nor all photos, so that each order has to be loaded.
      const [order, [beginning]] = await Promise.all([
        ask(() => maintainService.loadMaintainDetail({ id })),
        historyOf(() => maintainService.loadMaintainRecord({ id, pageIndex: -1 })),
      ])
      if ('id' in sent! ? order.products[0]?.id !== sent.id : !areSameItems(products, order.products)) continue
      // This history has the employee where others have a label.
      const origin = { id, maker: beginning?.contents[0]?.label, time: beginning?.operateTime }
      // What a customer has paid may lie in his wallet.
      yield { found: order, ...origin, ...(isOver && { isOver, news: refunded() }) }
    }
  },
})
