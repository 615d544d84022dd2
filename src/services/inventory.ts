import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const inventoryService = {
  getCheckPlanList: post('/api/StockCheck/GetCheckPlanList'),
  getCheckPlanListNew: post('/api/StockCheck/GetCheckPlanDataList'),
  getCheckPlanSummary: post('/api/StockCheck/GetCheckPlanStats'),
  getCheckList: post('/api/StockCheck/GetCheckList'),
  addCheckPlanInfo: post('/api/StockCheck/AddCheckPlanInfo'),
  removeCheckPlan: post('/api/StockCheck/DelCheckPlanById'),
  overCheckPlan: post('/api/StockCheck/SaveCheckPlanInfo'),
  saveCheckInfo: post('/api/StockCheck/SaveCheckInfo'),
  getCheckDetailByScan: post('/api/StockCheck/GetCheckDetails'),
  saveCheckInfoByScan: post('/api/StockCheck/SaveCheckInfoById'),
  searchCheckProducts: post('/api/StockCheck/GetCheckProductsList'),
  getCheckSearchLog: post('/api/StockCheck/GetCheckSearchLog'),
  getInventoryWarehouse: post('/api/Warehouse/GetWarehouseSelect'),
  getRFIDCheckList: post('/api/StockCheck/GetRFIDCheckList'),
  saveRFIDCheckList: post('/api/StockCheck/SaveRFIDCheckInfo'),

  getTrackList: post('/api/Logistics/GetTrackList'),
  getLogisticsList: post('/api/Logistics/GetLogisticsList'),
  getLogisticsDetails: post('/api/Logistics/GetLogisticsDetails'),
  saveLogisticsStatus: post('/api/Logistics/SaveLogisticsStatus'),
  saveProductDelivery: post('/api/Logistics/SaveProductDelivery'),
  saveReceiveInfo: post('/api/Logistics/SaveReceiveInfo'),
  saveLogisticsinfo: post('/api/Logistics/SaveLogisticsinfo'),

  getTransferList: post('/api/StockTransfer/GetTransferDataList'),
  getTransferStatistics: post('/api/StockTransfer/GetTransferStatistics'),
  getStatisticsByType: post('/api/StockTransfer/GetTransferStatisticsByType'),
  getProductList: post<PageData<GoodListItem>, GoodListQuery>('/api/Product/GetProductDataList'),
  getFindGoodDetail: post('/api/StockTransfer/GetTransferDetails'),
  addTransferInfo: post('/api/StockTransfer/AddTransferInfo'),
  addBacktrackInfo: post('/api/StockTransfer/AddBacktrackInfo'),
  confirmTransferAsync: post('/api/StockTransfer/ConfirmTransfer'),

  createPurchaseReturn: post('/api/PurchaseReturn/AddPurchaseReturn'),
  editPurchaseReturn: post('/api/PurchaseReturn/SavePurchaseReturnInfo'),
  loadPurchaseList: post('/api/PurchaseReturn/GetPurchaseReturnList'),
  loadPurchaseDetail: post('/api/PurchaseReturn/GetPurchaseReturnDetails'),
  sendGoods: post('/api/PurchaseReturn/SaveShipmentInfo'),
  loadOperationRecord: post('/api/PurchaseReturn/GetOperatingRecord'),

  addLogisticsInfo: post('/api/ProductLogistics/AddLogisticsInfo'),
  getGoodsLogisticsDetails: post('/api/ProductLogistics/GetLogisticsDetails'),
  /** Not the `saveLogisticsinfo` above. */
  saveLogisticsInfo: post('/api/ProductLogistics/SaveLogisticsInfo'),
}
