import type { AllocationSide } from '@/models/allocation'
import { allocationService } from '@/services/allocation'

/** All batches of a side: they tell whether a change has arrived whose answer got lost. */
export const loadBatches = (type: AllocationSide) =>
  allocationService.getAllocationList({ type, pageIndex: -1, pageSize: 999 })
