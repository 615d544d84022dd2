import { expect, test, vi } from 'vitest'
import { startPages, tap, textsOf } from '@/components/testing'
import Confirm from '@/pages/modal/confirm.vue'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import BinPage from './index.vue'

test('an item that somebody has restored meanwhile leaves the bin', async () => {
  const rows = ['1', '2'].map((productCode) => ({
    productCode,
    productName: `包${productCode}`,
    productShowCode: productCode,
    productSource: '客户回收',
    deleteTime: '2026-12-01 10:00:00',
  }))
  vi.spyOn(goodService, 'getRecycledProducts')
    .mockResolvedValueOnce(ok({ list: rows, total: 2 }))
    .mockResolvedValue(ok({ list: rows.slice(0, 1), total: 1 }))
  vi.spyOn(goodService, 'restoreDeletedProduct').mockResolvedValue({ code: 500, msg: '该商品不在回收站中', data: null })
  await startPages({ bin: BinPage, 'pages/modal/confirm': Confirm })
  await tap('恢复', '确认')
  await vi.waitFor(() => expect(textsOf('.good h2')).toEqual(['包1']))
  expect(textsOf('.batch-tip')).toEqual(['30日内删除商品：1件'])
})
