import type { ReceivablesInfo } from './collection'
import { type DocumentGood, type GoodLine, goodOfDocument } from './good/good-line'
import type { Price } from './good/record'
import { HIDDEN, isHidden } from './rights'
import { add, multiply } from '@/utils/money'
import type { Named } from './named'

// Owners of consigned goods get their money once these are sold.

/** A consigned item that was sold: the same goods sold in two orders are two rows. */
export interface SettleGoodsRow {
  productCode: string
  orderCode: string
  productShowCode: string
  productName: string
  productSource: string
  /** Pieces that were sold. */
  productCount: number
  imgUrl: string
  costPrice: Price
  /** The same for everybody, where the server tells it. */
  costShowPrice?: Price
  sellPrice?: Price
  /** "YYYY-MM-DDTHH:mm:ss" */
  sellTime?: string
  shopName: string
  wareHouseName: string
  /** The server's code of the sale, which a settlement sends back. */
  saleType: number
  storageStatus: number
  storageStatusName: string
}

/** A line of a settlement form. */
export interface SettleGoodsLine extends GoodLine {
  /** The sale that it belongs to; an item may have been sold twice. */
  orderNo: string
  count: number
  costPrice: Price
  costShowPrice?: Price
  saleType: number
  /** What has become of it in a settlement. */
  mark?: string
}
export const toSettleRow = (line: SettleGoodsLine): SettleGoodsRow => ({
  productCode: line.id,
  orderCode: line.orderNo,
  productShowCode: line.showCode,
  productName: line.name,
  productSource: line.source,
  productCount: line.count,
  imgUrl: line.imgUrl,
  costPrice: line.costPrice,
  costShowPrice: line.costShowPrice,
  shopName: line.shopName,
  wareHouseName: line.wareHouse,
  saleType: line.saleType,
  storageStatus: 0,
  storageStatusName: '',
})

/** Whole days since the sale. */
export const soldDays = ({ sellTime = '' }: SettleGoodsRow) =>
  Math.floor((Date.now() - Date.parse(sellTime)) / 86_400_000)

export interface SettleGoodsSelect {
  storageStatus?: number[]
  productProviders?: string[]
  soldDaysRange?: { minValue?: string; maxValue?: string }
  tagList?: { lookList?: string[]; lookNotList: string[] }
  categorys?: { parentCategoryId: string; children: string[] }[]
  brands?: string[]
  buyers?: string[]
  sellers?: string[]
}

export interface SettlementProduct {
  productInfo: DocumentGood & { /** Its owner. */ resource?: { name: string }; saleType?: number }
  costPrice: Price
  costShowPrice?: Price
  count: number
  orderNo?: string
  /** What has become of it in the settlement. */
  showLable?: string
}
/** Taken out of its settlement: nothing is owed for it there. */
export const isTakenOut = ({ showLable }: Pick<SettlementProduct, 'showLable'>) => !!showLable?.includes('取消')
/** Goods of one owner that were sold and wait. */
export interface SettlementPendingRow {
  customer: Named & { showCode: string }
  soldDay: number
  createTime: string
  products: SettlementProduct[]
}
export interface SettlementOrderRow {
  id: string
  customer: Named & { showCode: string }
  products: SettlementProduct[]
  settlementAmount: Price
  paymentStatus: number
  createTime: string
  seller: { name: string }
}
export const isPending = (row: SettlementPendingRow | SettlementOrderRow): row is SettlementPendingRow =>
  'soldDay' in row
export type SettlementStats = Record<'amount' | 'productQuantity' | 'customerQuantity', string | number>

export interface ConsignmentSettlement {
  id: string
  showCode: string
  /** 2: nothing is left in it. */
  status: number
  /** 2: paid. */
  paymentStatus: number
  customer: Named & { showCode: string }
  customerAccount: string
  operate: Named
  settlementDate: string
  memo: string
  settlementAmount: Price
  actualQuantity: number
  cancelQuantity?: number
  payInfo?: ReceivablesInfo
  /** By the sales that they belong to. */
  details: { id: string; showCode: string; products: SettlementProduct[] }[]
}
export const isSettlementPaid = ({ paymentStatus }: Pick<ConsignmentSettlement, 'paymentStatus'>) => paymentStatus === 2
/** It can be changed and cancelled. */
export const isSettlementOpen = ({ status, paymentStatus }: Pick<ConsignmentSettlement, 'status' | 'paymentStatus'>) =>
  status !== 2 && paymentStatus !== 2

const lineOf = (
  { productInfo, orderNo = '', showLable: mark, ...sold }: SettlementProduct,
  from: 'source' | 'resource',
): SettleGoodsLine => {
  const { count, costPrice, costShowPrice } = sold
  const { saleType = 0, [from]: owner } = productInfo
  return {
    ...goodOfDocument(productInfo),
    source: owner?.name ?? '',
    orderNo,
    count,
    costPrice,
    costShowPrice,
    saleType,
    mark,
  }
}
export const linesOfPending = ({ products }: Pick<SettlementPendingRow, 'products'>) =>
  products.map((product) => lineOf(product, 'resource'))
export const linesOfSettlement = ({ details }: Pick<ConsignmentSettlement, 'details'>) =>
  details.flatMap(({ products, id }) => products.map((product) => lineOf({ orderNo: id, ...product }, 'source')))
/** What has not been taken out. */
export const linesInSettlement = ({ details }: Pick<ConsignmentSettlement, 'details'>) =>
  linesOfSettlement({
    details: details.map((sale) => ({ ...sale, products: sale.products.filter((product) => !isTakenOut(product)) })),
  })

const isSame = (line: SettleGoodsLine, row: SettleGoodsRow) =>
  line.id === row.productCode && line.orderNo === row.orderCode
/** What was chosen: lines that stay keep their pieces and their cost. */
export const linesOfChoice = (rows: readonly SettleGoodsRow[], lines: readonly SettleGoodsLine[]): SettleGoodsLine[] =>
  rows.map(
    (row) =>
      lines.find((line) => isSame(line, row)) ?? {
        id: row.productCode,
        orderNo: row.orderCode,
        showCode: row.productShowCode,
        name: row.productName,
        source: row.productSource,
        count: row.productCount,
        imgUrl: row.imgUrl,
        costPrice: row.costPrice,
        costShowPrice: row.costShowPrice ?? row.costPrice,
        shopName: row.shopName,
        wareHouse: row.wareHouseName,
        saleType: row.saleType,
      },
  )

const total = (lines: readonly SettleGoodsLine[], of: (line: SettleGoodsLine) => Price | undefined) =>
  add(...lines.map((line) => multiply(of(line), line.count)))
/** As the user may see it. */
export const shownSettlement = (lines: readonly SettleGoodsLine[]): string =>
  lines.some(({ costPrice }) => isHidden(costPrice)) ? HIDDEN : total(lines, ({ costPrice }) => costPrice)
/** What is owed; nothing where a cost is not known: the server adds up. */
export function settlementAmount(lines: readonly SettleGoodsLine[]) {
  const cost = ({ costShowPrice, costPrice }: SettleGoodsLine) => costShowPrice ?? costPrice
  return lines.some((line) => isHidden(cost(line))) ? undefined : Number(total(lines, cost))
}

export interface SettlementForm {
  operateInfo?: Named
  settlementDate: string
  customerAccount: string
  memo: string
}
export const toNewSettlement = (customerId: string, form: SettlementForm, lines: readonly SettleGoodsLine[]) => ({
  ...form,
  customerId,
  operateId: form.operateInfo?.id,
  products: lines.map(({ id, orderNo, saleType, count }) => ({ id, orderNo, saleType, count: String(count) })),
  ...(settlementAmount(lines) !== undefined && { settlementAmount: settlementAmount(lines) }),
})
export type NewSettlement = ReturnType<typeof toNewSettlement>
