import { loadUsualCategories } from '@/hooks/categories'
import { useDictionary } from '@/hooks/dictionary'
import { loadSaleChannels } from '@/hooks/sale-channels'
import type { DictionaryName } from '@/models/dictionary'
import { ReceiptVoucher } from '@/models/finance'
import { type PriceKey, knowsPrice } from '@/models/good/price'
import { type TagFilterPickItem, TagLook } from '@/models/good/tag'
import { childrenOf } from '@/models/source-item'
import { useAppStore } from '@/store/app'
import { useUserStore } from '@/store/user'
import type { FilterSection } from './filter-table'
import type { PagePath } from '@/shell'

// Filter sections that many lists share. A list overrides parts of them: `{ ...employees('seller', '销售员'), queryKey:
// 'sellers' }`.

/**
 * Picks employees, also disabled ones, because old records have them. `userType` is the server's code for the kind of
 * employees.
 */
export const employees = (name: string, label: string, userType = 3): FilterSection => ({
  name,
  label,
  page: 'pages/picker-pages/employee',
  params: { title: label, userType, isIncludedFreeze: true },
})

export const customers = (name: string, label: string, params?: object): FilterSection => ({
  name,
  label,
  page: 'pages/picker-pages/customer-multiple',
  params: { title: label, userType: 1, ...params },
  rowKey: 'customerId',
})

export const warehouses = (
  name: string,
  label: string,
  page: PagePath = 'pages/picker-pages/warehouse',
): FilterSection => ({
  name,
  label,
  page,
  params: { title: label },
})

export const brands = (name: string): FilterSection => ({ name, label: '品牌', brands: true })

function tagChoice(tags: TagFilterPickItem[] = []) {
  const ids = (shown: boolean) => tags.filter(({ type }) => (type === TagLook.show) === shown).map(({ id }) => id)
  return { lookList: ids(true), lookNotList: ids(false) }
}
/** Picks tags that the goods must have or must not have. */
export const goodTags = (name: string, label = '商品标签'): FilterSection => ({
  name,
  label,
  page: 'pages/picker-pages/good-label-filter',
  format: (tags: TagFilterPickItem[]) =>
    tags.map((tag) => `${tag.name}(${tag.type === TagLook.show ? '看' : '不看'})`).join(','),
  toQuery: tagChoice,
})

/** Like `goodTags`, for the list of goods: its query leaves out an empty list of tags to have. */
export const tagsOfGoods = (name: string): FilterSection => ({
  ...goodTags(name),
  toQuery(tags: TagFilterPickItem[] = []) {
    const { lookList, lookNotList } = tagChoice(tags)
    return lookList.length ? { lookList, lookNotList } : { lookNotList }
  },
})

/** Picks shops; shown to users who have several. */
export const shops = (name: string, label = '所属门店'): FilterSection => ({
  name,
  label,
  options: () => useUserStore().userShops,
  several: true,
  shown: () => useUserStore().showUserShop,
})

/** Options from one of the server's dictionaries. */
export const dictionary = (name: string, label: string, dictionary: DictionaryName): FilterSection => ({
  name,
  label,
  options: () => useDictionary().getDicByName(dictionary),
  several: true,
})

/** How the goods came to the shop; left out for users who may not see it, because the filter would tell them. */
export const goodSources = (name: string): FilterSection => ({
  ...dictionary(name, '商品来源', 'OldProductSource'),
  shown: () => useUserStore().hasPermission('products_manage_products_source'),
})

/** Whether there are pictures of the payment. */
export const vouchers = (name: string, label: string): FilterSection => ({
  name,
  label,
  options: ReceiptVoucher,
  asList: true,
})

/** Picks sales channels. */
export const saleChannels = (name: string, label = '销售途径'): FilterSection => ({
  name,
  label,
  load: loadSaleChannels,
  grouped: true,
})

/** Whether the user may see a price. Otherwise its filter is left out, too. */
export const seesPrices = (key: PriceKey) => knowsPrice(key, useUserStore().hasPermission)

const categoryTree = () => useAppStore().getCategory

/** Both levels of categories. In the query the second level stands inside the first. */
export const categories = (
  label: string,
  { name = 'category', children = 'childCategory', parentKey = 'parentId' } = {},
): FilterSection[] => [
  {
    name,
    label,
    options: categoryTree,
    several: true,
    toQuery: (ids: unknown[] = [], filter) =>
      ids.map((id) => ({ [parentKey]: id, children: childrenOf(categoryTree(), [id], filter[children] as unknown[]) })),
  },
  {
    name: children,
    label: '二级品类',
    options: categoryTree,
    load: loadUsualCategories,
    grouped: true,
    groupsOf: name,
    toQuery: () => undefined,
  },
]
