import { reactive } from 'vue'
import type { PageRequest } from '@/hooks/paged-list'
import { useRecord } from '@/hooks/record'
import type { StockedWarehouse } from '@/models/good/list'
import { wareHouseService } from '@/services/warehouse'
import type { ApiResponse } from '@/utils/request/types'

export type CountStocks = (asked: PageRequest) => Promise<ApiResponse<{ list: StockedWarehouse[] }>>
const countGoods: CountStocks = (asked) =>
  wareHouseService.getSelectList({ ...asked, pageIndex: -1, param: { status: 0, isAll: 2 } })

/** The warehouses, each with the number of goods that the list's last request finds in it. */
export function useStockedWarehouses(load = countGoods) {
  let asked: PageRequest
  const warehouses = reactive(useRecord(() => load(asked), { lazy: true }))
  function count(request: PageRequest) {
    asked = request
    void warehouses.reload()
  }
  return { warehouses, count }
}
