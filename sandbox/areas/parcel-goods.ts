import type { TransferListQuery } from '@/models/transfer'
import type { Context } from '../store/context.ts'
import { search } from '../store/good-search.ts'

/** The goods that match the conditions, also sold ones. A parcel or transfer must contain one of them. */
export const goodsAmong = (
  context: Context,
  { shopIds, providers, tagList, brands, categorys, sources, newOrOlds }: Partial<TransferListQuery['select']>,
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
      context.merchant.goods,
    ),
  )
