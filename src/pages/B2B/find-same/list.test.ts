/*
 * Mounts the page that finds similar goods by a photo, with the service's image search replaced by
 * prepared answers. The first tests follow the result id: it comes with an answer, and ordering or
 * filtering sends it back, while a new photo or a retry after a failure starts without it. The
 * others check the price differences beside the results, and the page before it has a photo.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { B2BProduct } from '@/models/b2b'
import { b2bService } from '@/services/b2b'
import SimilarBar from './components/similar-bar.vue'
import FindSame from './list.vue'

const ask = vi.spyOn(b2bService, 'getImageSearchList')
const answer = (resultId: string, prices: Record<string, number>) => {
  const list = Object.entries(prices).map(
    ([productId, peerPrice]) =>
      ({ productId, productName: productId, peerPrice, productImg: '', conditionType: '' }) as B2BProduct,
  )
  return { code: 200, msg: '', data: { list, total: list.length, resultId } }
}
const open = async (props: object) => {
  const view = mountInPage(FindSame, { props })
  await flushPromises()
  return view
}
beforeEach(() => {
  // The spy is shared by the whole file; without the reset, calls and unused answers of one test
  // would count in the next.
  ask.mockReset()
  vi.spyOn(b2bService, 'getB2bDictionary').mockResolvedValue({ code: 500, msg: '', data: null })
})

test('orders and conditions stay within what a photo has found; a new photo begins anew, and no late answer replaces its own', async () => {
  ask.mockResolvedValueOnce(answer('r1', { Kelly: 900 }))
  const view = await open({ imageUrl: 'blob:1' })
  await vi.waitFor(() => expect(view.text()).toMatch(/换张图.*Kelly¥900\/同行价/))
  expect(view.find('.gap').exists()).toBe(false) // there is nothing to compare with

  // Holds back the reply to the changed order, until `late` is called after the next photo has
  // already been answered.
  let late = (_: ReturnType<typeof answer>) => {}
  ask.mockReturnValueOnce(new Promise((done) => (late = done)))
  view.getComponent(SimilarBar).vm.$emit('update:modelValue', { sort: 2, conditions: ['95'] })
  await flushPromises()
  expect(ask.mock.lastCall![0]).toEqual({
    page_index: 1,
    page_size: 20,
    imgUrl: 'blob:1',
    resultId: 'r1',
    dateSort: 0,
    priceSort: 2,
    conditionType_id: ['95'],
    productId: '',
  })

  ask.mockResolvedValue(answer('r2', { Birkin: 800 }))
  view.getComponent({ name: 'photo-upload' }).vm.$emit('uploaded', 'blob:2')
  await flushPromises()
  late(answer('r1', { Constance: 700 }))
  await flushPromises()
  await vi.waitFor(() => expect(view.text()).toContain('Birkin'))
  expect(view.text()).not.toMatch(/Kelly|Constance/)
  view.getComponent(SimilarBar).vm.$emit('update:modelValue', { sort: -1, conditions: [] })
  await flushPromises()
  // The photo's own request doesn't carry r1, and the order chosen afterwards belongs to r2, not
  // to the late r1.
  expect(ask.mock.calls.slice(-2).map(([{ imgUrl, resultId }]) => [imgUrl, resultId])).toEqual([
    ['blob:2', ''],
    ['blob:2', 'r2'],
  ])
})

test('a photo whose results the server no longer has is searched again', async () => {
  ask.mockResolvedValueOnce(answer('r1', { Kelly: 900 }))
  const view = await open({ imageUrl: 'blob:1' })
  ask.mockResolvedValueOnce({ code: 500, msg: '列表已更新，请重新加载', data: null })
  view.getComponent(SimilarBar).vm.$emit('update:modelValue', { sort: 2, conditions: [] })
  await flushPromises()
  ask.mockResolvedValueOnce(answer('r2', { Birkin: 800 }))
  await view.get('[role=alert] button').trigger('click')
  // The failed request had sent r1; the retry must drop it, or it would ask for the same lost
  // results again.
  expect(ask.mock.calls.map(([{ resultId }]) => resultId)).toEqual(['', 'r1', ''])
})

test('beside an item stands how much dearer or cheaper it is than the one that was looked at', async () => {
  // Against a price of 1000 the differences are 500.5, shown as 501, then 0, which gets no label,
  // and -200, shown as 200 cheaper.
  ask.mockResolvedValue(answer('r1', { dearer: 1500.5, same: 1000, cheaper: 800 }))
  const view = await open({ imageUrl: 'blob:1', productId: '7', price: 1000, name: 'Kelly 28', condition: 'S' })
  expect(view.text()).toContain('Kelly 28S¥ 1000/同行价')
  expect(view.text()).not.toContain('换张图')
  await vi.waitFor(() =>
    expect(view.findAll('.gap').map((gap) => gap.attributes('aria-label'))).toEqual(['贵501元', '便宜200元']),
  )
})

test('without a photo nothing is asked until there is one', async () => {
  const view = await open({})
  expect(view.text()).toContain('未找到同款商品，换个图片试试')
  ask.mockResolvedValue(answer('r1', { Kelly: 900 }))
  view.getComponent({ name: 'photo-upload' }).vm.$emit('uploaded', 'blob:1')
  await flushPromises()
  await vi.waitFor(() => expect(view.text()).toContain('Kelly')) // rows are drawn once the list has been measured
  // Opening the page without a photo must not have cost a request: the one call is the upload's.
  expect(ask).toHaveBeenCalledOnce()
})
