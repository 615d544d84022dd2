import { useCreateOnce } from '@/hooks/create-once'
import { type MaintainListRow, type MaintainOrder, type NewMaintenance, MaintainStatus } from '@/models/maintain'
import { OrderType } from '@/models/service-order'
import { maintainService } from '@/services/maintain'
import { compare } from '@/utils/money'

const latest = { pageIndex: 1, pageSize: 20, status: MaintainStatus.WAITING, sort: 1 }

/** Begins work on an item, and only once: goods are known by their id, a customer's item by its name, its owner and its price. */
export function useCreateMaintenance(type: number) {
  const isStock = type === OrderType.STOCK
  const isSimilar = ({ products, totalIncome }: MaintainListRow, { hasIncome, products: [sent] }: NewMaintenance) =>
    'name' in sent!
      ? products.name === sent.name && compare(totalIncome, (hasIncome === 1 && sent.income) || 0) === 0
      : products.id === sent!.id

  return useCreateOnce<NewMaintenance, unknown>({
    send: isStock ? maintainService.addStockMaintain : maintainService.addExternalMaintain,
    async find(sent) {
      const { data } = await maintainService.loadMaintainList({ ...latest, type })
      const similar = data?.list.filter((row) => isSimilar(row, sent)) ?? []
      for (const { id } of similar) {
        const order = (await maintainService.loadMaintainDetail({ id })).data
        if (order && (isStock || order.customer?.id === sent.customerId)) return order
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
