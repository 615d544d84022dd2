import { expect, test, vi } from 'vitest'
import { tap } from '@/components/testing'
import { openForm, row, type } from '@/layout-components/forms/testing'
import type { MaintainOrder } from '@/models/maintain'
import { commonService } from '@/services/common'
import { maintainService } from '@/services/maintain'
import { ok } from '@/services/testing'
import { useAppStore } from '@/store/app'
import OutProduct from './out-product.vue'

test('the item of an order is saved by itself, and its input survives a refusal', async () => {
  useAppStore().dictionary = [{ value: 'ProductNewOrOld', option: [{ id: 'A', name: 'A-轻微使用痕迹' }] }]
  vi.spyOn(commonService, 'getCategoryList').mockResolvedValue({ code: 500, msg: '', data: null })
  const save = vi.spyOn(maintainService, 'updateOutProduct').mockResolvedValue({ code: 500, msg: '', data: null })
  const item = {
    id: 'i1',
    name: 'Reverso',
    brand: { id: '9', name: '积家' },
    category: { parent: { id: '2', name: '腕表' }, children: { id: '201', name: '机械表' } },
    newOrOld: 'A',
    productImgList: ['/1.jpg'],
  }
  const order = { id: 'o1', products: [item] }
  vi.spyOn(maintainService, 'loadMaintainDetail').mockResolvedValue(ok(order as unknown as MaintainOrder))
  await openForm(OutProduct, `product=${encodeURIComponent(`~${JSON.stringify(order)}`)}`, {
    asks: [],
    next: [],
  })
  expect(row('品类')!.textContent).toContain('机械表')
  const name = row('名称')!.querySelector('input')!
  type(name, 'Reverso 1931')
  await tap('确认修改')
  await vi.waitFor(() =>
    expect(save).toHaveBeenCalledExactlyOnceWith({
      id: 'o1',
      product: {
        id: 'i1',
        name: 'Reverso 1931',
        brand: '9',
        category: '201',
        newOrOld: 'A',
        productImgList: ['/1.jpg'],
      },
    }),
  )
  expect(name.value).toBe('Reverso 1931')
})
