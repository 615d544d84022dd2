import { shortest } from '@/utils/money'
import { readRecord } from '@/utils/read-record'
import type { GivenCollection } from '../collection'
import type { Price } from '../good/record'
import type { FenProduct, ReservedProduct, SourcedProduct } from './lines'
import type { OrderCustomer } from './record'
import type { Named } from '../named'

/** A reservation as the form of a sale reads it. The entry without an id has the goods that aren't sold yet. */
export interface ReservedGoods {
  receiptStatus: number
  customer: OrderCustomer
  mainSeller?: Named
  subSellers?: Named[]
  saleChannel2?: Named
  shop?: { id: string }
  details: { id?: string; products: ReservedProduct[] }[]
  receivablesInfo?: GivenCollection
}

/** A sourcing order as the form of a sale reads it. */
export interface SourcedGoods {
  receiptStatus: number
  depositAmount: Price
  customer: OrderCustomer
  seller?: Named
  shop?: { id: string }
  /** Missing until something was found. */
  details?: { id?: string; products: SourcedProduct[] }[]
  receivablesInfo?: GivenCollection
}

/** What the web page with the orders of the 95分 channel writes into the address of the sales form. */
export interface FenOrderQuery {
  fenOrderNo?: unknown
  customerCode?: unknown
  saleChannel2Code?: unknown
  randomkey?: unknown
  saleTime?: unknown
  fenProductInfos?: unknown
}
export const fenOrderFields = [
  'fenOrderNo',
  'customerCode',
  'saleChannel2Code',
  'randomkey',
  'saleTime',
  'fenProductInfos',
] satisfies (keyof FenOrderQuery)[]
/** The order of the 95分 channel that is billed. */
export interface FenOrderContext {
  orderNo: string
  customerCode: string
  saleChannel2Id?: string
  /** The id of the row on that web page. */
  randomkey: string
  saleTime?: string
  products: FenProduct[]
}

const toText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
function fenProductOf(product: unknown): FenProduct[] {
  const { productCode, count, finalPrice } = readRecord(product) ?? {}
  if (!toText(productCode)) return []
  return [
    {
      productCode: toText(productCode),
      count: Math.max(1, Math.trunc(Number(count)) || 1),
      finalPrice: Number(finalPrice) > 0 ? shortest(toText(finalPrice)) : '0', // becomes the price of the sale
    },
  ]
}
/** Reads the query. It is written outside the app, so unreadable values count as missing. */
export const fenOrderOf = ({
  fenOrderNo,
  customerCode,
  saleChannel2Code,
  randomkey,
  saleTime,
  fenProductInfos,
}: FenOrderQuery): FenOrderContext => ({
  orderNo: toText(fenOrderNo),
  customerCode: toText(customerCode),
  saleChannel2Id: toText(saleChannel2Code) || undefined,
  randomkey: toText(randomkey),
  saleTime: /^\d{4}-\d\d-\d\d$/.test(toText(saleTime)) ? toText(saleTime) : undefined,
  products: fenProductOf(fenProductInfos),
})
