import type { LetteredList } from '@/models/lettered-list'
import type { WarehouseChoice } from '@/models/warehouse'
import { byLetter } from '../letters.ts'
import type { Operations } from '../operations.ts'

export const operations: Operations = {
  '/api/Warehouse/GetWarehouseChoiceListV2': (_: object, { merchant }): LetteredList<WarehouseChoice> => {
    const rows = merchant.warehouses.map(({ shopId, ...warehouse }) => ({ ...warehouse, shopName: merchant.shops.find((shop) => shop.shopId === shopId)!.shopName }))
    return { list: byLetter(rows, ({ name }) => name), common: rows.slice(0, 2) }
  },
}
