import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import type { GoodsReceiptChoice, LogisticsListRow, LogisticsRecord, LogisticsStateChange, ShipmentChange, ShipmentInfo, TrackRecord } from '@/models/logistics'
import type { NewTransfer, StockTransfer, TransferBack, TransferListRow, TransferScope, TransferStatisticsRow, TransferSummary } from '@/models/transfer'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

interface Known { id: string }
interface GoodsParcel { productId: string; useSigningTime: 1 | 2; imgUrl: string; deliveryType: number; tailNumber: string; expressNo?: string; remark: string; video: string }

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

  getTrackList: post<TrackRecord, Known>('/api/Logistics/GetTrackList'),
  getLogisticsList: post<PageData<LogisticsListRow>>('/api/Logistics/GetLogisticsList'),
  getLogisticsDetails: (data: Known, ignoreError?: boolean) => post<LogisticsRecord, Known>('/api/Logistics/GetLogisticsDetails', { ignoreError })(data),
  saveLogisticsStatus: post<unknown, LogisticsStateChange>('/api/Logistics/SaveLogisticsStatus'),
  saveProductDelivery: post<unknown, GoodsReceiptChoice>('/api/Logistics/SaveProductDelivery'),
  saveReceiveInfo: post<unknown, Known & { useSigningTime: 1 | 2; shipment: ShipmentInfo }>('/api/Logistics/SaveReceiveInfo'),
  saveLogisticsinfo: post<unknown, ShipmentChange>('/api/Logistics/SaveLogisticsinfo'),

  getTransferList: post<PageData<TransferListRow>>('/api/StockTransfer/GetTransferDataList'),
  getTransferStatistics: post<TransferSummary[], TransferScope>('/api/StockTransfer/GetTransferStatistics'),
  getStatisticsByType: post<TransferStatisticsRow[], TransferScope & { statisticsType: 1 | 2; pageIndex: number; pageSize: number }>('/api/StockTransfer/GetTransferStatisticsByType'),
  getProductList: post<PageData<GoodListItem>, GoodListQuery>('/api/Product/GetProductDataList'),
  getFindGoodDetail: post<StockTransfer, Known>('/api/StockTransfer/GetTransferDetails'),
  addTransferInfo: post<unknown, NewTransfer>('/api/StockTransfer/AddTransferInfo'),
  addBacktrackInfo: post<unknown, TransferBack>('/api/StockTransfer/AddBacktrackInfo'),
  confirmTransferAsync: post<unknown, Known & { type: 1 | 2 }>('/api/StockTransfer/ConfirmTransfer'),

  createPurchaseReturn: post('/api/PurchaseReturn/AddPurchaseReturn'),
  editPurchaseReturn: post('/api/PurchaseReturn/SavePurchaseReturnInfo'),
  loadPurchaseList: post('/api/PurchaseReturn/GetPurchaseReturnList'),
  loadPurchaseDetail: post('/api/PurchaseReturn/GetPurchaseReturnDetails'),
  sendGoods: post('/api/PurchaseReturn/SaveShipmentInfo'),
  loadOperationRecord: post('/api/PurchaseReturn/GetOperatingRecord'),

  addLogisticsInfo: post<unknown, GoodsParcel>('/api/ProductLogistics/AddLogisticsInfo'),
  getGoodsLogisticsDetails: post('/api/ProductLogistics/GetLogisticsDetails'),
  /** Not the `saveLogisticsinfo` above. */
  saveLogisticsInfo: post('/api/ProductLogistics/SaveLogisticsInfo'),
}
