import { currentEmployee } from '@/hooks/current-employee'
import { toCollection } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import type { ProductParam } from '@/models/good/product-param'
import { HIDDEN } from '@/models/hidden'
import { lineOfFen, lineOfReserved, lineOfSold, lineOfSourced } from '@/models/order/lines'
import type { SaleOrder } from '@/models/order/record'
import type { FenOrderContext, FenOrderQuery } from '@/models/order/sources'
import { isStillSold } from '@/models/order/states'
import { type BookedOrder, BillingStatus, canBeEdited } from '@/models/reservation'
import { NO_RIGHT } from '@/models/rights'
import type { Named } from '@/models/named'
import { openIn, tooMuchOf } from '@/models/open-money'
import { isSameId } from '@/models/source-item'
import { SourcingState } from '@/models/sourcing'
import { isPaidItself, loadOrderWithMoney, loadReservation } from '@/saving/order-with-money'
import { fenService } from '@/services/fen'
import { orderService } from '@/services/order'
import { topPage } from '@/shell'
import { dayIn } from '@/utils/day'
import { compare } from '@/utils/money'
import { MISSING_RIGHT, tellMissingRight } from '@/utils/request/codes'
import type { ApiResponse } from '@/utils/request/types'
import { type SaleValues, customerOf } from './values'

/** What the form is opened with: nothing, or one of these documents. */
export interface SaleEditProps extends FenOrderQuery {
  /** The order that is edited. */
  id?: string
  /** The reservation that is billed. */
  bookId?: string
  /** The sourcing order that is billed. */
  matchId?: string
  /** The first item of a new sale. */
  product?: ProductParam
}

/** What each document has to say of the sale that it becomes, if only that it has none: the form would forget the rest. */
type Taken = 'customer' | 'lines' | 'saleChannel2Id' | 'mainSeller' | 'shopId' | 'subSellers'
/** The form's first values, and the order if one is edited. */
interface InitialSale {
  values: Partial<SaleValues> & { [Key in Taken]: SaleValues[Key] }
  order?: SaleOrder
  /** The user may still change the reservation or the sourcing order that is billed. */
  sourceOpen?: boolean
  /** What the customer has paid too much before: 0 or below, or hidden. */
  credit?: string
}

async function loadInitialSale<Data>(
  answering: Promise<ApiResponse<Data>>,
  toInitialSale: (data: Data) => InitialSale,
): Promise<ApiResponse<InitialSale>> {
  const { data, ...answer } = await answering
  return { ...answer, data: data && toInitialSale(data) }
}

/** Who may not change an order gets no form: it would show prices that the order's page hides from him. */
async function askForOrder(id: string): ReturnType<typeof loadOrderWithMoney> {
  const page = topPage()
  const answer = await loadOrderWithMoney(id)
  if (answer.data?.editStatus !== false) return answer
  void tellMissingRight(page)
  return { code: MISSING_RIGHT, msg: NO_RIGHT, data: null }
}

/** What the customer still has of an order. */
export const linesOf = ({ products }: SaleOrder) => products.filter(isStillSold).map(lineOfSold)

const loadOrder = (id: string) =>
  loadInitialSale(askForOrder(id), (order) => ({
    order,
    credit: isPaidItself(order) ? undefined : order.credit,
    values: {
      customer: customerOf(order.customer),
      lines: linesOf(order),
      points: { usePoint: order.usePoint || 0, pointDeductAmount: Number(order.pointDeductAmount) || 0 },
      shipmentStatus: order.shipmentStatus,
      collection: toCollection(order.receivablesInfo),
      saleChannel2Id: order.saleChannel2?.id,
      mainSeller: order.mainSeller,
      shopId: order.shop?.id,
      subSellers: order.subSellers ?? [],
      sellTime: dayIn(order.sellTime),
      memo: order.memo ?? '',
    },
  }))

/** Who bills a document without a seller has sold its goods. */
const sellerOf = (seller?: Named) => (seller?.id ? seller : currentEmployee())

/** The goods of a reservation or a sourcing order that are not billed. Cancelled ones are among them. */
const unbilled = <Product>(details: { id?: string; products: Product[] }[] = []) =>
  details.find(({ id }) => !id)?.products ?? []

/** The state of a deposit, which the customer may have paid together with an earlier sale. */
function depositStatus({ receiptStatus, receivablesInfo }: Pick<BookedOrder, 'receiptStatus' | 'receivablesInfo'>) {
  const isPaid = receivablesInfo?.receivable !== undefined && compare(openIn(receivablesInfo), 0) <= 0
  return isPaid && receiptStatus !== ReceiptType.ShouldntGet ? ReceiptType.Get : receiptStatus
}
const loadReserved = (id: string) =>
  loadInitialSale(
    loadReservation(id),
    ({ customer, mainSeller, subSellers, saleChannel2, shop, receiptStatus, details = [], ...order }) => ({
      sourceOpen: order.editStatus && canBeEdited({ ...order, receiptStatus }),
      credit: order.unknown ? HIDDEN : tooMuchOf(openIn(order.receivablesInfo)),
      values: {
        customer: customerOf(customer),
        lines: unbilled(details)
          .filter(({ billingStatus }) => billingStatus !== BillingStatus.CANCELLED)
          .map((product) => lineOfReserved(product, depositStatus({ ...order, receiptStatus }))),
        subSellers: subSellers ?? [],
        saleChannel2Id: saleChannel2?.id,
        shopId: shop?.id,
        mainSeller: sellerOf(mainSeller),
      },
    }),
  )

const loadSearch = (id: string) =>
  loadInitialSale(
    orderService.getFindGoodDetail({ id }),
    ({ customer, seller, shop, orderStatus, receiptStatus, receivablesInfo, depositAmount, details, editStatus }) => ({
      sourceOpen: editStatus,
      credit: tooMuchOf(openIn(receivablesInfo)),
      values: {
        customer: customerOf(customer),
        lines:
          orderStatus === SourcingState.CANCELLED
            ? []
            : unbilled(details).map((product) => lineOfSourced(product, receiptStatus, depositAmount)),
        saleChannel2Id: undefined,
        shopId: shop?.id,
        subSellers: [],
        mainSeller: sellerOf(seller),
      },
    }),
  )

function loadFenOrder({ products, customerCode, saleChannel2Id, saleTime }: FenOrderContext) {
  const productCodes = products.map(({ productCode }) => productCode)
  const soldAs = (id: string) => products.find(({ productCode }) => isSameId(productCode, id))
  return loadInitialSale(
    fenService.getFenProductInfos({ productCodes, customerCode }),
    ({ customer, fenProductInfos: goods = [] }) => ({
      values: {
        customer: customer && customerOf(customer),
        lines: goods.map((good) => lineOfFen(good, soldAs(good.id))),
        saleChannel2Id,
        mainSeller: sellerOf(),
        shopId: undefined,
        subSellers: [],
        ...(saleTime && { sellTime: saleTime }),
      },
    }),
  )
}

/** Answers the function that loads the form's first values; nothing if there is nothing to load. */
export function initialValuesLoader({ id, bookId, matchId }: SaleEditProps, fen?: FenOrderContext) {
  if (id) return () => loadOrder(id)
  if (bookId) return () => loadReserved(bookId)
  if (matchId) return () => loadSearch(matchId)
  return fen && (() => loadFenOrder(fen))
}
