import type { PeerAllocation } from '@/models/allocation'
import { allocationService } from '@/services/allocation'
import type { ApiResponse } from '@/utils/request/types'
import { type AllocationFilter, toAllocationQuery } from './sections'

/** All batches that are found, page by page: they tell whether a change has arrived whose answer got lost. */
export async function loadBatches(filter: AllocationFilter, keyWords = ''): Promise<ApiResponse<PeerAllocation[]>> {
  const found: PeerAllocation[] = []
  for (let pageIndex = 1; ; pageIndex++) {
    const { data, ...answer } = await allocationService.getAllocationList({
      ...toAllocationQuery(filter),
      keyWords,
      pageIndex,
      pageSize: 20,
    })
    if (!data) return { ...answer, data }
    found.push(...(data.list ?? []))
    if (!data.list?.length || found.length >= data.total) return { ...answer, data: found }
  }
}
