import type { GoodSelect as Select } from '@/models/good/list'
import type { Context } from '../store/context.ts'
import { search } from '../store/good-search.ts'
import { everyRecord } from '../store/goods.ts'

/** The conditions for goods in lists of parcels and transfers. */
export interface GoodSelect {
  shopIds?: string[]
  providers?: string[]
  tagList?: Select['tagList']
  brands?: string[]
  categorys?: { parentId: string; children: string[] }[]
  sources?: string[]
  newOrOlds?: string[]
}
/** The goods that match the conditions, also sold ones. A parcel or transfer must contain one of them. */
export const goodsAmong = (
  context: Context,
  { shopIds, providers, tagList, brands, categorys, sources, newOrOlds }: GoodSelect,
  warehouses: string[] = [],
) =>
  new Set(
    search(
      context,
      {
        select: {
          shopList: shopIds,
          provider: providers,
          tagList,
          brand: brands,
          category: categorys?.map(({ parentId, children }) => ({ parentCategoryId: parentId, children })),
          source: sources,
          newOrOld: newOrOlds,
        },
        shortcut: { wareHousrList: warehouses },
      },
      everyRecord(context.merchant),
    ),
  )
