import { allRows } from '@/hooks/all-rows'
import type { PeerAllocation } from '@/models/allocation'
import { allocationService } from '@/services/allocation'
import type { ApiResponse } from '@/utils/request/types'
import { type AllocationFilter, toAllocationQuery } from './sections'

/** All batches that are found: they tell whether a change has arrived whose answer got lost. */
export async function loadBatches(filter: AllocationFilter, keyWords = ''): Promise<ApiResponse<PeerAllocation[]>> {
  const found: PeerAllocation[] = []
  const query = { ...toAllocationQuery(filter), keyWords }
  for await (const batch of allRows((paging) => allocationService.getAllocationList({ ...paging, ...query })))
    found.push(batch)
  return { code: 200, msg: '', data: found }
}
