import { allRows } from '@/hooks/all-rows'
import { createOnce, numberOf } from '@/hooks/create-once'
import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import { type NewMaintenance, MaintainStatus } from '@/models/maintain'
import { OrderType } from '@/models/service-order'
import { maintainService } from '@/services/maintain'
import { yesterday } from '@/utils/day'
import { maintainSections } from './sections'

const isStock = ({ customerId }: NewMaintenance) => !customerId

/**
 * Begins work on an item, and only once: goods are known by their id, a customer's item by its name and its owner. His
 * next one is asked about, because it may be named another way.
 */
export const createMaintenance = createOnce({
  kind: 'maintenance',
  subject: ({ customerId, products: [sent] }: NewMaintenance) => ('id' in sent! ? sent.id : customerId),
  send: (form) => (isStock(form) ? maintainService.addStockMaintain(form) : maintainService.addExternalMaintain(form)),
  async find({ customerId, products: [sent] }, ask, since): Promise<unknown> {
    const query = {
      type: 'id' in sent! ? OrderType.STOCK : OrderType.CUSTOMER,
      status: MaintainStatus.WAITING,
      sort: 1,
      keyWords: '',
      select: { ...toSelect(maintainSections(), {}), createStartTime: yesterday(since) },
    }
    for await (const { id, products } of allRows((paging) =>
      maintainService.loadMaintainList({ ...paging, ...query }),
    )) {
      if ('name' in sent! && sent.name !== products.name) continue
      // The list shows neither the item's id nor the customer, so that each order has to be loaded.
      const order = await ask(maintainService.loadMaintainDetail({ id }))
      if ('id' in sent! ? order.products[0]?.id === sent.id : order.customer?.id === customerId) return order
    }
  },
  question: (order) => ({
    title: '养护单可能已创建',
    message: `上次提交没有收到结果，但养护单${numberOf(order)} 已经生效，是同一单吗？`,
    cancelText: '不是，继续新增',
    confirmText: '是同一单',
  }),
})
