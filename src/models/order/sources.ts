import type { Price } from '../good/record'
import type { FenProduct, ReservedProduct, SourcedProduct } from './lines'
import type { OrderCustomer } from './record'

interface Named { id: string; name: string }

/** A reservation as the form of a sale reads it: the entry without an id waits to be billed. */
export interface ReservedGoods {
  receiptStatus: number
  customer: OrderCustomer
  mainSeller?: Named
  subSellers?: Named[]
  saleChannel2?: Named
  shop: Named
  details: { id?: string; products: ReservedProduct[] }[]
}

/** The same of goods that were sought for a deposit. */
export interface SourcedGoods {
  receiptStatus: number
  depositAmount: Price
  customer: OrderCustomer
  seller?: Named
  shop: Named
  details: { id?: string; products: SourcedProduct[] }[]
}

/** What the 95分 channel has sold, as its web page says when it opens the form. */
export interface FenOrderContext {
  orderNo: string
  customerCode: string
  saleChannel2Id?: string
  /** The row of that page. */
  randomkey: string
  saleTime: string
  products: FenProduct[]
}
