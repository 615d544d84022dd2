import { loadUsualCategories } from '@/hooks/categories'
import { useDictionary } from '@/hooks/dictionary'
import { seesGoodTimes } from '@/hooks/permission'
import { loadSaleChannels } from '@/hooks/sale-channels'
import type { DictionaryName } from '@/models/dictionary'
import { ReceiptVoucher } from '@/models/finance'
import { type PriceKey, knowsPrice } from '@/models/good/price'
import { type TagFilterPickItem, TagLook } from '@/models/good/tag'
import { StaffGroup } from '@/models/organisation'
import { childrenOf, withNote } from '@/models/source-item'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import type { FilterSection } from './filter-table'
import type { PagePath } from '@/shell'

// Filter sections that many lists share. A list overrides parts of them: `{ ...employees('seller', '销售员'), queryKey:
// 'sellers' }`.

/** Picks employees, also disabled ones, because old records have them. */
export const employees = <Name extends string>(
  name: Name,
  label: string,
  group: keyof typeof StaffGroup = 'staff',
): FilterSection<Name> => ({
  name,
  label,
  page: 'pages/picker-pages/employee',
  params: { title: label, userType: StaffGroup[group], isIncludedFreeze: true },
})

export const customers = <Name extends string>(name: Name, label: string, params?: object): FilterSection<Name> => ({
  name,
  label,
  page: 'pages/picker-pages/customer-multiple',
  params: { title: label, userType: 1, ...params },
  rowKey: 'customerId',
})

export const warehouses = <Name extends string>(
  name: Name,
  label: string,
  page: PagePath = 'pages/picker-pages/warehouse',
): FilterSection<Name> => ({
  name,
  label,
  page,
  params: { title: label },
})

export const brands = <Name extends string>(name: Name): FilterSection<Name> => ({ name, label: '品牌', brands: true })

function tagChoice(tags: TagFilterPickItem[] = []) {
  const ids = (shown: boolean) => tags.filter(({ type }) => (type === TagLook.show) === shown).map(({ id }) => id)
  return { lookList: ids(true), lookNotList: ids(false) }
}
/** Picks tags that the goods must have or must not have. */
export const goodTags = <Name extends string>(name: Name, label = '商品标签'): FilterSection<Name> => ({
  name,
  label,
  page: 'pages/picker-pages/good-label-filter',
  format: (tags: TagFilterPickItem[]) =>
    tags.map((tag) => withNote(tag.name, tag.type === TagLook.show ? '看' : '不看')).join(','),
  toQuery: tagChoice,
})

/** Like `goodTags`, for the list of goods: its query leaves out an empty list of tags to have. */
export const tagsOfGoods = <Name extends string>(name: Name): FilterSection<Name> => ({
  ...goodTags(name),
  toQuery(tags: TagFilterPickItem[] = []) {
    const { lookList, lookNotList } = tagChoice(tags)
    return lookList.length ? { lookList, lookNotList } : { lookNotList }
  },
})

/** Picks shops; shown to users who have several. */
export const shops = <Name extends string>(name: Name, label = '所属门店'): FilterSection<Name> => ({
  name,
  label,
  options: () => useUserStore().userShops,
  several: true,
  shown: () => useUserStore().showUserShop,
})

/** Options from one of the server's dictionaries. */
export const dictionary = <Name extends string>(
  name: Name,
  label: string,
  dictionary: DictionaryName,
): FilterSection<Name> => ({
  name,
  label,
  options: () => useDictionary().getDicByName(dictionary),
  several: true,
})

/** How the goods came to the shop; left out for users who may not see it, because the filter would tell them. */
export const goodSources = <Name extends string>(name: Name): FilterSection<Name> => ({
  ...dictionary(name, '商品来源', 'OldProductSource'),
  shown: () => useUserStore().hasPermission('products_manage_products_source'),
})

/** Whether there are pictures of the payment. */
export const vouchers = <Name extends string>(name: Name, label: string): FilterSection<Name> => ({
  name,
  label,
  options: ReceiptVoucher,
  asList: true,
})

/** Picks sales channels. */
export const saleChannels = <Name extends string>(name: Name, label = '销售途径'): FilterSection<Name> => ({
  name,
  label,
  load: loadSaleChannels,
  grouped: true,
})

/** Whether the user may see a price. Otherwise its filter is left out, too. */
export const seesPrices = (key: PriceKey) => knowsPrice(key, useUserStore().hasPermission)

const priceSection = <Key extends string>(name: PriceKey, label: string, queryKey: [Key, Key]): FilterSection<Key> => ({
  name,
  label,
  range: 'price',
  shown: () => seesPrices(name),
  queryKey,
})
/** The prices of goods that the user may see. */
export const goodPrices = [
  priceSection('costPrice', '成本价', ['minCostPrice', 'maxCostPrice']),
  priceSection('sellPrice', '销售价', ['minSellPrice', 'maxSellPrice']),
  priceSection('peerPrice', '同行价', ['minPeerPrice', 'maxPeerPrice']),
]

/** When goods came or were put on sale; left out for users who may not see it. */
export const goodTime = <Name extends string>(name: Name, label: string): FilterSection<Name> => ({
  name,
  label,
  range: 'date',
  shown: seesGoodTimes,
})

/** What customers have paid or got back; left out for users who may not see it, because the filter would tell them. */
export const dealAmounts = <Name extends string>(
  name: Name,
  label: string,
  errorName: string,
): FilterSection<Name> => ({
  name,
  label,
  range: 'price',
  errorName,
  shown: () => useUserStore().hasPermission('business_order_deal'),
})

const categoryTree = () => useAppStore().getCategory

/** Both levels of categories. In the query the second level stands inside the first. */
export const categories = <Name extends string>(
  name: Name,
  label: string,
  parentKey = 'parentId',
): [FilterSection<Name>, FilterSection<never>] => [
  {
    name,
    label,
    options: categoryTree,
    several: true,
    toQuery: (ids: unknown[] = [], { childCategory }) =>
      ids.map((id) => ({ [parentKey]: id, children: childrenOf(categoryTree(), [id], childCategory as unknown[]) })),
  },
  {
    name: 'childCategory',
    label: '二级品类',
    options: categoryTree,
    load: loadUsualCategories,
    grouped: true,
    groupsOf: name,
    queryKey: false,
  },
]
