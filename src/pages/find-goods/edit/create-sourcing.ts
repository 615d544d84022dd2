import { collectionNews } from '@/models/collection'
import { hasAmount } from '@/models/hidden'
import { type DepositMatch, type DepositMatchPayload, type DepositMatchRow, SourcingState } from '@/models/sourcing'
import { createOnce } from '@/saving/create-once'
import { historyOf, isMadeSince, isUntouched } from '@/saving/origin'
import { refunded, toldDocument } from '@/saving/told-records'
import { orderService } from '@/services/order'
import { toSourcingSelect } from '../sections'

const isLike = (
  { products: [wanted] }: DepositMatchRow,
  { productInfo, depositAmount, budgetAmount }: DepositMatchPayload,
) =>
  wanted?.productInfo.name === productInfo.name &&
  hasAmount(wanted.depositPrice, depositAmount) &&
  hasAmount(wanted.budgetAmount, budgetAmount)

/** What has become of an order since it was sent. */
function newsOf({ matchStatus, products }: DepositMatchRow, isCorrected: boolean) {
  if (matchStatus === SourcingState.CANCELLED) return { isOver: true, news: refunded() }
  return isCorrected ? { news: toldDocument('后改为', { products, price: products[0]?.budgetAmount }) } : {}
}

/**
 * Creates a sourcing order, once: a lost one is recognised by name and amounts, or else as one that the customer has got
 * since and a colleague has corrected.
 */
export const createSourcing = createOnce<DepositMatchPayload, Pick<DepositMatch, 'id' | 'showCode'>>({
  kind: 'sourcing',
  tell: ({ productInfo, budgetAmount }, found) =>
    toldDocument('找货单', { ...found, products: [productInfo], price: budgetAmount }),
  send: (form) => orderService.serverFindGood(form),
  idOf: ({ id }) => id,
  async *find(sent, ask, since, isNew) {
    const { list } = await ask(() =>
      orderService.getFindGoodList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: null, timeSort: 1 }, // a colleague may have found the item already
        select: { ...toSourcingSelect({}), customerId: [sent.customerId] },
      }),
    )
    const lately = list.filter((row) => isNew(row) && isMadeSince(row.createTime, since))
    const alike = lately.filter((row) => isLike(row, sent))
    for (const row of alike.length ? alike : lately) {
      const isCorrected = !alike.length
      const history = isCorrected ? await historyOf(() => orderService.findGoodRecord({ id: row.id })) : []
      if (isUntouched(history)) continue // it is as it was entered: another wish
      const { id, showCode, receivablesInfo } = await ask(() => orderService.getFindGoodDetail({ id: row.id }))
      const origin = { id, maker: undefined, time: row.createTime }
      const news = collectionNews(receivablesInfo, sent.receiptInfo)
      yield { found: { id, showCode }, ...origin, news, ...newsOf(row, isCorrected) }
    }
  },
})
