import { computed, ref, shallowRef } from 'vue'
import { type SourceItem, getDicName } from '@/models/source-item'
import { OrderType } from '@/models/service-order'
import { usePage } from '@/shell'
import { type FilterSection, isShown, toSelect } from './filter/filter-table'
import { type Range, daysOf } from './filter/ranges'
import type { FilterValues } from './filter/section'
import type { QuickChip } from './quick-filter-bar/chips'

/** The event of an order that a tab is about; its date is the one to filter and to sort by. */
export type Stage = 'create' | 'complete' | 'cancel'
const stageNames: Record<Stage, string> = { create: '创建', complete: '完成', cancel: '取消' }
const stages = Object.keys(stageNames) as Stage[]
const rangeKey = (stage: Stage) => `${stage}TimeRange`

interface ServiceFilter extends FilterValues {
  sort: number
  period?: number
}
const days: SourceItem<number>[] = [
  { id: 1, name: '今日' },
  { id: 2, name: '本周' },
  { id: 3, name: '本月' },
]

/**
 * The filters for the dates when an order was created, completed and cancelled. Their ends are added to the query by
 * `toServiceSelect`.
 */
export const stageSections = (shown: (stage: Stage) => boolean): FilterSection<never>[] =>
  stages.map((stage) => ({
    name: rangeKey(stage),
    label: `${stageNames[stage]}时间`,
    range: 'date',
    shown: () => shown(stage),
    queryKey: false,
  }))

/** The query for a filter. The chosen period applies to the date that the tab is about. */
function toServiceSelect(sections: FilterSection[], { sort: _, period, ...filter }: ServiceFilter, stage: Stage) {
  const ranges: FilterValues = { ...filter, ...(period && { [rangeKey(stage)]: daysOf(days, period) }) }
  const ends = stages.flatMap((eachStage) => {
    const [from, to] = (ranges[rangeKey(eachStage)] ?? []) as Partial<Range>
    return [
      [`${eachStage}StartTime`, from || undefined],
      [`${eachStage}EndTime`, to || undefined],
    ] as const
  })
  return { ...toSelect<FilterValues>(sections, filter), ...Object.fromEntries(ends.filter(([, day]) => day)) }
}

/** What a list of appraisals or maintenance shows at first. */
interface FirstOrders {
  /** `OrderType` */
  type?: number
  tab: number
  period?: number
}
export interface ServiceListQuery {
  defaultQuery?: FirstOrders
}

/**
 * The filter of a list of appraisals or maintenance: goods of the shop or of customers, the tab for the status, and the
 * filter page, which differs by tab.
 */
export function useServiceFilter(
  sectionsOf: (tab: number) => FilterSection[],
  stageOf: (tab: number) => Stage,
  usual: FirstOrders,
  /** The sort order stays when the user changes between goods of the shop and of customers. */
  keepsSort = false,
) {
  const first = usePage<ServiceListQuery>().query.defaultQuery ?? usual
  const type = ref<number>(first.type ?? OrderType.STOCK)
  const tab = ref(first.tab)
  const filter = shallowRef<ServiceFilter>({ sort: 1, period: first.period })
  const stage = computed(() => stageOf(tab.value))
  const sections = computed(() => sectionsOf(tab.value))
  const chips = computed((): QuickChip[] => {
    const sorts = ['最近', '最早'].map((word, at) => ({ id: at + 1, name: word + stageNames[stage.value] }))
    return [
      { name: 'sort', label: getDicName(sorts, filter.value.sort), options: sorts, kept: true },
      { name: 'period', options: days, toggles: true, replaces: rangeKey(stage.value) },
    ]
  })
  /**
   * Changes the tab, whose orders are sorted by a date of their own, or between goods of the shop and of customers.
   * Ranges of dates that the new tab doesn't offer are dropped.
   */
  function showOrders(to: { type?: number; tab?: number }) {
    type.value = to.type ?? type.value
    tab.value = to.tab ?? tab.value
    const shown = sections.value.filter(isShown).map(({ name }) => name)
    const withoutSection = stages.filter(
      (eachStage) => !shown.includes(rangeKey(eachStage)) || (filter.value.period && eachStage === stage.value),
    )
    filter.value = {
      ...filter.value,
      ...Object.fromEntries(withoutSection.map((eachStage) => [rangeKey(eachStage), undefined])),
      sort: keepsSort && to.tab === undefined ? filter.value.sort : 1,
    }
  }
  return {
    type,
    tab,
    filter,
    chips,
    sections,
    showOrders,
    query: computed(() => ({
      keyWords: '',
      type: type.value,
      sort: filter.value.sort,
      select: toServiceSelect(sections.value, filter.value, stage.value),
    })),
  }
}
export type ServiceFilterState = ReturnType<typeof useServiceFilter>
