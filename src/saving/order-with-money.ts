import { AfterSaleKind } from '@/models/after-sale'
import type { GivenCollection } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import type { Price } from '@/models/good/record'
import { HIDDEN, isHidden } from '@/models/hidden'
import {
  type OpenAmount,
  openDeposit,
  openIn,
  openMoney,
  openParts,
  paidOf,
  shareOf,
  tooMuchOf,
  walletPaid,
} from '@/models/open-money'
import { lacksDeposit } from '@/models/order/lines'
import { hasDeposit } from '@/models/order/price'
import type { SaleOrder } from '@/models/order/record'
import { isCancelled, isKept } from '@/models/order/states'
import type { BookedOrder } from '@/models/reservation'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { add, compare, multiply } from '@/utils/money'
import { isGone } from '@/utils/request/codes'
import { ifAllowed, inSteps } from '@/utils/request/request'
import { RequestFailure } from '@/utils/request/transport'
import type { ApiResponse } from '@/utils/request/types'

/** An order with what is open between the shop and its customer, over all documents that belong to it. */
export type OrderWithMoney = SaleOrder & {
  open: string
  /** What counts for the order itself of what the customer has paid too much for the rest: 0 or below, or hidden. */
  credit: string
  /** What is open of each exchange, and what counts for it: see `openParts`. */
  exchanges: { id: string; open: string; credit: string }[]
  /** What is missing of its deposit. */
  openDeposit: Price
  /** What the wallet has paid of it. */
  fromWallet: string
  /** Why the user can't know what the customer gets back; empty if he can. */
  unknown: string
}

/** Loads a document that belongs to another one; null if the user may not see it, or if it was deleted. */
export async function loadRelated<Document>(load: () => Promise<ApiResponse<Document>>) {
  const answer = await ifAllowed(load)
  if (!answer.data && !isGone(answer)) throw new RequestFailure(answer.code, answer.msg)
  return answer.data
}

/** The exchanges of a sale's goods. `unseen`: the user may not see one of them. */
async function loadExchanges({ afterSales = [] }: SaleOrder) {
  const found = await Promise.all(
    afterSales
      .filter(({ afterSalesType }) => afterSalesType === AfterSaleKind.EXCHANGE)
      .map(({ id }) => loadRelated(() => afterSaleService.getAfterSaleDetail({ id }))),
  )
  return { exchanges: found.flatMap((exchange) => exchange ?? []), unseen: found.includes(null) }
}

/** What is open of a sale and its exchanges, apart from a deposit. Nobody pays any more for goods that have all come back. */
async function loadOpen(id: string): Promise<OpenAmount> {
  const step = inSteps()
  const order = await loadRelated(() => orderService.getOrderDetail({ id }))
  if (!order || isCancelled(order)) return { id, open: '0', unseen: !order }
  const { exchanges, unseen } = await step(() => loadExchanges(order))
  const open = openMoney(order, exchanges)
  return { id, open: isKept(order) ? open : tooMuchOf(open), unseen }
}
/** A reservation or a sourcing order. */
interface Deposit {
  receiptStatus?: number
  receivablesInfo?: GivenCollection
  /** Its goods, with the sales that have billed them. */
  details?: { id?: string }[]
  /** The only sale of a sourcing order. */
  orderNo?: string
}
/** What is open of a deposit, which may be `unseen`, and of each of its sales, of which one may be known. */
async function loadAmounts(
  { receivablesInfo, details = [], orderNo }: Deposit,
  known?: OpenAmount,
  unseen?: boolean,
): Promise<OpenAmount[]> {
  const sales = new Set([...details, { id: known?.id ?? orderNo }].flatMap(({ id }) => id || []))
  return Promise.all([
    { open: openIn(receivablesInfo), unseen },
    ...[...sales].map(async (id) => (id === known?.id ? known : loadOpen(id))),
  ])
}
/** The deposit with what is open of it once what was paid too much for its sales counts, too. */
const withShare = <Document extends Deposit>(deposit: Document, amounts: OpenAmount[]): Document => {
  const { receivablesInfo } = deposit
  if (receivablesInfo?.receivable === undefined) return deposit
  const receivable = add(paidOf(receivablesInfo), shareOf(amounts).open)
  return { ...deposit, receivablesInfo: { ...receivablesInfo, receivable } }
}
/** Why the user can't know what the customer gets back, if he may not see one of the documents. */
const reasonIn = (amounts: OpenAmount[]) =>
  amounts.some(({ unseen }) => unseen) ? '有您无权查看的关联单据，实际退款以系统计算为准' : ''
/** Loads a reservation for its goods that are still reserved; `unknown` as in `OrderWithMoney`. */
export async function loadReservation(id: string): Promise<ApiResponse<BookedOrder & { unknown: string }>> {
  const step = inSteps()
  const { data, ...answer } = await orderService.getReserveDetail({ id })
  if (!data) return { ...answer, data }
  const amounts = await step(() => loadAmounts(data))
  return { ...answer, data: { ...withShare(data, amounts), unknown: reasonIn(amounts) } }
}

/**
 * Whether a document was paid without the help of others. Its prices can't be changed then, so that nothing more is
 * collected for it.
 */
export const isPaidItself = ({ receiptStatus, receivablesInfo }: Pick<Deposit, 'receiptStatus' | 'receivablesInfo'>) =>
  receiptStatus === ReceiptType.Get && compare(openIn(receivablesInfo), 0) <= 0
/** Adds to a reservation or a sourcing order the `credit` for its deposit: see `shareOf`. */
export async function withCredit<Document extends Deposit>(
  answering: Promise<ApiResponse<Document>>,
): Promise<ApiResponse<Document & { credit?: string }>> {
  const step = inSteps()
  const { data, ...answer } = await answering
  if (!data || isPaidItself(data)) return { ...answer, data }
  const amounts = await step(() => loadAmounts(data))
  return { ...answer, data: { ...data, credit: shareOf(amounts).credit } }
}

/** The document with the deposit; null if the user may not see it. */
async function loadDeposit({ bookedOrder, depositMatch }: SaleOrder) {
  const [booked, matched] = [bookedOrder?.id, depositMatch?.id]
  if (booked) return loadRelated(() => orderService.getReserveDetail({ id: booked }))
  return matched ? loadRelated(() => orderService.getFindGoodDetail({ id: matched })) : undefined
}

/** What the order's goods have of the deposit. Those that came back count, because the order's own part was waived first. */
const depositOf = ({ products }: SaleOrder) =>
  add(...products.map(({ depositPrice, count }) => multiply(isHidden(depositPrice) ? 0 : depositPrice, count)))

/** Adds to an order what its exchanges and its deposit say, of which most orders have none. */
export async function withMoney(order: SaleOrder): Promise<ApiResponse<OrderWithMoney>> {
  const step = inSteps()
  const lacks = hasDeposit(order) && lacksDeposit(order.products)
  const [deposit, { exchanges, unseen }] = await Promise.all([loadDeposit(order), loadExchanges(order)])
  const own = { id: order.id, open: openMoney(order, exchanges), unseen }
  const amounts = await step(() => loadAmounts(deposit ?? {}, own, deposit === null))
  const share = shareOf(amounts, order.id)
  const parts = openParts(order, exchanges, share.credit)
  // The server may say of some that they were paid, be it with a document that the user may not see.
  const open = isHidden(share.credit)
    ? add(...parts.map((part) => (isHidden(part.credit) ? part.open : '0')))
    : share.open
  const shared = deposit ? withShare(deposit, amounts) : undefined
  const missing = shared ? openDeposit(shared, depositOf(order)) : '0'
  return {
    code: 200,
    msg: '',
    data: {
      ...order,
      open: compare(missing, 0) > 0 ? add(open, missing) : open,
      credit: parts[0]!.credit,
      exchanges: exchanges.map(({ id }, at) => ({ id, ...parts[at + 1]! })),
      openDeposit: lacks && !deposit ? HIDDEN : missing,
      fromWallet: walletPaid(order, shared),
      unknown: lacks && !deposit ? '客户的定金未收齐，实际退款会扣除未收部分' : reasonIn(amounts),
    },
  }
}
export async function loadOrderWithMoney(id: string): Promise<ApiResponse<OrderWithMoney>> {
  const step = inSteps()
  const { data, ...answer } = await orderService.getOrderDetail({ id })
  return data ? step(() => withMoney(data)) : { ...answer, data }
}
