import type { LetteredList } from '@/models/lettered-list'
import type { WarehouseChoice, WarehouseRow } from '@/models/warehouse'
import { byLetter } from '../letters.ts'
import { type Operations, type Paging, paged } from '../operations.ts'

export const operations: Operations = {
  '/api/Warehouse/GetWarehouseList': ({ keyWords = '', select = {}, ...page }: Paging & { keyWords?: string; select?: { name?: string; status?: number } }, { merchant }) => {
    const found = merchant.warehouses.filter(({ name, status }) => [keyWords, select.name ?? ''].every((words) => name.includes(words.trim())) && (!select.status || status === select.status))
    return paged(found.map(({ warehouseId, name, status }): WarehouseRow => ({ id: warehouseId, name, status })), page)
  },
  '/api/Warehouse/GetWarehouseChoiceListV2': (_: object, { merchant }): LetteredList<WarehouseChoice> => {
    const rows = merchant.warehouses.map(({ shopId, ...warehouse }) => ({ ...warehouse, shopName: merchant.shops.find((shop) => shop.shopId === shopId)!.shopName }))
    return { list: byLetter(rows, ({ name }) => name), common: rows.slice(0, 2) }
  },
}
