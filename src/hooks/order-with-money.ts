import {
  type OpenAmount,
  AfterSaleKind,
  openDeposit,
  openMoney,
  openParts,
  shareOf,
  walletPaid,
} from '@/models/after-sale'
import { type GivenCollection, openIn, paidOf } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import { lacksDeposit } from '@/models/order/lines'
import { hasDeposit } from '@/models/order/price'
import type { SaleOrder } from '@/models/order/record'
import { isCancelled, isKept } from '@/models/order/states'
import type { BookedOrder } from '@/models/reservation'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { add, compare, subtract } from '@/utils/money'
import { quietly } from '@/utils/request/request'
import type { ApiResponse } from '@/utils/request/types'
import { isGone } from './record'

/** An order with what is open between the shop and its customer, over all documents that belong to it. */
export type OrderWithMoney = SaleOrder & {
  open: string
  /** What counts for the order itself of what the customer has paid too much for the rest: 0 or below, or hidden. */
  credit: string
  /** What is open of each exchange, and what counts for it: see `openParts`. */
  exchanges: { id: string; open: string; credit: string }[]
  /** What the wallet has paid of it. */
  fromWallet: string
  /** Why the user can't know what the customer gets back; empty if he can. */
  unknown: string
}

const loadExchanges = ({ afterSales = [] }: SaleOrder) =>
  Promise.all(
    afterSales
      .filter(({ afterSalesType }) => afterSalesType === AfterSaleKind.EXCHANGE)
      .map(({ id }) => afterSaleService.getAfterSaleDetail({ id })),
  )

/** What is open of a sale and its exchanges, apart from a deposit. Nobody pays any more for goods that have all come back. */
async function loadOpen(id: string): Promise<OpenAmount> {
  const answer = await quietly(() => orderService.getOrderDetail({ id }))
  const order = answer.data
  if (!order && !isGone(answer)) throw new Error(answer.msg)
  if (!order || isCancelled(order)) return { id, open: '0', unseen: !order }
  const exchanges = await quietly(() => loadExchanges(order))
  const open = openMoney(
    order,
    exchanges.flatMap(({ data }) => data ?? []),
  )
  return { id, open: isKept(order) || compare(open, 0) < 0 ? open : '0' }
}
/** A reservation or a sourcing order. */
interface Deposit {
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
  const receivable = add(paidOf(receivablesInfo), shareOf(amounts).open)
  return { ...deposit, receivablesInfo: { ...receivablesInfo, receivable } }
}
const isUnseen = (amounts: OpenAmount[]) => amounts.some(({ unseen }) => unseen)
/** Loads a reservation for its goods that are still reserved. `unseen`: the user may not see one of its sales. */
export async function loadReservation(id: string): Promise<ApiResponse<BookedOrder & { unseen: boolean }>> {
  const { data, ...answer } = await orderService.getReserveDetail({ id })
  if (!data) return { ...answer, data }
  const amounts = await loadAmounts(data)
  return { ...answer, data: { ...withShare(data, amounts), unseen: isUnseen(amounts) } }
}

/** Adds to a reservation or a sourcing order what counts for its deposit: what was paid too much for its sales. */
export async function withCredit<Document extends Deposit>(
  answering: Promise<ApiResponse<Document>>,
): Promise<ApiResponse<Document & { credit?: string }>> {
  const { data, ...answer } = await answering
  if (!data || compare(openIn(data.receivablesInfo), 0) <= 0) return { ...answer, data }
  return { ...answer, data: { ...data, credit: shareOf(await loadAmounts(data)).credit } }
}

/** The document with the deposit; null if the user may not see it. */
async function loadDeposit({ bookedOrder, depositMatch }: SaleOrder) {
  const [booked, matched] = [bookedOrder?.id, depositMatch?.id]
  if (!booked && !matched) return
  const answer = await quietly(() =>
    booked ? orderService.getReserveDetail({ id: booked }) : orderService.getFindGoodDetail({ id: matched! }),
  )
  if (!answer.data && !isGone(answer)) throw new Error(answer.msg)
  return answer.data
}

/** Adds to an order what its exchanges and its deposit say, of which most orders have none. */
export async function withMoney(order: SaleOrder): Promise<ApiResponse<OrderWithMoney>> {
  const lacks = hasDeposit(order) && lacksDeposit(order.products)
  const [deposit, exchanges] = await Promise.all([loadDeposit(order), loadExchanges(order)])
  const failed = exchanges.find(({ data }) => !data)
  if (failed) return { ...failed, data: null }
  const cases = exchanges.map(({ data }) => data!)
  const own = openMoney(order, cases)
  const amounts = await loadAmounts(deposit ?? {}, { id: order.id, open: own }, deposit === null)
  // The server says that the order itself was paid, be it with a sale that the user may not see.
  const unpaid = openIn(order.receivablesInfo)
  const isPaidThere = isUnseen(amounts) && order.receiptStatus === ReceiptType.Get && compare(unpaid, 0) > 0
  const { open, credit } = isPaidThere
    ? { open: subtract(own, unpaid), credit: subtract(0, unpaid) }
    : shareOf(amounts, order.id)
  const shared = deposit ? withShare(deposit, amounts) : undefined
  const missing = shared ? openDeposit(shared, order.depositAmount) : '0'
  const [first, ...parts] = openParts(order, cases, credit)
  return {
    code: 200,
    msg: '',
    data: {
      ...order,
      open: compare(missing, 0) > 0 ? add(open, missing) : open,
      credit: first!.credit,
      exchanges: parts.map((part, at) => ({ id: cases[at]!.id, ...part })),
      fromWallet: walletPaid(order, shared),
      unknown:
        lacks && !deposit
          ? '客户的定金未收齐，实际退款会扣除未收部分'
          : isUnseen(amounts)
            ? '同一预订有您无权查看的单据，实际退款以系统计算为准'
            : '',
    },
  }
}
export async function loadOrderWithMoney(id: string): Promise<ApiResponse<OrderWithMoney>> {
  const { data, ...answer } = await orderService.getOrderDetail({ id })
  return data ? withMoney(data) : { ...answer, data }
}

/**
 * Loads an order for which money is collected, with the `credit` that counts for it. Who may not see its exchanges still
 * collects for it.
 */
export async function loadOrderToPay(
  id: string,
): Promise<ApiResponse<SaleOrder & Partial<Pick<OrderWithMoney, 'credit'>>>> {
  const answer = await orderService.getOrderDetail({ id })
  const whole = answer.data && (await quietly(() => withMoney(answer.data!)))
  return whole?.data ? whole : answer
}
