import { allRows } from '@/hooks/all-rows'
import { useCreateOnce } from '@/hooks/create-once'
import type { AppraisalOrder, NewAppraisal } from '@/models/authenticate'
import { OrderType } from '@/models/service-order'
import { authenticateService } from '@/services/authenticate'

/** Begins an appraisal, and only once: goods are known by their ids, what a customer has brought by its names and its owner. */
export function useCreateAppraisal(type: number) {
  const isStock = type === OrderType.STOCK
  /** The same for the same items, in whatever order. */
  const keyOf = (products: readonly { id?: string; name?: string }[]) =>
    products
      .map(({ id, name }) => (isStock ? id : name))
      .sort()
      .join()
  return useCreateOnce<NewAppraisal, unknown>({
    send: isStock ? authenticateService.addStockAppraisal : authenticateService.addExternalAppraisal,
    async find({ status, products, customer, startTime }) {
      const query = { type, status, sort: 1, keyWords: '', select: { createStartTime: startTime } }
      for await (const row of allRows((paging) => authenticateService.getAppraisalList({ ...paging, ...query }))) {
        if (keyOf(row.products) !== keyOf(products)) continue
        const { id } = row
        const order = (await authenticateService.getAppraisalDetail({ id })).data
        if (order && (isStock || order.customer?.id === customer)) return order
      }
    },
    question: (order) => ({
      title: '鉴定单可能已创建',
      message: `上次提交没有收到结果，已有商品相同的鉴定单 ${(order as AppraisalOrder).showCode}，是同一单吗？`,
      cancelText: '不是，继续新增',
      confirmText: '是同一单',
    }),
  })
}
