import { brands } from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { type B2BSearchQuery, B2BTargetType } from '@/models/b2b'
import { GoodType } from '@/models/good/states'
import { useAppStore } from '@/store/app'

export type MarketSection = FilterSection<keyof B2BSearchQuery>

/** What the goods of one peer can be filtered by. */
export const shopSections: MarketSection[] = [
  { ...brands('brand'), queryKey: 'brand_id' },
  {
    name: 'newOrold',
    label: '商品成色',
    options: () => useAppStore().b2bDictionary.conditionType,
    several: true,
    queryKey: 'conditionType_id',
  },
  { name: 'goodsType', label: '商品类型', options: GoodType, queryKey: 'model_id' },
  { name: 'goodTargetType', label: '适用人群', options: B2BTargetType, asList: true, queryKey: 'suitableCrowd_id' },
  {
    name: 'peerAmount',
    label: '同行价',
    range: 'price',
    queryKey: ['minPrice', 'maxPrice'],
    errorName: false,
  },
]
/** All filters of the goods of all peers, the own shop among them. */
export const feedSections: MarketSection[] = [
  ...shopSections,
  { name: 'isMyselfShop', label: '其他', options: [{ id: 1, name: '本店上传' }] },
]

/** The query for a tab and its filter. A price range without an end is sent without it. */
export function toMarketQuery(sections: MarketSection[], filter: object, category: number | '') {
  const { minPrice, maxPrice, ...query } = toSelect<Partial<B2BSearchQuery>>(sections, filter)
  return {
    ...query,
    ...(minPrice && { minPrice }),
    ...(maxPrice && { maxPrice }),
    category_id: category ? [category] : [],
  }
}
