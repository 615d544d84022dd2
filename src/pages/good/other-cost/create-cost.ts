import { notesOf } from '@/models/finance'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import { isHidden } from '@/models/hidden'
import { createOnce, hasAmount } from '@/saving/create-once'
import { ownOf } from '@/saving/origin'
import { goodService } from '@/services/good'

/**
 * Adds a cost to an item, once: a lost one is recognised by its type, amount, day, remark and account, unless a colleague has
 * corrected them.
 */
export const createCost = createOnce<OtherCostForm, unknown>({
  kind: 'otherCost',
  subject: ({ productId, typeId }) => [productId, typeId],
  send: (cost) => goodService.addGoodOtherCost(cost),
  async *find(sent, ask) {
    const { productId, typeId, amount, date } = sent
    const { otherCost, otherCostData = [] } = await ask(goodService.getGoodOtherCostSummary({ id: productId }))
    if (isHidden(otherCost)) return yield null
    const entered = otherCostData.filter(({ type }) => type === 1)
    const costs = await Promise.all(entered.map(({ id }) => ask(goodService.getGoodOtherCostDetail({ id }))))
    const isLike = (cost: OtherCost) =>
      cost.type?.id === typeId &&
      hasAmount(cost.amount, amount) &&
      cost.date === date &&
      notesOf(cost) === notesOf(sent)
    const own = await ownOf(costs, ({ id }) => goodService.getGoodOtherCostRecord({ id, pageIndex: 1, pageSize: 100 }))
    yield* own.filter(({ found }) => isLike(found))
    yield* own.filter(({ isChanged }) => isChanged)
  },
  question(found) {
    const cost = (found ?? {}) as Partial<OtherCost> // without an amount, if only the late answer is known
    const { type, amount, date } = cost
    const named = amount ? `（${[type?.name, `¥${amount}`, notesOf(cost), date].filter(Boolean).join('，')}）` : ''
    return {
      title: '成本可能已保存',
      message: `上次提交没有收到结果，但该商品的成本${named}已经保存，是同一笔吗？`,
      cancelText: '不是，继续保存',
      confirmText: '是同一笔',
    }
  },
})
