/*
 * Turns a record of an item's business into the page that shows it and the marks beside its title.
 * Both work by looking up the record's numbers in tables, and a number without an entry yields
 * undefined: then there is no page to open, or no mark. Marks for receipt, payment and order state
 * are gathered in that order, and missing ones are dropped.
 */
import { type BusinessRecord, GoodBusinessRecordType } from '@/models/good/record'
import type { PagePath } from '@/shell'

/** The pages of an item's businesses. */
const pages: Record<number, PagePath> = {
  [GoodBusinessRecordType.PARCEL]: 'pages/logistics/detail/detail',
  [GoodBusinessRecordType.SALE]: 'pages/sell/detail/detail',
  [GoodBusinessRecordType.SALE_9]: 'pages/sell/detail/detail',
  [GoodBusinessRecordType.SALE_RETURN]: 'pages/after-sale/sale-return/detail',
  [GoodBusinessRecordType.RESERVATION]: 'pages/reserve/reserve-particulars/reserve-particulars',
  [GoodBusinessRecordType.SALE_12]: 'pages/sell/detail/detail',
  [GoodBusinessRecordType.RESERVATION_13]: 'pages/reserve/reserve-particulars/reserve-particulars',
  [GoodBusinessRecordType.EXCHANGE]: 'pages/after-sale/exchange/detail',
  [GoodBusinessRecordType.PURCHASE_RETURN]: 'pages/purchase-return/detail',
  [GoodBusinessRecordType.SETTLEMENT]: 'pages/settle/detail',
  [GoodBusinessRecordType.COUNT]: 'pages/stock-counting/detail',
  [GoodBusinessRecordType.MAINTENANCE]: 'pages/curing/detail',
  [GoodBusinessRecordType.APPRAISAL]: 'pages/authenticate/detail/detail',
  [GoodBusinessRecordType.TRANSFER]: 'pages/shifting-parking/detail/detail',
  [GoodBusinessRecordType.SOURCING]: 'pages/find-goods/detail/detail',
  [GoodBusinessRecordType.SALE_44]: 'pages/sell/detail/detail',
  [GoodBusinessRecordType.SOURCING_45]: 'pages/find-goods/detail/detail',
}
/**
 * A record without an id can't be opened even if its kind has a page, since nothing would tell
 * which one to show.
 */
export const pageOf = ({ type, businessId }: BusinessRecord) => (businessId ? pages[type] : undefined)

/**
 * Codes outside the table give no mark. A missing status is looked up as 0, which has no entry
 * here or in `payments`.
 */
const receipts: Record<number, string> = { 1: '待收款', 2: '已收款', 3: '收款作废' }
const payments: Record<number, string> = { 1: '待付款', 2: '已付款', 3: '付款作废' }
const saleStates: Record<number, string> = { 2: '退货', 3: '已取消', 4: '仅退款' }

/** What can be cancelled as a whole, apart from sales. */
const cancellable: number[] = [
  GoodBusinessRecordType.SALE_RETURN,
  GoodBusinessRecordType.RESERVATION,
  GoodBusinessRecordType.EXCHANGE,
  GoodBusinessRecordType.PURCHASE_RETURN,
  GoodBusinessRecordType.SETTLEMENT,
]
/**
 * The same number reads differently by kind: `orderStatus` 4 is 仅退款 on a sale and nothing on a
 * return, while 3 is 已取消 on both. A missing state counts as 0 and gives no mark.
 */
function orderState({ type, orderStatus = 0 }: BusinessRecord) {
  // `SALE_9` opens the sale page too but isn't matched here, so its order state stays unmarked.
  if (type === GoodBusinessRecordType.SALE || type === GoodBusinessRecordType.SALE_12) return saleStates[orderStatus]
  return cancellable.includes(type) && orderStatus === 3 ? '已取消' : undefined
}

/** The marks beside the title of a business: its payment and its state. */
export const marksOf = (record: BusinessRecord) =>
  [receipts[record.receiptStatus ?? 0], payments[record.paymentStatus ?? 0], orderState(record)]
    .filter((mark) => mark !== undefined)
    .map((name) => ({ name, done: name === '已收款' || name === '已付款' }))
