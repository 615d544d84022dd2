/*
 * Mounts the gallery against a faked picture history and scrolls it until all 85 pictures are
 * there. It then changes the search words to go through failure, an empty result and a fresh
 * start.
 */
import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { ChatImageQuery } from '@/models/chat'
import { imService } from '@/services/im'
import Gallery from './gallery.vue'

test('pages follow each other by time until one is short; other words begin anew, also after a failure', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const record = (time: number) => ({
    id: String(time),
    imageUri: `data:,${time}`,
    content: '',
    messageTime: time,
    userId: '9',
  })
  const asked = vi
    .spyOn(imService, 'getImageHistory')
    .mockImplementation(async ({ keyWords, pageIndex, pageSize }: ChatImageQuery) => {
      if (keyWords === '断线') throw new Error('offline')
      // Times run from 85 down to 1, and a page index of 0 sets no bound.
      const times = keyWords
        ? []
        : Array.from({ length: 85 }, (_, at) => 85 - at).filter((time) => !pageIndex || time < pageIndex)
      return { code: 200, msg: '', data: { list: times.slice(0, pageSize).map(record) } }
    })
  const page = mountInPage(Gallery, { attrs: { style: 'height: 700px' } })
  const pictures = () => page.findAll('section button').length
  await expect.poll(pictures).toBeGreaterThan(0)
  while (pictures() < 85) {
    page.get('.scroll-list').element.scrollTop = 1e6
    await new Promise(requestAnimationFrame)
  }
  // Each request carries the time of the last picture loaded: 85 to 46 come first, then 45 to 6,
  // then 5 to 1. Those five fall short of a full page of 40, which ends the list.
  expect(asked.mock.calls.map(([{ pageIndex }]) => pageIndex)).toEqual([0, 46, 6])
  expect(page.text()).toContain('没有更多了~')

  const search = page.get('input')
  await search.setValue('断线')
  await expect.poll(() => page.text()).toContain('加载失败，点击重试')
  await search.setValue('马鞍')
  await expect.poll(() => page.text()).toContain('暂无相关的图片')
  await search.setValue('')
  await expect.poll(pictures).toBeGreaterThan(39)
})
