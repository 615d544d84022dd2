import type { GivenCollection } from '@/models/collection'
import type { Entry } from '@/models/entry'
import type {
  GoodHistoryStats,
  GoodListItem,
  GoodListQuery,
  GoodListSummary,
  GoodOverdueStats,
  GoodStockCostStats,
  GoodStocksStats,
  PricedGood,
} from '@/models/good/list'
import type { PriceChange } from '@/models/good/price'
import {
  type AnsweredBase,
  type AnsweredForm,
  type BusinessRecord,
  type ComprehensiveCost,
  type FormConfig,
  type GoodRecord,
  type LoadedGood,
  type Media,
  type OperationRecord,
  type ProductDetails,
  type Provider,
  type RecognisedGood,
  fileNameOf,
  picturesOf,
} from '@/models/good/record'
import type {
  MovableGood,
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
import { hasAmount, isHidden } from '@/models/hidden'
import type { ChangeRecord } from '@/models/operate-log'
import type { Named } from '@/models/named'
import type { SourceItem } from '@/models/source-item'
import { openPage } from '@/shell'
import { list, orUnset, post, query } from '@/utils/request/operation'
import { session } from '@/utils/request/session'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'
import { type Alike, creates, firstOf, search, unseen } from './creates'

/** The item to show; `richScan` 1: its label was scanned. */
interface Viewed extends WithId {
  richScan?: 1
}
/** The values that the next stock-in takes over. */
interface LastStockIn {
  wareHouse?: SourceItem<string>
  productProvider?: Provider
  productNewOrOld?: { id: string }
}
/** The form's fields in their order, and all price kinds: 1 in use, -1 not. */
interface SavedFormConfig {
  shopGoodNoStatus: 1 | 2
  priceTypeStatus: 1 | 2
  list: { id: string; sort: number }[]
  priceList: { id: string; checked: 1 | -1 }[]
}

/**
 * Adds goods to the tag `id`, or removes them from it. Without any in the list, it applies to all results of the search
 * `resultId`.
 */
interface TagGoodsMove extends WithId {
  productid: string[]
  resultId?: string
}

/** The goods to change or, with `selectAll` 1, all results of the search `resultId`. */
interface GoodStatusChange {
  ids: string[]
  status: number
  selectAll?: 1 | 2
  resultId?: string
}

export interface NewGood {
  id: string
  showCode: string
  /** Known of an item that was looked up because the answer to its stock-in got lost, like its first photo. */
  name?: string
  imgUrl?: string
}

export const goodService = {
  // Lists
  getGoodListNew: query<PageData<GoodListItem>, Paging & GoodListQuery>('/api/Product/GetProductDataList'),
  getGoodListBatch: query<PageData<GoodListItem>, Paging & GoodListQuery>('/api/Product/GetProductDataListByBatch'),
  getGoodListBatchPrice: query<PageData<PricedGood>, Paging & GoodListQuery>('/api/Product/GetSavePriceProductList'),
  getGoodByScan: list<ScannedGood, string[]>('/api/Product/GetProductInfoByShowCode'),
  getLikedProducts: post<{ list?: { productNo: string }[] }, { imgUrl: string }>('/api/Product/SearchVNXV2ProductList'),
  /** Stores the results of a search on the server, so that all of them can be changed at once. */
  getGoodRecordResultId: query<string, GoodListQuery>('/api/Product/SelectAllRecord'),

  // Figures of a list
  getGoodListSummary: query<GoodListSummary, Paging & GoodListQuery>('/api/Product/GetProductListStats'),
  getGoodStockData: query<GoodStocksStats, GoodListQuery>('/api/Product/GetStocksStats'),
  getGoodStockCostData: query<GoodStockCostStats, GoodListQuery>('/api/Product/GetStockCostStats'),
  getGoodHistoryData: query<GoodHistoryStats, GoodListQuery>('/api/Product/GetHistoryStats'),
  getGoodOverdueData: query<GoodOverdueStats, GoodListQuery>('/api/Product/GetOverdueStats'),

  // Taking into stock
  getGoodConfigsInEdit: () => post<AnsweredForm>('/api/FormConfig/GetConfigInfo')(),
  getLastInstoreGood: () => post<LastStockIn | null>('/api/Product/GetAddProductInfo')(),
  getGoodDraft: post<string, { status: number }>('/api/Product/GetProductDraft'),
  saveGoodDraft: post<unknown, { status: number; draft: string }>('/api/Product/AddProductDraft'),
  addGood: creates('good', post<NewGood, GoodRecord>('/api/Product/AddProductInfo'), {
    what: '商品',
    look({ stockInDate: day }) {
      const days = { stockInStartDate: day, stockInEndDate: day }
      return openPage('pages/good/list/list', { defaultQuery: days, defaultFormatedQuery: days })
    },
    alike: sameGoods,
  }),
  updateGood: edits('good', post<unknown, GoodRecord>('/api/Product/SaveProductInfo')),
  getGoodEditDetail: post<LoadedGood, WithId>('/api/Product/GetProductInfo'),
  getGoodNoRepeat: post<boolean, { shopGoodNo: string }>('/api/Product/VerifyShopGoodNo'),
  getBrandCategoryInText: post<RecognisedGood, { articleContent: string }>('/api/Common/GetBrandOrCategoryInfo'),
  getGoodSpuList: query<PageData<SpuRow>, Paging & { keyWords: string; brandId: string; categoryId: number }>(
    '/api/Product/GetSPU',
  ),
  /** Styles that look like a photo, or those of a family. */
  getGoodSkuList: query<PageData<SkuRow>, Paging & { keyWords: string; img?: string; spuId?: string }>(
    '/api/Product/GetSKUNew',
  ),
  getGoodSkuDetail: post<SkuDetail, { skuNo: string }>('/api/Product/GetSearchDetailsNew'),

  // One item
  getGoodDetail: post<AnsweredBase, Viewed>('/api/Product/GetProductBase'),
  getGoodBaseDetail: post<ProductDetails, Viewed>('/api/Product/GetProductDetails'),
  getGoodBusinessStatus: list<BusinessRecord, Viewed>('/api/Product/GetStatusRecord'),
  getGoodOperateRecord: list<OperationRecord, Viewed>('/api/Product/GetOperatingRecord'),
  getGoodReceiptDetail: post<GivenCollection | null, WithId & { consignment: 1 | 2 }>(
    '/api/BgFinancial/GetPaymentDetailsByProductId',
  ),
  setGoodPutawayStatus: changes('good', (change: GoodStatusChange) =>
    post<unknown, GoodStatusChange>('/api/Product/SaveStatusInfo', { takesLong: change.selectAll === 1 })(change),
  ),
  setGoodLockStatus: changes('good', (change: GoodStatusChange) =>
    post<unknown, GoodStatusChange>('/api/Product/SaveLockStatusInfo', { takesLong: change.selectAll === 1 })(change),
  ),
  changeGoodPrice: edits('good', post<unknown, PriceChange[]>('/api/Product/SavePriceInfo')),
  updateGoodOutPicture: edits(
    'good',
    post<unknown, WithId & { type: 1 | 2; showimgUrlList: Media[] }>('/api/Product/SaveShowimgUrl'),
  ),
  saveProductTags: edits('tag', post<unknown, WithId & { tagList: string[] }>('/api/Product/SaveProductTags')),

  // Recycle bin
  deleteProduct: removes('good', post<unknown, WithId>('/api/Product/DeleteProductInfo')),
  getRecycledProducts: query<PageData<RecycledGood>, Paging>('/api/Product/GetRecycledList'),
  restoreDeletedProduct: changes('good', post<unknown, WithId>('/api/Product/RestoreProductInfo')),

  // Other costs
  getGoodOtherCostSummary: post<ComprehensiveCost, Viewed>('/api/Product/GetComprehensiveCost'),
  getGoodOtherCostDetail: post<OtherCost, WithId>('/api/OtherCost/GetOtherCostDetails'),
  addGoodOtherCost: creates('otherCost', post<unknown, OtherCostForm>('/api/OtherCost/AddOtherCostInfo'), {
    what: '其他成本',
    look: ({ productId: id }) => openPage('pages/good/detail/detail', { id, explains: 'cost' }),
    alike: sameCosts,
  }),
  updateGoodOtherCost: edits('otherCost', post<unknown, OtherCostForm>('/api/OtherCost/SaveOtherCostInfo')),
  removeGoodOtherCost: removes('otherCost', post<unknown, WithId>('/api/OtherCost/DelOtherCostInfo')),
  getGoodOtherCostRecord: query<PageData<ChangeRecord>, Paging & WithId>('/api/OtherCost/GetOperatingRecord'),
  getGoodOtherCostTypeList: query<PageData<Entry>, Paging & { status: number; keyWords: string }>(
    '/api/OtherCostType/GetOtherCostTypeList',
  ),
  addGoodOtherCostType: changes(
    'otherCostType',
    post<WithId, Omit<Entry, 'id'>>('/api/OtherCostType/AddOtherCostTypeInfo'),
  ),
  updateGoodOtherCostType: edits('otherCostType', post<unknown, Entry>('/api/OtherCostType/SaveOtherCostTypeInfo')),
  removeGoodOtherCostType: removes('otherCostType', post<unknown, WithId>('/api/OtherCostType/DelOtherCostTypeInfo')),

  // Tags
  loadTagDataSource: query<PageData<ProductTag>, Paging & { name: string; status?: number }>(
    '/api/ProductTag/GetProductTagList',
  ),
  loadTagDetail: post<Omit<ProductTag, 'id' | 'inventory'>, WithId>('/api/ProductTag/GetProductTagDetails'),
  addTag: changes('tag', post<WithId, { name: string; groupId?: string }>('/api/ProductTag/AddProductTagInfo')),
  /** This operation spells the key of the group differently. */
  editTag: edits(
    'tag',
    post<unknown, WithId & { name: string; status: 1 | 2; groupid?: string }>('/api/ProductTag/SaveProductTagInfo'),
  ),
  deleteTag: removes('tag', post<unknown, WithId>('/api/ProductTag/DelProductTagById')),

  // Goods of a tag
  GetProductScreenListV2: query<PageData<TagGood> & { stock: number }, Paging & TagGoodsQuery>(
    '/api/Product/GetProductScreenListV2',
  ),
  getTagMoveProductList: query<PageData<MovableGood>, Paging & TagMoveQuery>('/api/Product/GetTagMoveProductList'),
  /** Stores the results of a search on the server, so that all of them can be moved at once. */
  getTagMoveResultId: (query: TagMoveQuery) =>
    post<string, Partial<Paging> & TagMoveQuery>('/api/Product/GetTagMoveProductList')({ ...query, pageIndex: -1 }),
  setGoodShiftIn: changes('taggedGoods', (move: TagGoodsMove) =>
    post<unknown, TagGoodsMove>('/api/TagProductMain/AddTagProductMainInfo', { takesLong: !!move.resultId })(move),
  ),
  setGoodShiftOut: changes('taggedGoods', (move: TagGoodsMove) =>
    post<unknown, TagGoodsMove>('/api/TagProductMain/DelTagProductMainById', { takesLong: !!move.resultId })(move),
  ),

  // Tag groups
  loadTagGroupDataSource: query<PageData<ProductTagGroup> & { noGroup: number }, Paging & { groupName: string }>(
    '/api/ProductTagGroup/GetProductTagGroupList',
  ),
  loadAddTagGroupDataSource: query<PageData<ProductTagGroup>, Paging & { groupName: string }>(
    '/api/ProductTagGroup/GetProductTagGroupList',
  ),
  /** Without a group's id: the tags that have no group. */
  loadTagGroupDetail: query<PageData<ProductTag>, Paging & WithId & { keyword: string }>(
    '/api/ProductTagGroup/GetProductTagGroupDetails',
  ),
  addTagGroup: changes('tag', post<unknown, { name: string }>('/api/ProductTagGroup/AddTagGroupInfo')),
  editTagGroup: edits('tag', post<unknown, WithId & { name: string }>('/api/ProductTagGroup/SaveProductTagGroupInfo')),
  deleteTagGroup: removes('tag', post<unknown, WithId>('/api/ProductTagGroup/DelProductTagGroupById')),
  getTagGroupMoveList: query<PageData<Named>, Paging & WithId & { moveType: TagMoveType; keyWords?: string }>(
    '/api/ProductTagGroup/GetTagGroupMoveTagList',
  ),
  batchMoveTagToGroup: changes(
    'tag',
    post<unknown, { moveType: TagMoveType; tagIds: string[]; groupId: string }>(
      '/api/ProductTagGroup/MoveTagGroupInfo',
    ),
  ),

  // Records of tags
  loadSingleTagRecordList: list<TagOperationRecord, WithId>('/api/ProductTagRecord/GetProductTagRecord'),
  loadTagRecordList: post<{ data: TagOperationRecord[]; total: number }, Pick<Paging, 'pageIndex' | 'pageSize'>>(
    '/api/ProductTagRecord/GetProductRecordListNew',
  ),
  /** Without a tag's id: the moves of all tags. */
  loadGoodsRecord: post<
    { data: TagGoodsMoveRecord[]; total: number },
    WithId & { tagname: string } & Pick<Paging, 'pageIndex' | 'pageSize'>
  >('/api/ProductRecord/GetProductRecordNew'),

  // Settings
  getGoodConfigs: () => post<FormConfig>('/api/FormConfig/GetConfigListById')(),
  updateGoodConfigs: edits('settings', post<unknown, SavedFormConfig>('/api/FormConfig/SaveConfigInfo')),
  getProductFlowConfigInfo: () => orUnset(post<{ configSwitch: number }>('/api/Product/GetProductFlowConfigInfo')()),
  modifyProductFlowConfig: post<unknown, { configSwitch: 0 | 1 }>('/api/Product/ModifyProductFlowConfig'),
  getGoodProductDetails: (user: WithId) =>
    orUnset(post<OverdueSetting, WithId>('/api/ProductOverdue/GetProductOverduetails')(user)),
  updateGoodProductDetails: edits(
    'good',
    post<unknown, WithId & Pick<OverdueSetting, 'overDueStandard'> & { data: { id: string; overdueDay: number }[] }>(
      '/api/ProductOverdue/SaveProductOverdueInfo',
    ),
  ),
  getAccessoryList: query<PageData<Entry>, Paging & { status: number; name?: string }>(
    '/api/ProductAccessory/GetProductAccessoryList',
  ),
  getGoodAccessoryDetails: post<Omit<Entry, 'id'>, WithId>('/api/ProductAccessory/GetProductAccessoryDetails'),
  addAccessoryInfo: changes(
    'accessory',
    post<unknown, Omit<Entry, 'id'>>('/api/ProductAccessory/AddProductAccessoryInfo'),
  ),
  saveGoodAccessoryInfo: edits('accessory', post<unknown, Entry>('/api/ProductAccessory/SaveProductAccessoryInfo')),
  removeAccessoryByid: removes('accessory', post<unknown, WithId>('/api/ProductAccessory/DelProductAccessoryById')),

  // Not used by any page: newer operations have replaced them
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

async function sameGoods({ name, buyerId, stockInDate, imgUrlList }: GoodRecord): Promise<Alike<NewGood>[]> {
  const [photo] = picturesOf(imgUrlList) // each has a name of its own
  const select = { buyer: [buyerId], stockInStartDate: stockInDate, stockInEndDate: stockInDate }
  const { list } = await search(() =>
    goodService.getGoodListNew({ pageIndex: 1, pageSize: 24, shortcut: { timeSort: 1 }, select }),
  )
  const isLike = (good: GoodListItem) =>
    photo ? fileNameOf(good.imgUrl) === fileNameOf(photo) : good.name.trim() === name.trim()
  const found = await Promise.all(
    list.filter(isLike).map(async (answer) => {
      const stockIn = firstOf(await search(() => goodService.getGoodOperateRecord({ id: answer.id })))
      return { answer, maker: stockIn?.operator, time: stockIn?.operateTime }
    }),
  )
  const seesAll = session.may('products_manage_select_all_warehouse') // owners have the narrower right, too
  return seesAll || !session.may('products_manage_select_specify_warehouse') ? found : [...found, unseen]
}

async function sameCosts({ productId, amount }: OtherCostForm): Promise<Alike[]> {
  const { otherCost, otherCostData = [] } = await search(() => goodService.getGoodOtherCostSummary({ id: productId }))
  if (isHidden(otherCost)) return [unseen]
  const same = otherCostData.filter((cost) => cost.type === 1 && hasAmount(cost.amount, amount)) // entered by hand
  return Promise.all(
    same.map(async ({ id }) => {
      const [{ creator: maker }, { list: history }] = await Promise.all([
        search(() => goodService.getGoodOtherCostDetail({ id })),
        search(() => goodService.getGoodOtherCostRecord({ id, pageIndex: 1, pageSize: 20 })),
      ])
      return { maker, time: firstOf(history)?.operateTime }
    }),
  )
}
