import { createOnce, hasAmount } from '@/hooks/create-once'
import type { OtherCostForm } from '@/models/good/other-cost'
import { isHidden } from '@/models/rights'
import { goodService } from '@/services/good'

/** Adds a cost to an item, once: a lost one is recognised by its type, amount and day. */
export const createCost = createOnce({
  kind: 'otherCost',
  subject: ({ productId, typeId }: OtherCostForm) => [productId, typeId],
  send: (cost) => goodService.addGoodOtherCost(cost),
  async find({ productId, typeId, amount, date }, ask): Promise<unknown> {
    const { otherCost, otherCostData = [] } = await ask(goodService.getGoodOtherCostSummary({ id: productId }))
    if (isHidden(otherCost)) return null
    const alike = otherCostData.filter((cost) => cost.type === 1 && hasAmount(cost.amount, amount))
    const costs = await Promise.all(alike.map(({ id }) => ask(goodService.getGoodOtherCostDetail({ id }))))
    return costs.find((cost) => cost.type?.id === typeId && cost.date === date)
  },
  question: () => ({
    title: '成本可能已保存',
    message: '上次提交没有收到结果，该商品已有分类、金额和日期相同的成本，是同一笔吗？',
    cancelText: '不是，继续保存',
    confirmText: '是同一笔',
  }),
})
