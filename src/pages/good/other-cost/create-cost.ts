import { notesOf, toldEntry } from '@/models/finance'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import { isHidden } from '@/models/hidden'
import { isSameId } from '@/models/source-item'
import { type Ask, createOnce } from '@/saving/create-once'
import { historyOf } from '@/saving/origin'
import { goodService } from '@/services/good'
import { compare } from '@/utils/money'

/** The costs of an item that were entered by hand; null if the user may not see them. */
async function costsOf({ productId }: Partial<OtherCostForm>, ask: Ask) {
  const { otherCost, otherCostData = [] } = await ask(() => goodService.getGoodOtherCostSummary({ id: productId! }))
  return isHidden(otherCost) ? null : otherCostData.filter(({ type }) => type === 1)
}
const isLike = (cost: OtherCost, sent: OtherCostForm) =>
  isSameId(cost.type?.id ?? sent.typeId, sent.typeId) &&
  compare(cost.amount, sent.amount) === 0 &&
  cost.date === sent.date &&
  notesOf(cost) === notesOf(sent)

/** Adds a cost to an item, once. */
export const createCost = createOnce<OtherCostForm, unknown>({
  kind: 'otherCost',
  owner: 'productId',
  tell: (sent) => `成本（${toldEntry(sent)}）`,
  send: (cost) => goodService.addGoodOtherCost(cost),
  list: async (form, ask) => (await costsOf(form, ask)) ?? [],
  async *find(sent, ask, _, isNew) {
    const rows = await costsOf(sent, ask)
    if (!rows) return yield null
    const load = ({ id }: { id: string }) =>
      Promise.all([
        ask(() => goodService.getGoodOtherCostDetail({ id })),
        historyOf(() => goodService.getGoodOtherCostRecord({ id, pageIndex: 1, pageSize: 100 })),
      ])
    for (const [found, [entering, ...changes]] of await Promise.all(rows.filter(isNew).map(load))) {
      const origin = { found, id: found.id, maker: found.creator, time: entering?.operateTime }
      if (isLike(found, sent)) yield origin
      else if (changes.length) yield { ...origin, news: `后改为${toldEntry(found)}` }
    }
  },
})
