import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import type { Warehouses } from '@/layout-components/goods/good-drawer/good-warehouse-drawer.vue'
import type { CountStocks } from '@/layout-components/goods/stocked-warehouses'
import type { GoodSorts } from '@/models/good/list'
import type { SourceItem } from '@/models/source-item'
import type { PagePath } from '@/shell'

/** What a list of goods offers, besides its request. */
export interface GoodFinderOptions {
  /** Conditions that the user can't change. */
  fixed?: object
  /** The filter to begin with. */
  start?: FilterValues
  /** The first request, if it is a special one. */
  first?: object
  /** The sort orders that are offered. */
  cells?: (keyof GoodSorts)[]
  times?: SourceItem<number>[]
  /** Loads the number of matching pieces in each warehouse. */
  countStocks?: CountStocks
  /** The warehouses, if they are shown without numbers. */
  plainWarehouses?: Warehouses
  filterPage?: PagePath
  /** The type by which the filter page chooses its sections, and the sections themselves. */
  filterType?: number | string
  sections?: FilterSection[]
  rowKey?: string
  empty?: string
  pageSize?: number
  skeleton?: boolean
  wordsKey?: 'keyWords' | 'keywords'
}
