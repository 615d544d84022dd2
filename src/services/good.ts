import type { GivenCollection } from '@/models/collection'
import type {
  GoodHistoryStats,
  GoodListItem,
  GoodListQuery,
  GoodListSummary,
  GoodOverdueStats,
  GoodStockCostStats,
  GoodStocksStats,
} from '@/models/good/list'
import type { PriceChange } from '@/models/good/price'
import type {
  BusinessRecord,
  ComprehensiveCost,
  FormConfig,
  GoodForm,
  GoodRecord,
  LoadedGood,
  Media,
  OperationRecord,
  ProductBase,
  ProductDetails,
  Provider,
  RecognisedGood,
} from '@/models/good/record'
import type {
  ProductTag,
  ProductTagGroup,
  TagGood,
  TagGoodsMoveRecord,
  TagGoodsQuery,
  TagMoveQuery,
  TagMoveType,
  TagOperationRecord,
} from '@/models/good/tag'
import type { RecycledGood } from '@/models/good/states'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import type { OverdueSetting } from '@/models/good/overdue'
import type { ScannedGood } from '@/models/good/scanned-good'
import type { SkuDetail, SkuRow, SpuRow } from '@/models/good/sku'
import type { ChangeRecord } from '@/models/operate-log'
import type { SourceItem } from '@/models/source-item'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'
import { changes, removes } from './changes'

interface One {
  id: string
}
/** An accessory or a type of other costs; status 1 is enabled. */
interface Entry extends One {
  name: string
  status: number
}
/** `richScan` 1: the code on its label was scanned. */
interface Viewed extends One {
  richScan?: 1
}
/** What the next stock-in begins with. */
interface LastStockIn {
  wareHouse?: SourceItem<string>
  productProvider?: Provider
  productNewOrOld?: { id: string }
}
/** The chosen fields in their order, and every price kind: 1 in use, -1 not. */
interface SavedFormConfig extends Pick<FormConfig, 'shopGoodNoStatus' | 'priceTypeStatus'> {
  list: { id: string; sort: number }[]
  priceList: { id: string; checked: 1 | -1 }[]
}

/** These goods move into or out of the tag `id` or, without any, all that stand behind the `resultId`. */
interface TagGoodsMove extends One {
  productid: string[]
  resultId?: string
}

/** For these goods or, with `selectAll` 1, for all that stand behind the `resultId`. */
interface GoodStatusChange {
  ids: string[]
  status: number
  selectAll?: 1 | 2
  resultId?: string
}

export interface NewGood {
  id: string
  showCode: string
}

export const goodService = {
  // Lists
  getGoodListNew: post<PageData<GoodListItem>, GoodListQuery>('/api/Product/GetProductDataList'),
  getGoodListBatch: post<PageData<GoodListItem>, GoodListQuery>('/api/Product/GetProductDataListByBatch'),
  getGoodListBatchPrice: post<PageData<GoodListItem>, GoodListQuery>('/api/Product/GetSavePriceProductList'),
  getGoodByScan: post<ScannedGood[], string[]>('/api/Product/GetProductInfoByShowCode'),
  getLikedProducts: post<{ list?: { productNo: string }[] }, { imgUrl: string }>('/api/Product/SearchVNXV2ProductList'),
  /** Keeps what a list finds, for a change of all of it. */
  getGoodRecordResultId: post<string, GoodListQuery>('/api/Product/SelectAllRecord'),

  // Figures of a list
  getGoodListSummary: post<GoodListSummary, GoodListQuery>('/api/Product/GetProductListStats'),
  getGoodStockData: post<GoodStocksStats, GoodListQuery>('/api/Product/GetStocksStats'),
  getGoodStockCostData: post<GoodStockCostStats, GoodListQuery>('/api/Product/GetStockCostStats'),
  getGoodHistoryData: post<GoodHistoryStats, GoodListQuery>('/api/Product/GetHistoryStats'),
  getGoodOverdueData: post<GoodOverdueStats, GoodListQuery>('/api/Product/GetOverdueStats'),

  // Taking into stock
  getGoodConfigsInEdit: () => post<GoodForm>('/api/FormConfig/GetConfigInfo')(),
  getLastInstoreGood: () => post<LastStockIn | null>('/api/Product/GetAddProductInfo')(),
  getGoodDraft: post<string, { status: number }>('/api/Product/GetProductDraft'),
  saveGoodDraft: post<unknown, { status: number; draft: string }>('/api/Product/AddProductDraft'),
  addGood: changes('good', post<NewGood, GoodRecord>('/api/Product/AddProductInfo')),
  updateGood: changes('good', post<unknown, GoodRecord>('/api/Product/SaveProductInfo')),
  getGoodEditDetail: post<LoadedGood, One>('/api/Product/GetProductInfo'),
  getGoodNoRepeat: post<boolean, { shopGoodNo: string }>('/api/Product/VerifyShopGoodNo'),
  getBrandCategoryInText: post<RecognisedGood, { articleContent: string }>('/api/Common/GetBrandOrCategoryInfo'),
  getGoodSpuList: post<PageData<SpuRow>>('/api/Product/GetSPU'),
  getGoodSkuList: post<PageData<SkuRow>>('/api/Product/GetSKUNew'),
  getGoodSkuDetail: post<SkuDetail, { skuNo: string }>('/api/Product/GetSearchDetailsNew'),

  // One item
  getGoodDetail: post<ProductBase, Viewed>('/api/Product/GetProductBase'),
  getGoodBaseDetail: post<ProductDetails, Viewed>('/api/Product/GetProductDetails'),
  getGoodBusinessStatus: post<BusinessRecord[], Viewed>('/api/Product/GetStatusRecord'),
  getGoodOperateRecord: post<OperationRecord[], Viewed>('/api/Product/GetOperatingRecord'),
  getGoodReceiptDetail: post<GivenCollection, One & { consignment: 1 | 2 }>(
    '/api/BgFinancial/GetPaymentDetailsByProductId',
  ),
  setGoodPutawayStatus: changes('good', post<unknown, GoodStatusChange>('/api/Product/SaveStatusInfo')),
  setGoodLockStatus: changes('good', post<unknown, GoodStatusChange>('/api/Product/SaveLockStatusInfo')),
  changeGoodPrice: changes('good', post<unknown, PriceChange[]>('/api/Product/SavePriceInfo')),
  updateGoodOutPicture: changes(
    'goodPage',
    post<unknown, One & { type: 1 | 2; showimgUrlList: Media[] }>('/api/Product/SaveShowimgUrl'),
  ),
  saveProductTags: changes('tag', post<unknown, One & { tagList: string[] }>('/api/Product/SaveProductTags')),

  // Recycle bin
  deleteProduct: removes('good', post<unknown, One>('/api/Product/DeleteProductInfo')),
  getRecycledProducts: post<PageData<RecycledGood>>('/api/Product/GetRecycledList'),
  restoreDeletedProduct: changes('good', post<unknown, One>('/api/Product/RestoreProductInfo')),

  // Other costs
  getGoodOtherCostSummary: post<ComprehensiveCost, Viewed>('/api/Product/GetComprehensiveCost'),
  getGoodOtherCostDetail: post<OtherCost, One>('/api/OtherCost/GetOtherCostDetails'),
  addGoodOtherCost: changes('otherCost', post<unknown, OtherCostForm>('/api/OtherCost/AddOtherCostInfo')),
  updateGoodOtherCost: changes('otherCost', post<unknown, OtherCostForm>('/api/OtherCost/SaveOtherCostInfo')),
  removeGoodOtherCost: removes('otherCost', post<unknown, One>('/api/OtherCost/DelOtherCostInfo')),
  getGoodOtherCostRecord: post<PageData<ChangeRecord>>('/api/OtherCost/GetOperatingRecord'),
  getGoodOtherCostTypeList: post<PageData<Entry>>('/api/OtherCostType/GetOtherCostTypeList'),
  addGoodOtherCostType: changes(
    'otherCostType',
    post<One, Omit<Entry, 'id'>>('/api/OtherCostType/AddOtherCostTypeInfo'),
  ),
  updateGoodOtherCostType: changes('otherCostType', post<unknown, Entry>('/api/OtherCostType/SaveOtherCostTypeInfo')),
  removeGoodOtherCostType: removes('otherCostType', post<unknown, One>('/api/OtherCostType/DelOtherCostTypeInfo')),

  // Tags
  loadTagDataSource: post<PageData<ProductTag>>('/api/ProductTag/GetProductTagList'),
  loadTagDetail: post<ProductTag, One>('/api/ProductTag/GetProductTagDetails'),
  addTag: changes('tag', post<One, { name: string; groupId?: string }>('/api/ProductTag/AddProductTagInfo')),
  /** The group's key is spelled so here. */
  editTag: changes(
    'tag',
    post<unknown, One & { name: string; status: 1 | 2; groupid?: string }>('/api/ProductTag/SaveProductTagInfo'),
  ),
  deleteTag: removes('tag', post<unknown, One>('/api/ProductTag/DelProductTagById')),

  // Goods of a tag
  GetProductScreenListV2: post<PageData<TagGood> & { stock: number }, TagGoodsQuery>(
    '/api/Product/GetProductScreenListV2',
  ),
  getTagMoveProductList: post<PageData<GoodListItem>, TagMoveQuery>('/api/Product/GetTagMoveProductList'),
  /** Keeps all that the list finds, for a move of it. */
  getTagMoveResultId: (query: TagMoveQuery) =>
    post<string, TagMoveQuery & { pageIndex: -1 }>('/api/Product/GetTagMoveProductList')({ ...query, pageIndex: -1 }),
  setGoodShiftIn: changes('taggedGoods', post<unknown, TagGoodsMove>('/api/TagProductMain/AddTagProductMainInfo')),
  setGoodShiftOut: changes('taggedGoods', post<unknown, TagGoodsMove>('/api/TagProductMain/DelTagProductMainById')),

  // Tag groups
  loadTagGroupDataSource: post<PageData<ProductTagGroup> & { noGroup: number }>(
    '/api/ProductTagGroup/GetProductTagGroupList',
  ),
  loadAddTagGroupDataSource: post<PageData<ProductTagGroup>>('/api/ProductTagGroup/GetProductTagGroupList'),
  loadTagGroupDetail: post<PageData<ProductTag>>('/api/ProductTagGroup/GetProductTagGroupDetails'),
  addTagGroup: changes('tag', post<unknown, { name: string }>('/api/ProductTagGroup/AddTagGroupInfo')),
  editTagGroup: changes('tag', post<unknown, One & { name: string }>('/api/ProductTagGroup/SaveProductTagGroupInfo')),
  deleteTagGroup: removes('tag', post<unknown, One>('/api/ProductTagGroup/DelProductTagGroupById')),
  getTagGroupMoveList: post<PageData<Pick<ProductTag, 'id' | 'name'>>>('/api/ProductTagGroup/GetTagGroupMoveTagList'),
  batchMoveTagToGroup: changes(
    'tag',
    post<unknown, { moveType: TagMoveType; tagIds: string[]; groupId: string }>(
      '/api/ProductTagGroup/MoveTagGroupInfo',
    ),
  ),

  // Records of tags
  loadSingleTagRecordList: post<TagOperationRecord[], One>('/api/ProductTagRecord/GetProductTagRecord'),
  loadTagRecordList: post<{ data: TagOperationRecord[]; total: number }>(
    '/api/ProductTagRecord/GetProductRecordListNew',
  ),
  loadGoodsRecord: post<{ data: TagGoodsMoveRecord[]; total: number }>('/api/ProductRecord/GetProductRecordNew'),

  // Settings
  getGoodConfigs: () => post<FormConfig>('/api/FormConfig/GetConfigListById')(),
  updateGoodConfigs: post<unknown, SavedFormConfig>('/api/FormConfig/SaveConfigInfo'),
  getProductFlowConfigInfo: () => post<{ configSwitch: number }>('/api/Product/GetProductFlowConfigInfo')(),
  modifyProductFlowConfig: post<unknown, { configSwitch: 0 | 1 }>('/api/Product/ModifyProductFlowConfig'),
  getGoodProductDetails: post<OverdueSetting, One>('/api/ProductOverdue/GetProductOverduetails'),
  updateGoodProductDetails: changes(
    'good',
    post<unknown, One & Pick<OverdueSetting, 'overDueStandard'> & { data: { id: string; overdueDay: number }[] }>(
      '/api/ProductOverdue/SaveProductOverdueInfo',
    ),
  ),
  getAccessoryList: post<PageData<Entry>>('/api/ProductAccessory/GetProductAccessoryList'),
  getGoodAccessoryDetails: post<Entry, One>('/api/ProductAccessory/GetProductAccessoryDetails'),
  addAccessoryInfo: changes(
    'accessory',
    post<unknown, Omit<Entry, 'id'>>('/api/ProductAccessory/AddProductAccessoryInfo'),
  ),
  saveGoodAccessoryInfo: changes('accessory', post<unknown, Entry>('/api/ProductAccessory/SaveProductAccessoryInfo')),
  removeAccessoryByid: removes('accessory', post<unknown, One>('/api/ProductAccessory/DelProductAccessoryById')),

  // No page asks these: newer ones do their work
  getGoodBatchList: post('/api/Product/GetProductDataList'),
  getGoodList: post('/api/Product/GetProductList'),
  getProductScreenList: post('/Api/Product/GetProductForOutPro'),
  loadProductScreenList: post('/api/Product/GetProductScreenList'),
  loadProductScreenListReplace: post('/api/Product/GetProductSelectList'),
  getGoodListSummaryStockCount: post('/api/Product/GetProductListStats_StockCount'),
  getGoodListSummaryStockCost: post('/api/Product/GetProductListStats_StockCost'),
  getGoodListSummaryHistory: post('/api/Product/GetProductListStats_History'),
  getGoodListSummaryOverdue: post('/api/Product/GetProductListStats_Overdue'),
  getGoodOverdueCountData: post('/api/Product/GetOverdueStats_Count'),
  getGoodOverdueCostData: post('/api/Product/GetOverdueStats_Cost'),
  loadFilterList: post('/api/TagProductMain/ProductTagDetail'),
  loadTagRecord: post('/api/ProductTagRecord/GetProductTagRecord'),
  loadGoodRecordList: post('/api/ProductTagRecord/GetRecByOperPro'),
}
