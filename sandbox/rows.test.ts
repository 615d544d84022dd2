import { expect, it } from 'vitest'
import { answersTo, openSandbox } from './testing'

const ask = answersTo(await openSandbox()('boss'))
const isSet = (value: unknown) => !!value && (!Array.isArray(value) || value.length > 0)

it.each<[list: string, detail: string, more?: object]>([
  ['Product/GetProductDataList', 'Product/GetProductDetails'],
  ['Product/GetProductDataList', 'Product/GetProductBase'],
  ['Order/GetOrderDataList', 'Order/GetOrderDetail'],
  ['AfterSales/GetAfterSalesList', 'AfterSales/GetAfterSalesDetail'],
  ['BookedOrder/GetBookedOrdersList', 'BookedOrder/GetBookedOrderDetails'],
  ['DepositMatch/GetDepositMatchList', 'DepositMatch/GetDepositMatchDetails'],
  [
    'ConsignmentSettlement/GetSettlementOrderDataList',
    'ConsignmentSettlement/GetSettlementOrderDetails',
    { shortcut: { orderStatus: 2 } },
  ],
  ['StockTransfer/GetTransferDataList', 'StockTransfer/GetTransferDetails'],
  ['PurchaseReturn/GetPurchaseReturnList', 'PurchaseReturn/GetPurchaseReturnDetails'],
  ['Appraisal/GetAppraisalList', 'Appraisal/GetAppraisalDetails', { type: 1 }],
  ['../Api/Maintain/GetMaintainList', '../Api/Maintain/GetMaintainDetail', { type: 1 }],
  ['Customers/GetCustomersListById', 'Customers/GetCustomerDetails'],
  ['B2BProducts/SearchProductList', 'B2BProducts/GetProductdetails'],
])('the page of a record has what its row in %s has', async (list, detail, more) => {
  const { list: rows } = await ask(list, { pageIndex: -1, page_index: 1, page_size: 999, select: {}, ...more })
  expect(rows.length).toBeGreaterThan(2)
  for (const row of rows) {
    const record = await ask(detail, { id: row.id ?? row.orderId ?? row.productId })
    const lost = Object.keys(row).filter((key) => key in record && isSet(row[key]) && !isSet(record[key]))
    expect(lost, row.name).toEqual([])
  }
})
