import type { Price } from '../good/record'
import { isHidden } from '../hidden'
import type { EditedOrder, SaleOrderListRow } from './record'

export interface Days {
  startTime?: string
  endTime?: string
}
export interface Amounts {
  lowValue?: string
  highValue?: string
}
export interface Counts {
  minValue?: string
  maxValue?: string
}
export interface TagChoice {
  lookList: string[]
  lookNotList: string[]
}
/** A category and the chosen ones of its children; an empty list stands for all. */
export interface CategoryChoice {
  parentId: string
  children: string[]
}

/** The query for sales. Conditions for goods must all be met by the same item. */
export interface SaleOrderSelect {
  category: { parentCategoryId: string; children: string[] }[]
  tagList: TagChoice
  brand: string[]
  provider: string[]
  identifierCode: string[]
  buyerCode: string[]
  wareHouseList: string[]
  stockInDate: Days
  arrivalDate: Days
  onSaleDate: Days
  sellTimeRange: Days
  customerId: string[]
  mainSellerId: string[]
  subSellerId: string[]
  realAmount: Amounts
  /** The accounts that have received money. */
  accountList: string[]
  /** Each a list with one value. */
  shipmentStatus: number[]
  receivablesStatus: number[]
  receiptVoucher: number[]
  customerType?: number[]
  /** `OrderStatus` */
  orderStatus?: number[]
  shopId?: string[]
  saleChannel2Id?: string[]
  source?: string[]
  newOrOld?: string[]
  /** 1 overdue, 2 not. */
  overdue?: number
}
export interface SaleOrderListQuery {
  select: Partial<SaleOrderSelect>
  keywords?: string
}

/** Who has sold, in a row: the main seller and the number of assistants. */
export const sellersOf = ({
  mainSeller,
  subSellersCount,
}: {
  mainSeller?: { name: string }
  subSellersCount: number
}) => [mainSeller?.name, subSellersCount > 0 && `辅(${subSellersCount})`].filter(Boolean).join(' ')

/** The changes of an order's row after an edit. Values that the user may not see stay hidden. */
export function editedRow(
  row: SaleOrderListRow,
  { products, realAmount, mainSeller, subSellersCount }: EditedOrder,
): Partial<SaleOrderListRow> {
  const price = (before: Price, now: Price | undefined) => (isHidden(before) ? before : (now ?? before))
  return {
    mainSeller,
    subSellersCount,
    realAmount: price(row.realAmount, realAmount),
    products: row.products.map((line) => ({
      ...line,
      dealPrice: price(line.dealPrice, products.find(({ id }) => id === line.productInfo.id)?.dealPrice),
    })),
  }
}
