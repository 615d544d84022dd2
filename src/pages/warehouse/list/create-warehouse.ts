import { isSameId } from '@/models/source-item'
import type { Warehouse } from '@/models/warehouse'
import { createOnce } from '@/saving/create-once'
import { wareHouseService } from '@/services/warehouse'
import { useUserStore } from '@/store/user'

/** Adds a warehouse, once: a lost one is recognised by its name and its shop, because another shop may have the same name. */
export const createWarehouse = createOnce({
  kind: 'warehouse',
  tell({ name, shopId }: Warehouse) {
    const shop = useUserStore().userShops.find(({ id }) => isSameId(id, shopId))
    return `仓库「${name.trim()}」${shop ? `（${shop.name}）` : ''}`
  },
  send: (warehouse) => wareHouseService.createWareHouse(warehouse),
  async *find({ name, status, shopId }, ask, _, isNew) {
    const select = { isAll: 2, status, name: name.trim() } as const
    const { list } = await ask(() =>
      wareHouseService.loadWareHouse({ select, isCalWarehouseStock: true, pageIndex: 1, pageSize: 20 }),
    )
    for (const found of list) {
      const { id, createUser: maker, createTime: time } = found
      if (found.name !== name.trim() || !isNew({ id, creator: maker })) continue
      const details = await ask(() => wareHouseService.getWareHouseDetailInfo({ id }))
      if (isSameId(details.shopId, shopId)) yield { found, id, maker, time }
    }
  },
})
