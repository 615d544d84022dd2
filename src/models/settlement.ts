import type { GivenCollection } from './collection'
import { type DocumentGood, type GoodLine, goodOfDocument } from './good/good-line'
import type { Price } from './good/record'
import { HIDDEN, isHidden, knownOf } from './hidden'
import type { Counts, Days, TagChoice } from './order/list'
import { NO_RIGHT } from './rights'
import { serverNow } from '@/utils/clock'
import { readTime } from '@/utils/day'
import { finder } from '@/utils/finder'
import { add, compare, multiply } from '@/utils/money'
import type { Named } from './named'

// Settlements: consignors are paid once their goods are sold.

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
  sellPrice?: Price
  /** "YYYY-MM-DDTHH:mm:ss" */
  sellTime?: string
  shopName: string
  wareHouseName: string
  /** The server's code for the kind of sale, which settlements send back. */
  saleType: number
}

/** A line of a settlement form. */
export interface SettleGoodsLine extends GoodLine {
  /** The sale that it belongs to; an item may have been sold twice. */
  orderNo: string
  count: number
  costPrice: Price
  /** The same cost under another key, because one of the two may be hidden. */
  costShowPrice?: Price
  saleType: number
  /** The state of the item in the settlement. */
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
  shopName: line.shopName,
  wareHouseName: line.wareHouse,
  saleType: line.saleType,
})

/** Whole days since the sale: none while its date is still to come. */
export const soldDays = ({ sellTime = '' }: Pick<SettleGoodsRow, 'sellTime'>) =>
  Math.max(0, Math.floor((serverNow() - (readTime(sellTime) ?? NaN)) / 86_400_000))

export interface SettleGoodsSelect {
  storageStatus?: number[]
  productProviders?: string[]
  soldDaysRange?: Counts
  tagList?: TagChoice
  categorys?: { parentCategoryId: string; children: string[] }[]
  brands?: string[]
  buyers?: string[]
  sellers?: string[]
}
export interface SettleGoodsQuery {
  shortcut?: { timeSort: 1 }
  select: SettleGoodsSelect
  keywords?: string
}
/** The query for settlements, and for goods to settle. */
export interface SettlementQuery {
  /** `SettlementTab` */
  shortcut: { orderStatus: 1 | 2 }
  select: {
    sellTimeRange: Days
    soldDaysRange: Counts
    tagList: TagChoice
    buyer: string[]
    sellers: string[]
    sourceCustomer: string[]
    brand: string[]
    category: string[]
    paymentStatus?: number
    receiptVoucher?: number
    /** 1 consigned by peers, 2 by customers. */
    source?: number
  }
  keyWords?: string
}

export interface SettlementProduct {
  productInfo: DocumentGood & { /** The consignor. */ resource?: { name: string }; saleType?: number }
  costPrice: Price
  costShowPrice?: Price
  count: number
  orderNo?: string
  /** What has become of it in the settlement. */
  showLable?: string
}
/** Whether an item was removed from its settlement, so that nothing is owed for it there. */
export const isTakenOut = ({ showLable }: Pick<SettlementProduct, 'showLable'>) => !!showLable?.includes('取消')
interface Owner {
  id: string
  name?: string
  showCode?: string
}
/** The sold goods of a consignor that aren't settled yet. */
export interface SettlementPendingRow {
  customer: Owner
  soldDay: number
  createTime: string
  products: SettlementProduct[]
}
export interface SettlementOrderRow {
  id: string
  customer: Owner
  products: SettlementProduct[]
  settlementAmount?: Price
  paymentStatus: number
  createTime: string
  seller?: { name: string }
}
export const SettlementTab = { PENDING: 1, SETTLED: 2 } as const
/** A row of either tab. On the tab of goods to settle each consignor has one row. */
export type SettlementRow =
  | (SettlementPendingRow & { status: typeof SettlementTab.PENDING; id: string })
  | (SettlementOrderRow & { status: typeof SettlementTab.SETTLED })
export const rowOfTab = (status: 1 | 2, row: SettlementPendingRow | SettlementOrderRow) =>
  ({ ...row, id: (row as SettlementOrderRow).id ?? row.customer.id, status }) as SettlementRow
export const isPending = (row: SettlementRow) => row.status === SettlementTab.PENDING
export type SettlementStats = Record<'amount' | 'productQuantity' | 'customerQuantity', string | number>

export interface ConsignmentSettlement {
  id: string
  showCode: string
  /** 2: all goods were removed. */
  status: number
  /** 2: paid. */
  paymentStatus: number
  customer: Owner
  customerAccount?: string
  operate?: Named
  settlementDate?: string
  memo?: string
  settlementAmount?: Price
  actualQuantity: number
  cancelQuantity?: number
  payInfo?: GivenCollection
  /** By the sales that they belong to. */
  details: { id: string; showCode: string; products: SettlementProduct[] }[]
}
export const isSettlementPaid = ({ paymentStatus }: Pick<ConsignmentSettlement, 'paymentStatus'>) => paymentStatus === 2
/** Whether a settlement can be changed and cancelled. */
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
  details.flatMap(({ products, id }) => products.map((product) => lineOf({ ...product, orderNo: id }, 'source')))
/** The goods of a settlement without removed ones. */
export const linesInSettlement = ({ details }: Pick<ConsignmentSettlement, 'details'>) =>
  linesOfSettlement({
    details: details.map((sale) => ({ ...sale, products: sale.products.filter((product) => !isTakenOut(product)) })),
  })

/**
 * The lines for the chosen goods. Lines that stay keep their pieces and their cost; hidden costs of others are taken
 * from `waiting`.
 */
export function linesOfChoice(
  rows: readonly SettleGoodsRow[],
  lines: readonly SettleGoodsLine[],
  waiting: readonly SettlementProduct[] = [],
): SettleGoodsLine[] {
  const linesOf = finder(lines, ({ id }) => id)
  const waitingOf = finder(waiting, ({ productInfo }) => productInfo.id)
  return rows.map(
    (row) =>
      linesOf(row.productCode).find(({ orderNo }) => orderNo === row.orderCode) ?? {
        id: row.productCode,
        orderNo: row.orderCode,
        showCode: row.productShowCode,
        name: row.productName,
        source: row.productSource,
        count: row.productCount,
        imgUrl: row.imgUrl,
        costPrice: row.costPrice,
        costShowPrice: knownOf(
          row.costPrice,
          ...waitingOf(row.productCode).flatMap(({ costShowPrice, costPrice }) => [costShowPrice, costPrice]),
        ),
        shopName: row.shopName,
        wareHouse: row.wareHouseName,
        saleType: row.saleType,
      },
  )
}

/**
 * The lines with the sale, pieces and cost that their goods have by now, and those whose goods don't have to be settled
 * any more. An item that was sold twice waits twice, so each of its sales counts for one line.
 */
export function compareWithWaiting(lines: readonly SettleGoodsLine[], waiting: readonly SettlementProduct[]) {
  const sales = new Set(waiting)
  const find = {
    id: finder(waiting, ({ productInfo }) => productInfo.id),
    showCode: finder(waiting, ({ productInfo }) => productInfo.showCode),
  }
  const [current, gone]: [SettleGoodsLine[], SettleGoodsLine[]] = [[], []]
  for (const line of lines) {
    const alike = (key: 'id' | 'showCode') => find[key](line[key]).filter((sale) => sales.has(sale))
    // Sold pieces get an id of their own when the others are moved, but keep their number.
    const own = alike('id').length ? alike('id') : alike('showCode')
    // Goods that were chosen may name their sale otherwise than those that wait.
    const sale = own.find(({ orderNo }) => orderNo === line.orderNo) ?? own[0]
    if (sale) {
      const { productInfo, orderNo = line.orderNo, count, costPrice, costShowPrice } = sale
      current.push({ ...line, id: productInfo.id, orderNo, count, costPrice, costShowPrice })
      sales.delete(sale)
    } else gone.push(line)
  }
  return { current, gone }
}

const sumOf = (lines: readonly SettleGoodsLine[], of: (line: SettleGoodsLine) => Price | undefined) =>
  add(...lines.map((line) => multiply(of(line), line.count)))
/** The amount of a settlement for display. */
export const shownSettlement = (lines: readonly SettleGoodsLine[]): string =>
  lines.some(({ costPrice }) => isHidden(costPrice)) ? HIDDEN : sumOf(lines, ({ costPrice }) => costPrice)
const knownCost = ({ costShowPrice, costPrice }: SettleGoodsLine) => knownOf(costShowPrice, costPrice)
/** The message if the amount is unknown, so that it can't be sent. */
export const unknownCost = (lines: readonly SettleGoodsLine[]) =>
  lines.some((line) => isHidden(line.costPrice) && knownCost(line) === undefined) ? NO_RIGHT : undefined
/** The goods for which their consignor would get nothing. */
export const linesWithoutCost = (lines: readonly SettleGoodsLine[]) =>
  lines.filter((line) => compare(knownCost(line), 0) === 0)

export interface SettlementForm {
  operateInfo?: Named
  settlementDate?: string
  /** Left out, it stays as it is. */
  customerAccount?: string
  memo: string
}
export const toNewSettlement = (customerId: string, form: SettlementForm, lines: readonly SettleGoodsLine[]) => ({
  ...form,
  customerId,
  operateId: form.operateInfo?.id,
  products: lines.map(({ id, orderNo, saleType, count }) => ({ id, orderNo, saleType, count: String(count) })),
  settlementAmount: Number(sumOf(lines, knownCost)),
})
export type NewSettlement = ReturnType<typeof toNewSettlement>
