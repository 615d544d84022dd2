/*
 * Checks what happens when an item changes on the server between the opening of its page and a
 * tap. A small page wires three buttons to the item as it was at first, while the mocked load
 * tells what the server knows by now. The cases then look at which way was taken: a second message
 * in `asked`, or a call that sends the new status.
 */
import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { tap } from '@/components/testing'
import { asked, openForm } from '@/layout-components/forms/testing'
import type { WholeGood } from '@/models/good/product-param'
import type { ProductDetails } from '@/models/good/record'
import { GoodStatusCode } from '@/models/good/states'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { useGoodChanges } from './changes'

const load = vi.spyOn(goodService, 'getGoodBaseDetail')
const send = vi.spyOn(goodService, 'setGoodPutawayStatus')
const isNow = (status: number, whName?: string) => load.mockResolvedValue(ok({ status, whName } as ProductDetails))
/** Opens a page with buttons that change an item of this status. */
async function open(status: number) {
  // The spies serve all tests here, so earlier calls have to go before `not.toHaveBeenCalled` can
  // mean anything.
  send.mockReset().mockResolvedValue(ok(null))
  const page = {
    setup() {
      const { keepInStore, putOnShelf, takeOffShelf } = useGoodChanges(
        () => ({ id: '1', details: { status } }) as WholeGood,
        ref(false),
      )
      return () => [
        h('button', { onClick: () => putOnShelf() }, '上架'),
        h('button', { onClick: () => keepInStore() }, '暂不上架'),
        h('button', { onClick: () => takeOffShelf() }, '取消上架'),
      ]
    },
  }
  await openForm(page, '', { asks: [], next: [] })
}

test('an item stays on the shelf if a colleague has taken it in and put it there', async () => {
  await open(GoodStatusCode.IN_TRANSIT)
  isNow(GoodStatusCode.ON_SHELF)
  await tap('暂不上架')
  await vi.waitFor(() => expect(asked).toEqual([expect.anything(), expect.stringContaining('该操作已经完成')]))
  expect(send).not.toHaveBeenCalled()
  // One that he has sent back to its provider hasn't arrived: the server says so.
  for (const [at, status] of [GoodStatusCode.IN_TRANSIT, GoodStatusCode.OFF_SHELF].entries()) {
    // Neither side has a `whName` or `logisticsId`, so an item still in transit counts as on the
    // same way and is sent. The calls add up: one after the first round, two after the second.
    isNow(status)
    await tap('暂不上架')
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(at + 1))
  }
})

test.each([
  ['取消上架', GoodStatusCode.ON_SHELF],
  ['上架', GoodStatusCode.WAITING],
  ['上架', GoodStatusCode.IN_TRANSIT],
  ['暂不上架', GoodStatusCode.IN_TRANSIT],
])('"%s" takes in no item that a colleague has just sent to another warehouse', async (action, status) => {
  await open(status)
  // The warehouse differs from the opened item's, which has none, so even an item that was in
  // transit already counts as moved.
  isNow(GoodStatusCode.IN_TRANSIT, '徐汇仓')
  await tap(action)
  await vi.waitFor(() => expect(asked).toEqual([expect.anything(), expect.stringContaining('移库在途')]))
  expect(send).not.toHaveBeenCalled()
})
