import { expect, test } from 'vitest'
import { type FilterSection, isShown, toFilter, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { toSettleSelect } from '@/layout-components/filtering/settlement-sections'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import type { QuickChip } from '@/layout-components/filtering/quick-filter-bar/chips'
import type { SourceItem } from '@/models/source-item'
import { caseSections } from '@/pages/after-sale/list/sections'
import { feedSections, shopSections, toMarketQuery } from '@/pages/B2B/sections'
import { toCustomerQuery } from '@/pages/customer/list/sections'
import { toDailySelect } from '@/pages/daily-ie/list/sections'
import { toSourcingSelect } from '@/pages/find-goods/sections'
import { toAllocationQuery } from '@/pages/peer-allocation/sections'
import { toReturnQuery } from '@/pages/purchase-return/sections'
import { toReserveSelect } from '@/pages/reserve/sections'
import { saleSections, toSaleSelect } from '@/pages/sell/list/sections'
import { toTransferQuery } from '@/pages/shifting-parking/sections'
import { useUserStore } from '@/store/user'

/** How lists turn their filter into the query, where `toSelect` alone isn't enough. */
const queries: Record<string, (filter: FilterValues) => object> = {
  allocationSections: (filter) => toAllocationQuery({ type: 1, ...filter }),
  customerSections: toCustomerQuery,
  customerChips: toCustomerQuery,
  dailySections: toDailySelect,
  dailyChips: toDailySelect,
  feedSections: (filter) => toMarketQuery(feedSections, filter, ''),
  pendingSections: toSettleSelect,
  reserveSections: toReserveSelect,
  returnSections: toReturnQuery,
  saleSections: toSaleSelect,
  settledSections: toSettleSelect,
  shopSections: (filter) => toMarketQuery(shopSections, filter, ''),
  sourcingSections: toSourcingSelect,
  transferSections: toTransferQuery,
  transferChips: toTransferQuery,
}

const modules = import.meta.glob<Record<string, object>>(
  ['./**/*sections.ts', '../layout-components/**/*sections.ts'],
  { eager: true },
)
/** The tables of all lists. Some differ by tab, or have one for each side of a trade. */
const tables = Object.values(modules)
  .flatMap((module) => Object.entries(module))
  .filter(([name]) => /^(?!use).+(Sections|Chips)$/.test(name))
  .map(([name, table]): [string, (FilterSection & QuickChip)[]] => [
    name,
    Object.values(typeof table === 'function' ? table(1) : table).flat() as (FilterSection & QuickChip)[],
  ])

/** What a user may choose of a section, each by itself. */
function choicesOf({ options, toggles, several, range, page, brands, rowKey = 'id' }: FilterSection & QuickChip) {
  if (range)
    return [
      ['7', undefined],
      [undefined, '7'],
    ]
  if (toggles) return [(options as SourceItem[]).at(-1)!.id]
  if (page || brands) return [[{ [rowKey]: '7', type: 1 }]]
  return several ? [['7']] : ['7']
}

test.each(tables)('each filter of %s changes the query by itself', (name, sections) => {
  const toQuery = queries[name] ?? ((filter: FilterValues) => toSelect<FilterValues>(sections, filter))
  const ask = (filter: FilterValues) => JSON.stringify(toQuery(toFilter(sections, filter)))
  const idle = sections
    .filter(({ queryKey }) => queryKey !== false)
    .flatMap((section) =>
      choicesOf(section).map((choice) => [section.label ?? section.name, choice, { [section.name]: choice }] as const),
    )
    .filter(([, , filter]) => ask(filter) === ask({}))
    .map(([label, choice]) => `${label}: ${JSON.stringify(choice)}`)
  expect(idle).toEqual([])
})

test('who may not see the amounts of sales and refunds cannot filter by them, which would reveal them', () => {
  const amounts = [...saleSections, ...caseSections].filter(({ name }) => name === 'realAmount')
  expect(amounts.map(isShown)).toEqual([false, false])
  useUserStore().permission.powerList = ['business_order_deal']
  expect(amounts.map(isShown)).toEqual([true, true])
})
