import type { BusinessRecord } from '@/models/good/record'
import type { PagePath } from '@/shell'

/** The pages of an item's businesses, by `businessType` code. */
const pages: Record<number, PagePath> = {
  2: 'pages/logistics/detail/detail',
  8: 'pages/sell/detail/detail',
  9: 'pages/sell/detail/detail',
  10: 'pages/after-sale/sale-return/detail',
  11: 'pages/reserve/reserve-particulars/reserve-particulars',
  12: 'pages/sell/detail/detail',
  13: 'pages/reserve/reserve-particulars/reserve-particulars',
  14: 'pages/after-sale/exchange/detail',
  15: 'pages/purchase-return/detail',
  16: 'pages/settle/detail',
  18: 'pages/stock-counting/detail',
  19: 'pages/curing/detail',
  20: 'pages/authenticate/detail/detail',
  21: 'pages/shifting-parking/detail/detail',
  43: 'pages/find-goods/detail/detail',
  44: 'pages/sell/detail/detail',
  45: 'pages/find-goods/detail/detail',
}
export const pageOf = ({ type, businessId }: BusinessRecord) => (businessId ? pages[type] : undefined)

const receipts: Record<number, string> = { 1: '待收款', 2: '已收款', 3: '收款作废' }
const payments: Record<number, string> = { 1: '待付款', 2: '已付款', 3: '付款作废' }
const saleStates: Record<number, string> = { 2: '退货', 3: '已取消', 4: '仅退款' }

function orderState({ type, orderStatus = 0 }: BusinessRecord) {
  if (type === 8 || type === 12) return saleStates[orderStatus]
  return [10, 11, 14, 15, 16].includes(type) && orderStatus === 3 ? '已取消' : undefined
}

/** The marks beside the title of a business: its payment and its state. */
export const marksOf = (record: BusinessRecord) =>
  [receipts[record.receiptStatus ?? 0], payments[record.paymentStatus ?? 0], orderState(record)]
    .filter((mark) => mark !== undefined)
    .map((name) => ({ name, done: name === '已收款' || name === '已付款' }))
