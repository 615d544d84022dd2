import { emptyCollection } from '@/models/collection'
import { lineOfFen, lineOfParam, lineOfReserved, lineOfSold, lineOfSourced } from '@/models/order/lines'
import type { ProductParam } from '@/models/good/product-param'
import type { SaleOrder } from '@/models/order/record'
import { type FenOrderContext, fenOrderOf } from '@/models/order/sources'
import { isStillSold } from '@/models/order/states'
import { fenService } from '@/services/fen'
import { orderService } from '@/services/order'
import type { ApiResponse } from '@/utils/request/types'
import { type SaleValues, customerOf } from './values'

/** What the form begins with, and the order that is edited. */
export interface Beginning {
  values: Partial<SaleValues>
  order?: SaleOrder
}

async function taken<Data>(
  asked: Promise<ApiResponse<Data>>,
  take: (data: Data) => Beginning,
): Promise<ApiResponse<Beginning>> {
  const { data, ...answer } = await asked
  return { ...answer, data: data && take(data) }
}
/** Of a reservation or a search, the part that was not billed yet. */
const waiting = <Product>(details: { id?: string; products: Product[] }[]) =>
  details.find(({ id }) => !id)?.products ?? []

const ofOrder = (order: SaleOrder): Beginning => ({
  order,
  values: {
    customer: customerOf(order.customer),
    lines: order.products.filter(isStillSold).map(lineOfSold),
    points: { usePoint: order.usePoint || 0, pointDeductAmount: Number(order.pointDeductAmount) || 0 },
    shipmentStatus: order.shipmentStatus,
    collection: order.receivablesInfo ?? emptyCollection(),
    channelId: order.saleChannel2?.id,
    seller: order.mainSeller,
    shopId: order.shop?.id,
    assistants: order.subSellers ?? [],
    sellTime: order.sellTime?.slice(0, 10),
    memo: order.memo ?? '',
  },
})
const askReserved = (id: string) =>
  taken(
    orderService.getReserveDetail({ id }),
    ({ customer, mainSeller, subSellers, saleChannel2, shop, receiptStatus, details }) => ({
      values: {
        customer: customerOf(customer),
        lines: waiting(details).map((product) => lineOfReserved(product, receiptStatus)),
        assistants: subSellers ?? [],
        channelId: saleChannel2?.id,
        shopId: shop?.id,
        ...(mainSeller && { seller: mainSeller }),
      },
    }),
  )
const askSourced = (id: string) =>
  taken(
    orderService.getFindGoodDetail({ id }),
    ({ customer, seller, shop, receiptStatus, depositAmount, details }) => ({
      values: {
        customer: customerOf(customer),
        lines: waiting(details).map((product) => lineOfSourced(product, receiptStatus, depositAmount)),
        shopId: shop?.id,
        ...(seller && { seller }),
      },
    }),
  )
const askFen = ({ products, customerCode, saleChannel2Id, saleTime }: FenOrderContext) =>
  taken(
    fenService.getFenProductInfos({ productCodes: products.map(({ productCode }) => productCode), customerCode }),
    ({ customer, fenProductInfos }) => ({
      values: {
        customer: customer && customerOf(customer),
        lines: fenProductInfos.map((good) =>
          lineOfFen(
            good,
            products.find(({ productCode }) => productCode === good.id),
          ),
        ),
        channelId: saleChannel2Id,
        ...(saleTime && { sellTime: saleTime }),
      },
    }),
  )

/** What the form is opened with: a new sale begins with nothing, an item, a reservation, a search, or what the 95分 channel has sold. */
export interface SaleOpening {
  /** The order that is edited. */
  id?: string
  /** The reservation that is billed. */
  bookId?: string
  /** The search whose goods were found. */
  matchId?: string
  product?: ProductParam

  /** The web page with the orders of the 95分 channel writes the others, and all as texts. */
  fenOrderNo?: string
  customerCode?: string
  saleChannel2Code?: string
  randomkey?: string
  saleTime?: string
  fenProductInfos?: string
}
/** Whom the form serves, and what has to be asked for before it can be filled in. */
export function openingOf(opened: SaleOpening) {
  const { id, bookId, matchId, product } = opened
  const fen = opened.fenOrderNo ? fenOrderOf({ ...opened }) : undefined
  return {
    id,
    bookId,
    matchId,
    fen,
    lines: product ? [lineOfParam(product)] : [],
    load: id
      ? () => taken(orderService.getOrderDetail({ id }), ofOrder)
      : bookId
        ? () => askReserved(bookId)
        : matchId
          ? () => askSourced(matchId)
          : fen && (() => askFen(fen)),
  }
}
