import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { asked, openForm, tap } from '@/layout-components/forms/testing'
import type { WholeGood } from '@/models/good/product-param'
import type { ProductDetails } from '@/models/good/record'
import { GoodStatusCode } from '@/models/good/states'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { useGoodChanges } from './changes'

test('an item stays on the shelf if a colleague has taken it in and put it there', async () => {
  const page = {
    setup() {
      const { keepInStore } = useGoodChanges(() => ({ id: '1' }) as WholeGood, ref(false))
      return () => h('button', { onClick: () => keepInStore() }, '暂不上架')
    },
  }
  const load = vi.spyOn(goodService, 'getGoodBaseDetail')
  const send = vi.spyOn(goodService, 'setGoodPutawayStatus').mockResolvedValue(ok(null))
  const isNow = (status: number) => load.mockResolvedValue(ok({ status } as ProductDetails))
  await openForm(page, '', { asks: [], next: [] })
  isNow(GoodStatusCode.ON_SHELF)
  await tap('暂不上架')
  await vi.waitFor(() => expect(asked).toEqual([expect.anything(), expect.stringContaining('该操作已经完成')]))
  expect(send).not.toHaveBeenCalled()
  // One that he has sent back to its provider hasn't arrived: the server says so.
  for (const [at, status] of [GoodStatusCode.IN_TRANSIT, GoodStatusCode.OFF_SHELF].entries()) {
    isNow(status)
    await vi.waitFor(async () => {
      await tap('暂不上架')
      expect(send).toHaveBeenCalledTimes(at + 1)
    })
  }
})
