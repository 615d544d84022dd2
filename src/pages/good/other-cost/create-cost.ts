import { notesOf, toldEntry } from '@/models/finance'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import { isHidden } from '@/models/hidden'
import { isSameId } from '@/models/source-item'
import { type Ask, createOnce, hasAmount, sameEntry } from '@/saving/old-create-once'
import { withOrigin } from '@/saving/origin'
import { goodService } from '@/services/good'

/** The costs of an item that were entered by hand; null if the user may not see them. */
async function costsOf(id: string, ask: Ask) {
  const { otherCost, otherCostData = [] } = await ask(goodService.getGoodOtherCostSummary({ id }))
  return isHidden(otherCost) ? null : otherCostData.filter(({ type }) => type === 1)
}

/**
 * Adds a cost to an item, once: a lost one is recognised by its type, amount, day, remark and account, unless a colleague has
 * corrected them.
 */
export const createCost = createOnce<OtherCostForm, unknown>({
  kind: 'otherCost',
  subject: ({ productId, typeId }) => [productId, typeId],
  send: (cost) => goodService.addGoodOtherCost(cost),
  list: async ({ productId }, ask) => (await costsOf(productId!, ask)) ?? [],
  async *find(sent, ask, _, isNew) {
    const { productId, typeId, amount, date } = sent
    const rows = await costsOf(productId, ask)
    if (!rows) return yield null
    const costs = await Promise.all(rows.filter(isNew).map(({ id }) => ask(goodService.getGoodOtherCostDetail({ id }))))
    const isLike = ({ found: cost }: { found: OtherCost }) =>
      isSameId(cost.type?.id, typeId) &&
      hasAmount(cost.amount, amount) &&
      cost.date === date &&
      notesOf(cost) === notesOf(sent)
    const historyOf = ({ id }: { id: string }) =>
      goodService.getGoodOtherCostRecord({ id, pageIndex: 1, pageSize: 100 })
    const found = await withOrigin(costs.filter(isNew), historyOf)
    yield* found.filter(isLike)
    yield* found.filter(({ isChanged }) => isChanged)
  },
  question: (_, sent) => sameEntry('成本', toldEntry(sent)),
})
