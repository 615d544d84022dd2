import { employees } from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import type { AllocationQuery, AllocationSide } from '@/models/allocation'

export interface AllocationFilter extends FilterValues {
  type: AllocationSide
  status?: number[]
}

type Section = FilterSection<keyof AllocationQuery['select']>

/** A range of days, which is left out of the query if none is chosen. */
const days = (name: 'createTime' | 'extractionTime', label: string): Section => ({
  name,
  label,
  range: 'date',
  queryKey: `${name}Range`,
  toQuery: ([startTime, endTime]: (string | undefined)[] = []) =>
    startTime || endTime ? { startTime, endTime } : undefined,
})
const merchants = (name: 'sendMerchant' | 'extractMerchant', label: string, type: AllocationSide): Section => ({
  name,
  label,
  page: 'pages/picker-pages/allocation-merchant',
  params: { title: label, type },
})

/** All filters of the batches that the shop sends, or receives. */
export const allocationSections: Record<AllocationSide, Section[]> = {
  1: [
    days('createTime', '发出时间'),
    days('extractionTime', '对方提取时间'),
    employees('sender', '发出人'),
    merchants('extractMerchant', '提取人', 1),
  ],
  2: [
    days('extractionTime', '提取时间'),
    merchants('sendMerchant', '发出人', 2),
    employees('extractor', '提取人'),
    employees('stockInUser', '入库人'),
  ],
}

/** The query for a filter. The server expects the keys of both sides, whichever is asked for. */
export const toAllocationQuery = ({ type, status = [], ...filter }: AllocationFilter): AllocationQuery => ({
  keyWords: '',
  type,
  status,
  select: toSelect(Object.values(allocationSections).flat(), filter),
})
