import { AfterSaleKind, openMoney, openParts, usedByOthers, walletPaid } from '@/models/after-sale'
import { openIn } from '@/models/collection'
import { lacksDeposit } from '@/models/order/lines'
import { hasDeposit } from '@/models/order/price'
import type { SaleOrder } from '@/models/order/record'
import { isKept } from '@/models/order/states'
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
 * What is open of a sale and its exchanges, apart from a deposit. Nothing is if all its goods have come back, or if the user
 * may not see it.
 */
export async function loadOpen(id: string) {
  const { data: order } = await quietly(() => orderService.getOrderDetail({ id }))
  if (!order || !isKept(order)) return '0'
  const exchanges = await quietly(() => loadExchanges(order))
  return openMoney(
    order,
    exchanges.flatMap(({ data }) => data ?? []),
  )
}
/**
 * Loads a reservation for one of its sales, or for the goods that are still reserved. What was paid too much for it counts
 * once: the part that the other sales need is due.
 */
export async function loadReservation(id: string, saleId?: string): Promise<ApiResponse<BookedOrder>> {
  const answer = await orderService.getReserveDetail({ id })
  const { receivablesInfo, details = [] } = answer.data ?? {}
  const tooMuch = openIn(receivablesInfo)
  const sales = details.flatMap((goods) => goods.id ?? [])
  if (!answer.data || compare(tooMuch, 0) >= 0 || sales.every((sale) => sale === saleId)) return answer
  const amounts = await Promise.all(sales.map(async (sale) => ({ id: sale, open: await loadOpen(sale) })))
  const receivable = add(receivablesInfo?.receivable, usedByOthers(tooMuch, amounts, saleId))
  return { ...answer, data: { ...answer.data, receivablesInfo: { ...receivablesInfo, receivable } } }
}

/** The document with the deposit. Who may not see it gets no answer. */
async function loadDeposit({ id, bookedOrder, depositMatch }: SaleOrder) {
  const [booked, matched] = [bookedOrder?.id, depositMatch?.id]
  if (!booked && !matched) return
  const { data } = await quietly(() =>
    booked ? loadReservation(booked, id) : orderService.getFindGoodDetail({ id: matched! }),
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
  const [own, ...parts] = openParts(order, cases, deposit)
  return {
    code: 200,
    msg: '',
    data: {
      ...order,
      open: openMoney(order, cases, deposit),
      credit: own!.credit,
      exchanges: parts.map((part, at) => ({ id: cases[at]!.id, ...part })),
      fromWallet: walletPaid(order, deposit),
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
