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
import { lacksDeposit } from '@/models/order/lines'
import { hasDeposit } from '@/models/order/price'
import type { SaleOrder } from '@/models/order/record'
import { isCancelled, isKept } from '@/models/order/states'
import type { BookedOrder } from '@/models/reservation'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { add, compare } from '@/utils/money'
import { quietly } from '@/utils/request/request'
import type { ApiResponse } from '@/utils/request/types'

/** An order with what is open between the shop and its customer, over all documents that belong to it. */
export type OrderWithMoney = SaleOrder & {
  open: string
  /** What counts for the order itself of what the customer has paid too much for the rest: 0 or below. */
  credit: string
  /** What is open of each exchange, and what counts for it: see `openParts`. */
  exchanges: { id: string; open: string; credit: string }[]
  /** What the wallet has paid of it. */
  fromWallet: string
  /** A part of the deposit is missing, but the user may not see how much. */
  lacksUnknown: boolean
}

const loadExchanges = ({ afterSales = [] }: SaleOrder) =>
  Promise.all(
    afterSales
      .filter(({ afterSalesType }) => afterSalesType === AfterSaleKind.EXCHANGE)
      .map(({ id }) => afterSaleService.getAfterSaleDetail({ id })),
  )

/**
 * What is open of a sale and its exchanges, apart from a deposit. A sale that the user may not see counts as paid, and
 * nobody pays any more for goods that have all come back.
 */
async function loadOpen(id: string) {
  const { data: order } = await quietly(() => orderService.getOrderDetail({ id }))
  if (!order || isCancelled(order)) return '0'
  const exchanges = await quietly(() => loadExchanges(order))
  const open = openMoney(
    order,
    exchanges.flatMap(({ data }) => data ?? []),
  )
  return isKept(order) || compare(open, 0) < 0 ? open : '0'
}
/** A reservation or a sourcing order. */
interface Deposit {
  receivablesInfo?: GivenCollection
  /** Its goods, with the sales that have billed them. */
  details?: { id?: string }[]
}
/** What is open of a deposit and of each of its sales, of which one may be known. */
export async function loadAmounts(
  { receivablesInfo, details = [] }: Deposit,
  known?: OpenAmount,
): Promise<OpenAmount[]> {
  const sales = new Set([...details, { id: known?.id }].flatMap(({ id }) => id || []))
  return Promise.all([
    { open: openIn(receivablesInfo) },
    ...[...sales].map(async (id) => (id === known?.id ? known : { id, open: await loadOpen(id) })),
  ])
}
/** The deposit with what is open of it once what was paid too much for its sales counts, too. */
const withShare = <Document extends Deposit>(deposit: Document, amounts: OpenAmount[]): Document => {
  const { receivablesInfo } = deposit
  const receivable = add(paidOf(receivablesInfo), shareOf(amounts).open)
  return { ...deposit, receivablesInfo: { ...receivablesInfo, receivable } }
}
/** Loads a reservation for its goods that are still reserved. */
export async function loadReservation(id: string): Promise<ApiResponse<BookedOrder>> {
  const { data, ...answer } = await orderService.getReserveDetail({ id })
  return { ...answer, data: data && withShare(data, await loadAmounts(data)) }
}

/** The document with the deposit. Who may not see it gets no answer. */
async function loadDeposit({ bookedOrder, depositMatch }: SaleOrder) {
  const [booked, matched] = [bookedOrder?.id, depositMatch?.id]
  if (!booked && !matched) return
  const { data } = await quietly(() =>
    booked ? orderService.getReserveDetail({ id: booked }) : orderService.getFindGoodDetail({ id: matched! }),
  )
  return data ?? undefined
}

/** Adds to an order what its exchanges and its deposit say, of which most orders have none. */
export async function withMoney(order: SaleOrder): Promise<ApiResponse<OrderWithMoney>> {
  const lacks = hasDeposit(order) && lacksDeposit(order.products)
  const [deposit, exchanges] = await Promise.all([loadDeposit(order), loadExchanges(order)])
  const failed = exchanges.find(({ data }) => !data)
  if (failed) return { ...failed, data: null }
  const cases = exchanges.map(({ data }) => data!)
  const amounts = await loadAmounts(deposit ?? {}, { id: order.id, open: openMoney(order, cases) })
  const { open, credit } = shareOf(amounts, order.id)
  const shared = deposit && withShare(deposit, amounts)
  const missing = shared ? openDeposit(shared, order.depositAmount) : '0'
  const [own, ...parts] = openParts(order, cases, credit)
  return {
    code: 200,
    msg: '',
    data: {
      ...order,
      open: compare(missing, 0) > 0 ? add(open, missing) : open,
      credit: own!.credit,
      exchanges: parts.map((part, at) => ({ id: cases[at]!.id, ...part })),
      fromWallet: walletPaid(order, shared),
      lacksUnknown: lacks && !deposit,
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
