import type { Warehouse } from '@/models/warehouse'
import { createOnce, isMadeSince, sameName } from '@/saving/create-once'
import { wareHouseService } from '@/services/warehouse'

/** Adds a warehouse, once: a lost one is recognised by its name. */
export const createWarehouse = createOnce({
  kind: 'warehouse',
  subject: ({ name }: Warehouse) => name.trim(),
  send: (warehouse) => wareHouseService.createWareHouse(warehouse),
  async find({ name, status }, ask, since): Promise<unknown> {
    const select = { isAll: 2, status, name: name.trim() } as const
    const { list } = await ask(
      wareHouseService.loadWareHouse({ select, isCalWarehouseStock: true, pageIndex: 1, pageSize: 20 }),
    )
    return list.find((existing) => existing.name === name.trim() && isMadeSince(existing.createTime ?? '', since))
  },
  question: sameName('仓库'),
})
