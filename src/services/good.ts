import type { RecycledGood } from '@/models/goods'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const goodService = {
  // Lists
  getGoodListNew: post('/api/Product/GetProductDataList'),
  getGoodBatchList: post('/api/Product/GetProductDataList'),
  getGoodList: post('/api/Product/GetProductList'),
  getGoodListBatch: post('/api/Product/GetProductDataListByBatch'),
  getGoodListBatchPrice: post('/api/Product/GetSavePriceProductList'),
  getProductScreenList: post('/Api/Product/GetProductForOutPro'),
  loadProductScreenList: post('/api/Product/GetProductScreenList'),
  GetProductScreenListV2: post('/api/Product/GetProductScreenListV2'),
  loadProductScreenListReplace: post('/api/Product/GetProductSelectList'),
  getGoodByScan: post('/api/Product/GetProductInfoByShowCode'),
  getLikedProducts: post('/api/Product/SearchVNXV2ProductList'),
  getGoodRecordResultId: post('/api/Product/SelectAllRecord'),

  // Figures of a list
  getGoodListSummary: post('/api/Product/GetProductListStats'),
  getGoodListSummaryStockCount: post('/api/Product/GetProductListStats_StockCount'),
  getGoodListSummaryStockCost: post('/api/Product/GetProductListStats_StockCost'),
  getGoodListSummaryHistory: post('/api/Product/GetProductListStats_History'),
  getGoodListSummaryOverdue: post('/api/Product/GetProductListStats_Overdue'),
  getGoodStockData: post('/api/Product/GetStocksStats'),
  getGoodStockCostData: post('/api/Product/GetStockCostStats'),
  getGoodHistoryData: post('/api/Product/GetHistoryStats'),
  getGoodOverdueData: post('/api/Product/GetOverdueStats'),
  getGoodOverdueCountData: post('/api/Product/GetOverdueStats_Count'),
  getGoodOverdueCostData: post('/api/Product/GetOverdueStats_Cost'),

  // Taking into stock
  getGoodConfigsInEdit: () => post('/api/FormConfig/GetConfigInfo')(),
  getLastInstoreGood: () => post('/api/Product/GetAddProductInfo')(),
  getGoodDraft: post('/api/Product/GetProductDraft'),
  saveGoodDraft: post('/api/Product/AddProductDraft'),
  addGood: post('/api/Product/AddProductInfo'),
  updateGood: post('/api/Product/SaveProductInfo'),
  getGoodEditDetail: post('/api/Product/GetProductInfo'),
  getGoodNoRepeat: post('/api/Product/VerifyShopGoodNo'),
  getBrandCategoryInText: post('/api/Common/GetBrandOrCategoryInfo'),
  getGoodSpuList: post('/api/Product/GetSPU'),
  getGoodSkuList: post('/api/Product/GetSKUNew'),
  getGoodSkuDetail: post('/api/Product/GetSearchDetailsNew'),

  // One item
  getGoodDetail: post('/api/Product/GetProductBase'),
  getGoodBaseDetail: post('/api/Product/GetProductDetails'),
  getGoodBusinessStatus: post('/api/Product/GetStatusRecord'),
  getGoodOperateRecord: post('/api/Product/GetOperatingRecord'),
  getGoodReceiptDetail: post('/api/BgFinancial/GetPaymentDetailsByProductId'),
  setGoodPutawayStatus: post('/api/Product/SaveStatusInfo'),
  setGoodLockStatus: post('/api/Product/SaveLockStatusInfo'),
  changeGoodPrice: post('/api/Product/SavePriceInfo'),
  updateGoodOutPicture: post('/api/Product/SaveShowimgUrl'),
  saveProductTags: post('/api/Product/SaveProductTags'),

  // Recycle bin
  deleteProduct: post('/api/Product/DeleteProductInfo'),
  getRecycledProducts: post<PageData<RecycledGood>>('/api/Product/GetRecycledList'),
  restoreDeletedProduct: post('/api/Product/RestoreProductInfo'),

  // Other costs
  getGoodOtherCostSummary: post('/api/Product/GetComprehensiveCost'),
  getGoodOtherCostDetail: post('/api/OtherCost/GetOtherCostDetails'),
  addGoodOtherCost: post('/api/OtherCost/AddOtherCostInfo'),
  updateGoodOtherCost: post('/api/OtherCost/SaveOtherCostInfo'),
  removeGoodOtherCost: post('/api/OtherCost/DelOtherCostInfo'),
  getGoodOtherCostRecord: post('/api/OtherCost/GetOperatingRecord'),
  getGoodOtherCostTypeList: post<PageData<Record<string, unknown>>>('/api/OtherCostType/GetOtherCostTypeList'),
  addGoodOtherCostType: post('/api/OtherCostType/AddOtherCostTypeInfo'),
  updateGoodOtherCostType: post('/api/OtherCostType/SaveOtherCostTypeInfo'),
  removeGoodOtherCostType: post('/api/OtherCostType/DelOtherCostTypeInfo'),

  // Tags
  loadTagDataSource: post('/api/ProductTag/GetProductTagList'),
  loadTagDetail: post('/api/ProductTag/GetProductTagDetails'),
  addTag: post('/api/ProductTag/AddProductTagInfo'),
  editTag: post('/api/ProductTag/SaveProductTagInfo'),
  deleteTag: post('/api/ProductTag/DelProductTagById'),
  loadFilterList: post('/api/TagProductMain/ProductTagDetail'),
  setGoodShiftIn: post('/api/TagProductMain/AddTagProductMainInfo'),
  setGoodShiftOut: post('/api/TagProductMain/DelTagProductMainById'),
  getTagMoveProductList: post('/api/Product/GetTagMoveProductList'),

  // Tag groups
  loadTagGroupDataSource: post('/api/ProductTagGroup/GetProductTagGroupList'),
  loadAddTagGroupDataSource: post('/api/ProductTagGroup/GetProductTagGroupList'),
  loadTagGroupDetail: post('/api/ProductTagGroup/GetProductTagGroupDetails'),
  addTagGroup: post('/api/ProductTagGroup/AddTagGroupInfo'),
  editTagGroup: post('/api/ProductTagGroup/SaveProductTagGroupInfo'),
  deleteTagGroup: post('/api/ProductTagGroup/DelProductTagGroupById'),
  getTagGroupMoveList: post('/api/ProductTagGroup/GetTagGroupMoveTagList'),
  batchMoveTagToGroup: post('/api/ProductTagGroup/MoveTagGroupInfo'),

  // Records of tags
  loadTagRecord: post('/api/ProductTagRecord/GetProductTagRecord'),
  loadSingleTagRecordList: post('/api/ProductTagRecord/GetProductTagRecord'),
  loadTagRecordList: post('/api/ProductTagRecord/GetProductRecordListNew'),
  loadGoodRecordList: post('/api/ProductTagRecord/GetRecByOperPro'),
  loadGoodsRecord: post('/api/ProductRecord/GetProductRecordNew'),

  // Settings
  getGoodConfigs: () => post('/api/FormConfig/GetConfigListById')(),
  updateGoodConfigs: post('/api/FormConfig/SaveConfigInfo'),
  getProductFlowConfigInfo: () => post<{ configSwitch: number }>('/api/Product/GetProductFlowConfigInfo')(),
  modifyProductFlowConfig: post('/api/Product/ModifyProductFlowConfig'),
  getGoodProductDetails: post('/api/ProductOverdue/GetProductOverduetails'),
  updateGoodProductDetails: post('/api/ProductOverdue/SaveProductOverdueInfo'),
  getAccessoryList: post<PageData<Record<string, unknown>>>('/api/ProductAccessory/GetProductAccessoryList'),
  getGoodAccessoryDetails: post<Record<string, unknown>>('/api/ProductAccessory/GetProductAccessoryDetails'),
  addAccessoryInfo: post('/api/ProductAccessory/AddProductAccessoryInfo'),
  saveGoodAccessoryInfo: post('/api/ProductAccessory/SaveProductAccessoryInfo'),
  removeAccessoryByid: post('/api/ProductAccessory/DelProductAccessoryById'),
}
