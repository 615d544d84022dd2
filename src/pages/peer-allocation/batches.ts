import type { PeerAllocation } from '@/models/allocation'
import { allocationService } from '@/services/allocation'
import { allRows } from '@/utils/request/all-rows'
import type { ApiResponse } from '@/utils/request/types'
import { type AllocationFilter, toAllocationQuery } from './sections'

/** All batches that match a filter. Used to find out whether a change whose answer got lost has arrived. */
export async function loadBatches(filter: AllocationFilter, keyWords = ''): Promise<ApiResponse<PeerAllocation[]>> {
  const batches: PeerAllocation[] = []
  const query = { ...toAllocationQuery(filter), keyWords }
  for await (const batch of allRows((paging) => allocationService.getAllocationList({ ...paging, ...query })))
    batches.push(batch)
  return { code: 200, msg: '', data: batches }
}
