import { type DepositMatchPayload, type DepositMatchRow, SourcingState } from '@/models/sourcing'
import { cancelledSince, createOnce, goodsOf, hasAmount, sameDocument } from '@/saving/old-create-once'
import { historyOf, isMadeSince } from '@/saving/origin'
import { orderService } from '@/services/order'
import { toSourcingSelect } from '../sections'

const isSame = (
  { products: [wanted] }: DepositMatchRow,
  { productInfo, depositAmount, budgetAmount }: DepositMatchPayload,
) =>
  wanted?.productInfo.name === productInfo.name &&
  hasAmount(wanted.depositPrice, depositAmount) &&
  hasAmount(wanted.budgetAmount, budgetAmount)

/**
 * Creates a sourcing order, once: a lost one is recognised by name and amounts, or else as one that the customer has got
 * since and a colleague has corrected. The customer's next one is asked about, because the name may be typed another way.
 */
export const createSourcing = createOnce({
  kind: 'sourcing',
  subject: ({ customerId }: DepositMatchPayload) => customerId,
  send: (form) => orderService.serverFindGood(form),
  idOf: ({ id }) => id,
  async *find(sent, ask, since) {
    const { list } = await ask(
      orderService.getFindGoodList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: null, timeSort: 1 }, // a colleague may have found the item already
        select: { ...toSourcingSelect({}), customerId: [sent.customerId] },
      }),
    )
    const lately = list.filter(({ createTime }) => isMadeSince(createTime, since))
    const alike = lately.filter((row) => isSame(row, sent))
    for (const row of alike.length ? alike : lately) {
      const history = alike.length ? [] : await historyOf(() => orderService.findGoodRecord({ id: row.id }))
      if (history.length === 1) continue // it is as it was entered: another wish
      const { id, showCode } = await ask(orderService.getFindGoodDetail({ id: row.id }))
      const order = { id, showCode, ...goodsOf(row), price: row.products[0]?.budgetAmount }
      const found = row.matchStatus === SourcingState.CANCELLED ? cancelledSince('找货单', order) : order
      yield { found, id, maker: undefined, time: row.createTime }
    }
  },
  question: sameDocument('找货单', '不是，继续新增'),
})
