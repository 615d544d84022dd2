import type {
  CheckItem,
  CheckList,
  CheckListQuery,
  CheckPlan,
  CheckSearch,
  Count,
  ItemCount,
  NewPlan,
  PlanCounts,
  PlanQuery,
  ReaderCounts,
  ScannedItem,
  WarehousesToCount,
} from '@/models/count'
import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import type {
  GoodsParcel,
  GoodsReceiptChoice,
  LogisticsListQuery,
  LogisticsListRow,
  LogisticsRecord,
  LogisticsStateChange,
  ShipmentChange,
  ShipmentInfo,
  TrackRecord,
} from '@/models/logistics'
import type { ChangeHistory } from '@/models/operate-log'
import type {
  PurchaseReturn,
  PurchaseReturnEditPayload,
  PurchaseReturnPayload,
  PurchaseReturnQuery,
  PurchaseReturnRow,
} from '@/models/purchase-return'
import type {
  NewTransfer,
  StockTransfer,
  TransferBack,
  TransferListQuery,
  TransferListRow,
  TransferScope,
  TransferStatisticsRow,
  TransferSummary,
} from '@/models/transfer'
import { openPage } from '@/shell'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { creates } from './creates'

export const inventoryService = {
  getCheckPlanListNew: query<PageData<CheckPlan>, Paging & PlanQuery>('/api/StockCheck/GetCheckPlanDataList'),
  getCheckPlanSummary: query<PlanCounts, Paging & PlanQuery>('/api/StockCheck/GetCheckPlanStats'),
  getCheckList: query<CheckList, Paging & CheckListQuery>('/api/StockCheck/GetCheckList'),
  addCheckPlanInfo: creates('count', post<unknown, NewPlan>('/api/StockCheck/AddCheckPlanInfo'), {
    what: '盘点',
    look: () => openPage('pages/stock-counting/list'),
  }),
  removeCheckPlan: removes('count', post<unknown, WithId>('/api/StockCheck/DelCheckPlanById', { takesLong: true })),
  overCheckPlan: changes('count', post<unknown, WithId>('/api/StockCheck/SaveCheckPlanInfo', { takesLong: true })),
  saveCheckInfo: edits('count', post<unknown, WithId & Count & Partial<ItemCount>>('/api/StockCheck/SaveCheckInfo')),
  getCheckDetailByScan: post<ScannedItem, WithId & { productId: string }>('/api/StockCheck/GetCheckDetails'),
  saveCheckInfoByScan: edits('count', post<unknown, ItemCount>('/api/StockCheck/SaveCheckInfoById')),
  searchCheckProducts: query<PageData<CheckItem>, Paging & CheckSearch>('/api/StockCheck/GetCheckProductsList'),
  getInventoryWarehouse: post<WarehousesToCount, { keyWords: string; shopId: string[] }>(
    '/api/Warehouse/GetWarehouseSelect',
  ),
  getRFIDCheckList: (data: WithId & { productIds: string[] }, ignoreError?: boolean) =>
    list<CheckItem, typeof data>('/api/StockCheck/GetRFIDCheckList', { ignoreError })(data),
  saveRFIDCheckList: edits('count', post<unknown, ReaderCounts>('/api/StockCheck/SaveRFIDCheckInfo')),

  getTrackList: post<TrackRecord, WithId>('/api/Logistics/GetTrackList'),
  getLogisticsList: query<PageData<LogisticsListRow>, Paging & LogisticsListQuery>('/api/Logistics/GetLogisticsList'),
  getLogisticsDetails: (data: WithId, ignoreError?: boolean) =>
    post<LogisticsRecord, WithId>('/api/Logistics/GetLogisticsDetails', { ignoreError })(data),
  saveLogisticsStatus: changes('parcel', post<unknown, LogisticsStateChange>('/api/Logistics/SaveLogisticsStatus')),
  saveProductDelivery: changes('parcel', post<unknown, GoodsReceiptChoice>('/api/Logistics/SaveProductDelivery')),
  saveReceiveInfo: changes(
    'parcel',
    post<unknown, WithId & { useSigningTime: 1 | 2; shipment: ShipmentInfo }>('/api/Logistics/SaveReceiveInfo'),
  ),
  saveLogisticsinfo: edits('parcel', post<unknown, ShipmentChange>('/api/Logistics/SaveLogisticsinfo')),

  getTransferList: query<PageData<TransferListRow>, Paging & TransferListQuery>(
    '/api/StockTransfer/GetTransferDataList',
  ),
  getTransferStatistics: list<TransferSummary, TransferScope>('/api/StockTransfer/GetTransferStatistics'),
  getStatisticsByType: list<
    TransferStatisticsRow,
    TransferScope & { statisticsType: 1 | 2; pageIndex: number; pageSize: number }
  >('/api/StockTransfer/GetTransferStatisticsByType'),
  getProductList: query<PageData<GoodListItem>, Paging & GoodListQuery>('/api/Product/GetProductDataList'),
  /** A transfer, despite the operation's name. */
  getFindGoodDetail: post<StockTransfer, WithId>('/api/StockTransfer/GetTransferDetails'),
  addTransferInfo: creates('transfer', post<unknown, NewTransfer>('/api/StockTransfer/AddTransferInfo'), {
    what: '移库单',
    look: () => openPage('pages/shifting-parking/list/list', { defaultQuery: { iQueryOwn: 1 } }),
  }),
  addBacktrackInfo: changes('transfer', post<unknown, TransferBack>('/api/StockTransfer/AddBacktrackInfo')),
  confirmTransferAsync: changes(
    'transfer',
    post<unknown, WithId & { type: 1 | 2 }>('/api/StockTransfer/ConfirmTransfer'),
  ),

  createPurchaseReturn: creates(
    'purchaseReturn',
    post<unknown, PurchaseReturnPayload>('/api/PurchaseReturn/AddPurchaseReturn'),
    {
      what: '采购退货单',
      look: ({ returnTime: day }) =>
        openPage('pages/purchase-return/list', { defaultQuery: { returnTimeRange: [day, day] } }),
    },
  ),
  editPurchaseReturn: edits(
    'purchaseReturn',
    post<unknown, PurchaseReturnEditPayload>('/api/PurchaseReturn/SavePurchaseReturnInfo'),
  ),
  loadPurchaseList: query<PageData<PurchaseReturnRow>, Paging & PurchaseReturnQuery>(
    '/api/PurchaseReturn/GetPurchaseReturnList',
  ),
  loadPurchaseDetail: post<PurchaseReturn, WithId>('/api/PurchaseReturn/GetPurchaseReturnDetails'),
  sendGoods: changes(
    'purchaseReturn',
    post<unknown, WithId & { shipmentStatus: 1; shipment: ShipmentInfo }>('/api/PurchaseReturn/SaveShipmentInfo'),
  ),
  loadOperationRecord: post<ChangeHistory, WithId & { pageIndex: -1 }>('/api/PurchaseReturn/GetOperatingRecord'),

  addLogisticsInfo: changes('parcel', post<unknown, GoodsParcel>('/api/ProductLogistics/AddLogisticsInfo')),

  // Not used by any page: newer operations have replaced them
  getCheckPlanList: post('/api/StockCheck/GetCheckPlanList'),
  getCheckSearchLog: post('/api/StockCheck/GetCheckSearchLog'),
  getGoodsLogisticsDetails: post('/api/ProductLogistics/GetLogisticsDetails'),
  /** Not to be confused with `saveLogisticsinfo` above. */
  saveLogisticsInfo: post('/api/ProductLogistics/SaveLogisticsInfo'),
}
