import type { Warehouse } from '@/models/warehouse'
import { createOnce } from '@/saving/create-once'
import { wareHouseService } from '@/services/warehouse'

/** Adds a warehouse, once: a lost one is recognised by its name. */
export const createWarehouse = createOnce({
  kind: 'warehouse',
  tell: ({ name }: Warehouse) => `仓库「${name.trim()}」`,
  send: (warehouse) => wareHouseService.createWareHouse(warehouse),
  async *find({ name, status }, ask) {
    const select = { isAll: 2, status, name: name.trim() } as const
    const { list } = await ask(() =>
      wareHouseService.loadWareHouse({ select, isCalWarehouseStock: true, pageIndex: 1, pageSize: 20 }),
    )
    for (const found of list)
      if (found.name === name.trim()) yield { found, id: found.id, maker: found.createUser, time: found.createTime }
  },
})
