import { type DepositMatchPayload, type DepositMatchRow, SourcingState } from '@/models/sourcing'
import { cancelledSince, createOnce, goodsOf, hasAmount, isMadeSince, sameDocument } from '@/saving/create-once'
import { wasKnown } from '@/saving/known-records'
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
 * Creates a sourcing order, once: a lost one is recognised by name and amounts, or else as the only one that the customer
 * has got since, because a colleague may have corrected them. The customer's next one is asked about, because the name may
 * be typed another way.
 */
export const createSourcing = createOnce({
  kind: 'sourcing',
  subject: ({ customerId }: DepositMatchPayload) => customerId,
  send: (form) => orderService.serverFindGood(form),
  idOf: ({ id }) => id,
  async find(sent, ask, since) {
    const { list } = await ask(
      orderService.getFindGoodList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: null, timeSort: 1 }, // a colleague may have found the item already
        select: { ...toSourcingSelect({}), customerId: [sent.customerId] },
      }),
    )
    const lately = list.filter((row) => isMadeSince(row.createTime, since) && !wasKnown(row.id, since))
    const alike = lately.filter((row) => isSame(row, sent))
    const isCancelled = ({ matchStatus }: DepositMatchRow) => matchStatus === SourcingState.CANCELLED
    const found = alike.find((row) => !isCancelled(row)) ?? alike[0] ?? lately[0]
    if (!found) return
    const { id, showCode } = await ask(orderService.getFindGoodDetail({ id: found.id }))
    const order = { id, showCode, ...goodsOf(found) }
    return isCancelled(found) ? cancelledSince('找货单', order) : order
  },
  question: sameDocument('找货单', '不是，继续新增'),
})
