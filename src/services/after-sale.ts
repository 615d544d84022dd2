import { post } from '@/utils/request/operation'

export const afterSaleService = {
  getAfterSaleList: post('/api/AfterSales/GetAfterSalesList'),
  addAfterSale: post('/api/AfterSales/AddAfterSalesInfo'),
  updateAfterSale: post('/api/AfterSales/SaveAfterSalesInfo'),
  getAfterSaleDetail: post('/api/AfterSales/GetAfterSalesDetail'),
  getAfterSaleRecord: post('/api/AfterSales/GetOperatingRecord'),
  saveOrderShipmentInfo: post('/api/AfterSales/SaveOrderShipmentInfo'),
  getPointsDetail: post('/api/AfterSales/GetPointDetails'),
}
