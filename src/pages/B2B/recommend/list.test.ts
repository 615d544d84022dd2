import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { startPages, openPage } from '@/components/testing'
import type { B2BRecommendation } from '@/models/b2b'
import { b2bService } from '@/services/b2b'
import Recommendations from './list.vue'

const item = (productId: string) =>
  ({
    productId,
    productName: `Kelly ${productId}`,
    productImg: '',
    peerPrice: 900,
    attachments: [],
    linkmanList: [],
    productStatus: 1,
  }) as unknown as B2BRecommendation

test('an item that was handed over stands first, and only once, on whichever page it comes again', async () => {
  const pages = [Array.from({ length: 20 }, (_, at) => item(`a${at}`)), [item('b0'), item('b1')]]
  const ask = vi.spyOn(b2bService, 'getB2bExposureList').mockImplementation(async (request) => ({
    code: 200,
    msg: '',
    data: { list: pages[(request as { pageIndex: number }).pageIndex - 1]!, total: 22 },
  }))
  await startPages({ home: { render: () => null }, list: Recommendations })
  await openPage('list', { product: item('b1') })
  const names = () =>
    [...document.querySelectorAll('[data-path=list] h2')].map(({ textContent }) => textContent.replace('Kelly ', ''))
  await vi.waitFor(() => expect(names().slice(0, 2)).toEqual(['b1', 'a0']))

  const scroller = document.querySelector('[data-path=list] .scroll-list')!
  await vi.waitFor(() => {
    scroller.scrollTop = scroller.scrollHeight
    expect(ask).toHaveBeenCalledTimes(2)
    expect(names().at(-1)).toBe('b0')
  })
  await flushPromises()
  expect(names()).not.toContain('b1')
})
