import { expect, test, vi } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import type { PurchaseReturnPayload, PurchaseReturnRow } from '@/models/purchase-return'
import { creates } from '@/services/changes'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import { ok } from '@/services/testing'
import { confirm } from '@/utils/dialogs'
import { RequestFailure } from '@/utils/request/transport'
import { createReturn } from './create-return'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

test.each([
  ['of the same pieces, which stand in two rows, is the lost one', 2, 1],
  ['of fewer pieces is another', 1, 2],
])('after an answer got lost a return %s', async (_, count, sent) => {
  const straps = [1, count].map((count, at) => ({ productInfo: { id: `${at}`, showCode: '60' }, count }))
  vi.spyOn(inventoryService, 'loadOperationRecord').mockResolvedValue(ok({ list: [] }))
  const row = { id: `lost ${count}`, returnTime: '2026-12-01 00:00', products: straps } as PurchaseReturnRow
  const rows: PurchaseReturnRow[] = []
  vi.spyOn(inventoryService, 'loadPurchaseList').mockImplementation(async () => ok({ list: [...rows], total: 1 }))
  const listed = ['0', '1'].map((id) => ({ id, showCode: '60' }) as GoodListItem)
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: listed, total: 2 }))
  const send = vi
    .fn(async () => ok(null))
    .mockImplementationOnce(async () => {
      rows.push(row)
      throw new RequestFailure(-1, '')
    })
  vi.spyOn(inventoryService, 'createPurchaseReturn').mockImplementation(creates('purchaseReturn', send))
  const products = [
    { id: '0', count: '1' },
    { id: '1', count: '2' },
  ]
  const given = { customerId: 'provider', returnTime: '2026-12-01', products } as PurchaseReturnPayload
  if ((await createReturn(given)).code !== 200) await createReturn(given)
  expect(send).toHaveBeenCalledTimes(sent)
  expect(confirm).not.toHaveBeenCalled()
})
