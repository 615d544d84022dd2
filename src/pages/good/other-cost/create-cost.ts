import { notesOf, toldEntry } from '@/models/finance'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import { isHidden } from '@/models/hidden'
import { isSameId } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { historyOf } from '@/saving/origin'
import { goodService } from '@/services/good'
import { compare } from '@/utils/money'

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
  async *find(sent, ask, _, isNew) {
    const { otherCost, otherCostData = [] } = await ask(() =>
      goodService.getGoodOtherCostSummary({ id: sent.productId }),
    )
    if (isHidden(otherCost)) return yield null
    const rows = otherCostData.filter((cost) => cost.type === 1 && isNew(cost)) // entered by hand
    const load = ({ id }: { id: string }) =>
      Promise.all([
        ask(() => goodService.getGoodOtherCostDetail({ id })),
        historyOf(() => goodService.getGoodOtherCostRecord({ id, pageIndex: 1, pageSize: 100 })),
      ])
    for (const [found, [entering, ...changes]] of await Promise.all(rows.map(load))) {
      const origin = { found, id: found.id, maker: found.creator, time: entering?.operateTime }
      if (isLike(found, sent)) yield origin
      else if (changes.length) yield { ...origin, news: `后改为${toldEntry(found)}` }
    }
  },
})
