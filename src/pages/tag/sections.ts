import { seesGoodTimes } from '@/hooks/permission'
import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  goodSources,
  goodTags,
  seesPrices,
  shops,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { CustomerType } from '@/models/customer/record'
import type { GoodListQuery } from '@/models/good/list'
import type { PriceKey } from '@/models/good/price'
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

const timeSection = (name: string, label: string, from: string, to: string): FilterSection => ({
  name,
  label,
  range: 'date',
  ends: [from, to],
  shown: seesGoodTimes,
})
const priceSection = (name: PriceKey, label: string): FilterSection => {
  const key = `${name[0]!.toUpperCase()}${name.slice(1)}`
  return { name, label, range: 'price', ends: [`min${key}`, `max${key}`], shown: () => seesPrices(name) }
}
const prices = [
  priceSection('costPrice', '成本价'),
  priceSection('sellPrice', '销售价'),
  priceSection('peerPrice', '同行价'),
]
const peopleSection = (name: string, label: string, userType: number, queryKey: string): FilterSection => ({
  ...employees(name, label, userType),
  queryKey,
})
const source: FilterSection = { ...goodSources('source'), queryKey: 'sources' }
const provider: FilterSection = { ...customers('provider', '商品来源方'), queryKey: 'providers' }
const brand: FilterSection = { ...brands('brand'), queryKey: 'brands' }
const maintained: FilterSection = {
  name: 'maintainStatus',
  label: '养护状态',
  options: GoodMaintainStatus,
  asList: true,
}
const [group, child] = categories('品类', { parentKey: 'parentCategoryId' }) as [FilterSection, FilterSection]

/** The filters for goods to add to a tag or to remove from it. The keys are spelt like the server's. */
export const moveSections: FilterSection[] = [
  timeSection('stockInDate', '入库时间', 'stockInStartDate', 'stockInEndDate'),
  timeSection('arrivalDate', '到货时间', 'arrivalStartDate', 'arrivalEndDate'),
  timeSection('onSaleDate', '上架时间', 'onSaleStartDate', 'onSaleEndDate'),
  brand,
  { ...group, queryKey: 'categorys' },
  child,
  source,
  { name: 'status', label: '库存状态', options: GoodStatus, several: true },
  goodTags('tagList', '标签'),
  { name: 'lockStatus', label: '信息锁定状态', options: GoodLockStatus },
  peopleSection('buyer', '买手', 3, 'buyers'),
  peopleSection('identifierCode', '鉴定师', 4, 'identifierCodes'),
  peopleSection('maintainerCode', '养护师', 5, 'maintainerCodes'),
  provider,
  { name: 'providerType', label: '客户类型', options: CustomerType },
  { name: 'payment', label: '付款状态', options: GoodPaymentType },
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  { name: 'type', label: '商品类型', options: GoodType },
  { ...dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'), queryKey: 'newOrOlds' },
  { name: 'targetUserType', label: '适用人群', options: GoodTargetType, asList: true, queryKey: 'targetUserTypes' },
  maintained,
  ...prices,
]

/** The filters for the goods of a tag. */
export const tagSections: FilterSection[] = [
  { name: 'operateDate', label: '移入时间', range: 'date', ends: ['operateStartDate', 'operateEndDate'] },
  timeSection('stockInDate', '入库时间', 'stockInStartDate', 'stockInEndDate'),
  timeSection('arrivalDate', '到货时间', 'arrivalDateStartDate', 'arrivalDateEndDate'),
  timeSection('onSaleDate', '上架时间', 'onSaleStartDate', 'onSaleEndDate'),
  brand,
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  dictionary('newOrOlds', '商品成色', 'ProductNewOrOld'),
  { name: 'status', label: '库存状态', options: GoodStatus, several: true, reset: [1, 2, 3] },
  shops('shopList'),
  goodTags('tagList', '标签'),
  peopleSection('operator', '操作人', 1, 'operators'),
  peopleSection('buyers', '买手', 1, 'buyers'),
  peopleSection('identifierCode', '鉴定师', 1, 'identifierCodes'),
  maintained,
  { name: 'identifyStatus', label: '鉴定状态', options: GoodAuthStatus, asList: true },
  source,
  provider,
  ...prices,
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
