import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  goodPrices,
  goodSources,
  goodTags,
  goodTime,
  shops,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { CustomerType } from '@/models/customer/record'
import type { GoodListQuery } from '@/models/good/list'
import {
  GoodAuthStatus,
  GoodLockStatus,
  GoodMaintainStatus,
  GoodPaymentType,
  GoodStatus,
  GoodTargetType,
  GoodType,
  OverdueStatus,
} from '@/models/good/states'
import { type TagGoodsSelect, tagOrder } from '@/models/good/tag'

/** The keys of the query. The tags are still in one: `toTagSelect` splits them. */
type Key = keyof TagGoodsSelect | 'tagList'

const source: FilterSection<Key> = { ...goodSources('source'), queryKey: 'sources' }
const provider: FilterSection<Key> = { ...customers('provider', '商品来源方'), queryKey: 'providers' }
const brand: FilterSection<Key> = { ...brands('brand'), queryKey: 'brands' }
const stockedIn: FilterSection<Key> = {
  ...goodTime('stockInDate', '入库时间'),
  queryKey: ['stockInStartDate', 'stockInEndDate'],
}
const onSale: FilterSection<Key> = {
  ...goodTime('onSaleDate', '上架时间'),
  queryKey: ['onSaleStartDate', 'onSaleEndDate'],
}
const maintained: FilterSection<Key> = {
  name: 'maintainStatus',
  label: '养护状态',
  options: GoodMaintainStatus,
  asList: true,
}
const [category, childCategory] = categories('category', '品类', 'parentCategoryId')

/** The filters for goods to add to a tag or to remove from it. The keys are spelt like the server's. */
export const moveSections: FilterSection<Key>[] = [
  stockedIn,
  { ...goodTime('arrivalDate', '到货时间'), queryKey: ['arrivalStartDate', 'arrivalEndDate'] },
  onSale,
  brand,
  { ...category, queryKey: 'categorys' },
  childCategory,
  source,
  { name: 'status', label: '库存状态', options: GoodStatus, several: true },
  goodTags('tagList', '标签'),
  { name: 'lockStatus', label: '信息锁定状态', options: GoodLockStatus },
  { ...employees('buyer', '买手'), queryKey: 'buyers' },
  { ...employees('identifierCode', '鉴定师', 'appraisers'), queryKey: 'identifierCodes' },
  { ...employees('maintainerCode', '养护师', 'maintainers'), queryKey: 'maintainerCodes' },
  provider,
  { name: 'providerType', label: '客户类型', options: CustomerType },
  { name: 'payment', label: '付款状态', options: GoodPaymentType },
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  { name: 'type', label: '商品类型', options: GoodType },
  { ...dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'), queryKey: 'newOrOlds' },
  { name: 'targetUserType', label: '适用人群', options: GoodTargetType, asList: true, queryKey: 'targetUserTypes' },
  maintained,
  ...goodPrices,
]

/** The filters for the goods of a tag. */
export const tagSections: FilterSection<Key>[] = [
  { name: 'operateDate', label: '移入时间', range: 'date', queryKey: ['operateStartDate', 'operateEndDate'] },
  stockedIn,
  { ...goodTime('arrivalDate', '到货时间'), queryKey: ['arrivalDateStartDate', 'arrivalDateEndDate'] },
  onSale,
  brand,
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  dictionary('newOrOlds', '商品成色', 'ProductNewOrOld'),
  { name: 'status', label: '库存状态', options: GoodStatus, several: true, reset: [1, 2, 3] },
  shops('shopList'),
  goodTags('tagList', '标签'),
  { ...employees('operator', '操作人', 'responsible'), queryKey: 'operators' },
  { ...employees('buyers', '买手', 'responsible'), queryKey: 'buyers' },
  { ...employees('identifierCode', '鉴定师', 'responsible'), queryKey: 'identifierCodes' },
  maintained,
  { name: 'identifyStatus', label: '鉴定状态', options: GoodAuthStatus, asList: true },
  source,
  provider,
  ...goodPrices,
]

/**
 * Turns the filter and the sort order of a list into the query of the operations for tags. The list's own tag is left
 * out.
 */
export function toTagSelect({ shortcut = {}, select = {} }: GoodListQuery, tagId: string): TagGoodsSelect {
  const { tagList, ...others } = select as { tagList?: { lookList?: string[]; lookNotList?: string[] } }
  const { timeSort = -1, priceSort = -1 } = shortcut
  const without = (ids: string[] = []) => ids.filter((id) => id !== tagId)
  return {
    ...others,
    ...(tagList && { tagLookList: without(tagList.lookList), tagNotLookList: without(tagList.lookNotList) }),
    ...tagOrder({ instore: timeSort, price: priceSort }),
  }
}
