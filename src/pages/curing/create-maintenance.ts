import { allRows } from '@/hooks/all-rows'
import { useCreateOnce } from '@/hooks/create-once'
import { toSelect } from '@/layout-components/filtering/filter/filter-table'
import { type MaintainOrder, type NewMaintenance, MaintainStatus } from '@/models/maintain'
import { OrderType } from '@/models/service-order'
import { maintainService } from '@/services/maintain'
import { yesterday } from '@/utils/day'
import { maintainSections } from './sections'

/** Begins work on an item, and only once: goods are known by their id, a customer's item by its name and its owner. */
export function useCreateMaintenance(type: number) {
  const isStock = type === OrderType.STOCK
  return useCreateOnce<NewMaintenance, unknown>({
    send: isStock ? maintainService.addStockMaintain : maintainService.addExternalMaintain,
    async find({ customerId, products: [sent] }) {
      const query = {
        type,
        status: MaintainStatus.WAITING,
        sort: 1,
        keyWords: '',
        select: { ...toSelect(maintainSections(), {}), createStartTime: yesterday() },
      }
      for await (const { id, products } of allRows((paging) =>
        maintainService.loadMaintainList({ ...paging, ...query }),
      )) {
        if ('name' in sent! && sent.name !== products.name) continue
        // The list doesn't tell which item it is, nor whose.
        const order = (await maintainService.loadMaintainDetail({ id })).data
        if (order && ('id' in sent! ? order.products[0]?.id === sent.id : order.customer?.id === customerId))
          return order
      }
    },
    question: (order) => ({
      title: '养护单可能已创建',
      message: `上次提交没有收到结果，该商品已有待养护的养护单 ${(order as MaintainOrder).showCode}，是同一单吗？`,
      cancelText: '不是，继续新增',
      confirmText: '是同一单',
    }),
  })
}
