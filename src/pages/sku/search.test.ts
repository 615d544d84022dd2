/*
 * Checks when the two search pages ask the server, and with what. The services are replaced by
 * spies, whose number of calls shows that a search was held back and whose last call shows the
 * criteria sent. The tests act through the input field and the buttons, as a user does, and read
 * the result from the text of the document. Timers are faked only where the pause in typing is
 * measured.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { startPages } from '@/components/testing'
import type { SkuRow } from '@/models/good/sku'
import { checkPriceService } from '@/services/check-price'
import { goodService } from '@/services/good'
import Sku from './sku.vue'
import Spu from './spu.vue'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})
const ok = <T>(data: T, code = 200) => ({ code, msg: '', data })
const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))
const field = () => document.querySelector('input')!
/**
 * Setting `value` from code fires no event, so the page would not notice the text without the
 * `input` event.
 */
function type(text: string) {
  field().value = text
  field().dispatchEvent(new Event('input'))
}
const seen = () => document.body.textContent

test('families are searched for one brand, once the typing has paused', async () => {
  vi.spyOn(checkPriceService, 'getCpBrands').mockResolvedValue(
    ok({
      bagBrandList: [{ id: 9, name: 'Chanel/香奈儿' }],
      watchBrandList: [{ id: 4, name: 'Rolex/劳力士' }],
      jewelryBrandList: [],
    }),
  )
  const ask = vi
    .spyOn(goodService, 'getGoodSpuList')
    .mockResolvedValue(ok({ list: [{ id: '1', img: '', name: 'Datejust' }], total: 1 }))
  await startPages({ spu: Spu })
  await vi.waitUntil(() => button('劳力士'))
  // With the brands loaded but none chosen, no search has been sent.
  expect([ask.mock.calls.length, seen().includes('选择品牌')]).toEqual([0, true])
  button('劳力士')!.click()
  await vi.waitFor(() => expect(seen()).toContain('Datejust'))
  await vi.waitFor(() => expect(button('劳力士')).toBeUndefined())
  // The brand's number is sent as text, and its category follows from the list that it came from:
  // 4 for a watch here, 1 for the bag brand in the next test.
  expect(ask.mock.lastCall![0]).toMatchObject({ brandId: '4', categoryId: 4, pageIndex: 1, pageSize: 30 })

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The letters come 900 ms apart, so each one starts the pause anew. After the last, 900 and 100
  // ms make up the full second, and one request goes out with `dat`.
  for (const text of ['d', 'da', 'dat']) {
    type(text)
    await vi.advanceTimersByTimeAsync(900)
  }
  expect(ask).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(100)
  expect([ask.mock.calls.length, (ask.mock.lastCall![0] as { keyWords?: string }).keyWords]).toEqual([2, 'dat'])

  // The same brand again takes it back: what was found stays, and nothing more is asked.
  button('品牌')!.click()
  await nextTick()
  button('品牌')!.click()
  await flushPromises()
  button('劳力士')!.click()
  type('date')
  // This is longer than the pause of one second, so a search would have been sent by now if a
  // brand were still chosen.
  await vi.advanceTimersByTimeAsync(1100)
  expect([ask.mock.calls.length, seen().includes('Datejust')]).toEqual([2, true])
})

test('a brand that the form knows is searched at once', async () => {
  // The list of brands fails on purpose: `bag-9` alone has to yield both the category and the
  // number.
  vi.spyOn(checkPriceService, 'getCpBrands').mockRejectedValue(new Error('offline'))
  vi.spyOn(console, 'error').mockReturnValue()
  const ask = vi.spyOn(goodService, 'getGoodSpuList').mockResolvedValue(ok({ list: [], total: 0 }))
  const shell = await startPages({ form: { render: () => null }, spu: Spu })
  await shell.open('spu?brandId=bag-9')
  expect(ask.mock.lastCall![0]).toMatchObject({ brandId: '9', categoryId: 1 })
  await flushPromises()
  expect(document.querySelector('.vnx-drawer')).toBeNull()
})

test('styles are searched on in the set that the server has found, and old ones go at once', async () => {
  const row = { id: '1', img: '', name: 'Classic Flap', skuNo: 'A01112', vnxSkuNo: '', wgSkuNo: 'W1' } as SkuRow
  const ask = vi
    .spyOn(goodService, 'getGoodSkuList')
    .mockResolvedValue({ ...ok({ list: [row], total: 1, resultId: 'r1' }) })
  const shell = await startPages({
    form: { render: () => null },
    'pages/sku/sku': Sku,
    'pages/sku/detail': { render: () => null },
  })
  await shell.open('pages/sku/sku?type=spuId&spuId=7&spuName=Flap&resultType=2')
  await vi.waitFor(() => expect(seen()).toContain('暂无/专柜价'))
  expect(ask.mock.lastCall![0]).toMatchObject({ spuId: '7', keyWords: '', pageIndex: 1 })

  field().focus()
  field().blur()
  // Entering and leaving the field without a change sends nothing.
  expect(ask).toHaveBeenCalledOnce()
  // This one search never gets its answer, so the old rows must go because of the new text and not
  // because of new rows.
  ask.mockReturnValueOnce(new Promise(() => {}))
  field().focus()
  type('mini')
  await flushPromises()
  field().blur()
  await flushPromises()
  expect(ask.mock.lastCall![0]).toMatchObject({ keyWords: 'mini', resultId: 'r1', pageIndex: 1 })
  expect(seen()).not.toContain('Classic Flap')

  field().focus()
  type('')
  await flushPromises()
  field().blur()
  // The unanswered promise was used up by one call: the emptied field gets the usual answer again,
  // and the row returns.
  await vi.waitUntil(() => button('Classic Flap'))
  button('Classic Flap')!.click()
  // The row's `vnxSkuNo` is empty, so its `wgSkuNo` is what leads to the detail page.
  await vi.waitFor(() => expect(shell.top()!.query).toEqual({ id: 'W1', type: 'spuId', resultType: 2 }))
})
