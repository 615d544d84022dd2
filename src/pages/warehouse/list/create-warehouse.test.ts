import { expect, it, vi } from 'vitest'
import type { WarehouseDetail } from '@/models/warehouse'
import { creates } from '@/services/changes'
import { ok } from '@/services/testing'
import { wareHouseService } from '@/services/warehouse'
import { RequestFailure } from '@/utils/request/transport'
import { showToast } from '@/utils/toast'
import { createWarehouse } from './create-warehouse'

vi.mock('@/store/user', () => ({ useUserStore: () => ({ userShops: [{ id: '1', name: '国贸店' }] }) }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast() {} }))

it.each([
  ['of its shop', '1', 200],
  ['of another shop', '2', 0],
])('takes a warehouse %s for the lost one: %s, %i', async (_, shopId, code) => {
  const add = vi.fn().mockRejectedValue(new RequestFailure(-1, ''))
  vi.spyOn(wareHouseService, 'createWareHouse').mockImplementation(creates('warehouse', add))
  const found = { id: crypto.randomUUID(), name: '保险柜', status: 1 }
  vi.spyOn(wareHouseService, 'loadWareHouse').mockImplementation(async () =>
    ok({ list: add.mock.calls.length ? [found] : [], total: 1 }),
  )
  vi.spyOn(wareHouseService, 'getWareHouseDetailInfo').mockResolvedValue(ok({ ...found, shopId } as WarehouseDetail))
  const people = { visibleShopType: 2, visibleShopIds: [], visibleUserList: [], visibleDeptList: [] }
  expect((await createWarehouse({ name: '保险柜', shopId: '1', status: 1, ...people })).code).toBe(code)
  if (code !== 200)
    expect(showToast).toHaveBeenLastCalledWith(
      expect.objectContaining({ message: '没有查到仓库「保险柜」（国贸店），请重试' }),
    )
})
