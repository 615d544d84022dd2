import { seesGoodTimes } from '@/hooks/permission'
import {
  brands,
  categories,
  goodSources,
  tagsOfGoods,
  warehouses,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { OverdueStatus } from '@/models/good/states'

/** What the own goods can be filtered by when they are offered to peers. */
export const ownSections: FilterSection[] = [
  {
    name: 'stockInDate',
    label: '入库时间',
    range: 'date',
    ends: ['stockInStartDate', 'stockInEndDate'],
    shown: seesGoodTimes,
  },
  brands('brand'),
  ...categories('一级品类', { parentKey: 'parentCategoryId' }),
  goodSources('source'),
  tagsOfGoods('tagList'),
  { ...warehouses('wareHouseList', '存放仓库', 'pages/picker-pages/shifting-parking'), queryKey: 'wareHousrList' },
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
]
