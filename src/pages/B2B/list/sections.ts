import {
  brands,
  categories,
  goodSources,
  goodTime,
  tagsOfGoods,
  warehouses,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import type { B2BOwnQuery } from '@/models/b2b'
import { OverdueStatus } from '@/models/good/states'

/** What the own goods can be filtered by when they are offered to peers. */
export const ownSections: FilterSection<keyof B2BOwnQuery['select']>[] = [
  { ...goodTime('stockInDate', '入库时间'), queryKey: ['stockInStartDate', 'stockInEndDate'] },
  brands('brand'),
  ...categories('category', '一级品类', 'parentCategoryId'),
  goodSources('source'),
  tagsOfGoods('tagList'),
  { ...warehouses('wareHouseList', '存放仓库', 'pages/picker-pages/shifting-parking'), queryKey: 'wareHousrList' },
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
]
