import { reactive } from 'vue'
import type { PageRequest } from '@/hooks/paged-list'
import { useRecord } from '@/hooks/record'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { StockedWarehouse } from '@/models/good/list'
import { wareHouseService } from '@/services/warehouse'
import type { ApiResponse } from '@/utils/request/types'

export type CountStocks = (asked: PageRequest) => Promise<ApiResponse<{ list: StockedWarehouse[] }>>
const countGoods: CountStocks = (asked) =>
  wareHouseService.getSelectList({ ...asked, pageIndex: -1, param: { status: 0, isAll: 2 } })

/** The warehouses, each with the number of goods that the list's last request finds in it. */
export function useStockedWarehouses(load = countGoods) {
  let asked: PageRequest | undefined
  const warehouses = reactive(useRecord(() => load(asked!), { lazy: true }))
  function count(request: PageRequest) {
    asked = request
    void warehouses.reload()
  }
  // An item that was moved only changes its row, so the list asks nothing that would count again.
  useRefreshEvent('good', (change) => change && asked && void warehouses.reload())
  return { warehouses, count }
}
