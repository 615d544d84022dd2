import { reactive } from 'vue'
import type { PageRequest } from '@/hooks/paged-list'
import { useRecord } from '@/hooks/record'
import { wareHouseService } from '@/services/warehouse'

/** The warehouses with what the latest question of a list finds in them. */
export function useStockedWarehouses() {
  let asked: PageRequest
  const warehouses = reactive(useRecord(() => wareHouseService.getSelectList({ ...asked, pageIndex: -1, param: { status: 0, isAll: 2 } }), { later: true }))
  function count(request: PageRequest) {
    asked = request
    void warehouses.reload()
  }
  return { warehouses, count }
}
