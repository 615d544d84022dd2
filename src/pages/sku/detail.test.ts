/*
 * Runs the detail page of a style on top of a small stack of pages, with the service's answer
 * replaced. What the page hands to the form is caught as an event on the bus, and how far it goes
 * back is read from the stack. The answer has to be set before the page opens, and the listener is
 * renewed around each test, so that calls can be counted from zero.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import { SKU_CHANGE_EVENT, type SkuChange, type SkuDetail } from '@/models/good/sku'
import { goodService } from '@/services/good'
import { bus } from '@/shell'
import Detail from './detail.vue'

/**
 * A picture inside its own address can be fetched without a network.
 */
const dot = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')}`
const style = (cover: string) =>
  ({
    productImageList: [{ imgUrl: cover, type: 0 }],
    productPriceList: [],
    brandID: '',
    categoryID: 1,
    productName: 'Classic Flap',
    shoppePrice: '82400',
    vnxSkuNo: 'V1',
    status: -1,
  }) as Partial<SkuDetail> as SkuDetail
const answer = (data: SkuDetail, code = 200) =>
  vi.spyOn(goodService, 'getGoodSkuDetail').mockResolvedValue({ code, msg: '', data })

const change = vi.fn<(change: SkuChange) => void>()
let stop: () => void
beforeEach(() => {
  change.mockReset()
  stop = bus.on(SKU_CHANGE_EVENT, change)
})
// Without `stop`, the listeners of earlier tests would stay on the bus and one event would be
// counted several times.
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const page = { render: () => null }
/** The detail page above the form and the pages that lead to it. */
async function open(type: string) {
  // The first page is open from the start, so with these three the stack holds four.
  const shell = await startPages({ form: page, spu: page, sku: page, detail: Detail })
  for (const path of ['spu', 'sku', `detail?id=V1&type=${type}`]) await shell.open(path)
  return shell
}
const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))
const tapped = async (name: string) => (await vi.waitUntil(() => button(name))).click()

// Of four open pages, `img` closes two, `spuId` three and `redirectImage` just the detail page.
test.each([
  ['img', 2],
  ['spuId', 1],
  ['redirectImage', 3],
])('a fill from a page of type %s leaves %i pages open, and brings the picture', async (type, left) => {
  answer(style(dot))
  const shell = await open(type)
  await tapped('使用款式(SKU)信息和图片')
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(left), 5000)
  expect(change).toHaveBeenCalledOnce()
  const { sku, skuShare } = change.mock.lastCall![0]
  expect(sku).toMatchObject({ id: 'V1', type: 1 })
  // The cover was an SVG, so a JPEG here shows that the picture was converted and not just passed
  // on.
  expect((await (await fetch(skuShare!)).blob()).type).toBe('image/jpeg')
})

test('an error page is no picture, and keeps nobody from filling', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  answer(style('https://pictures.example/cover.jpg'))
  // `fetch` resolves for a status of 502 too, so a rejection alone wouldn't tell the page that
  // this is no picture.
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response('<html>', { status: 502 }))
  await open('img')
  await tapped('使用款式')
  await vi.waitFor(() => expect(change).toHaveBeenCalledOnce())
  expect(change.mock.lastCall![0].skuShare).toBe('')
})

test('a user who waits for the picture waits for some seconds only, and who leaves gets nothing', async () => {
  answer(style('https://pictures.example/cover.jpg'))
  vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}))
  const shell = await open('img')
  await vi.waitUntil(() => button('使用款式'))
  // The clock is replaced only once the button is there, so that the time below counts from the
  // tap.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  button('使用款式')!.click()
  await vi.advanceTimersByTimeAsync(7900)
  expect(change).not.toHaveBeenCalled()
  // Nothing has come after 7900 ms, and the event is there by 8100 ms: the limit lies between
  // them.
  await vi.advanceTimersByTimeAsync(200)
  expect(change.mock.lastCall![0].skuShare).toBe('')

  await shell.open('detail?id=V1')
  await flushPromises()
  button('使用款式')!.click()
  await shell.back()
  await vi.advanceTimersByTimeAsync(9000)
  // The one call is that of the first fill. The 9000 ms outlast the limit, so a fill that went on
  // after leaving would show as a second.
  expect(change).toHaveBeenCalledOnce()
})

test('without the record nothing can be taken over, but a style can be taken off', async () => {
  answer(null as never, 500)
  const shell = await open('detail')
  await vi.waitUntil(() => button('重新加载'))
  expect(button('使用')).toBeUndefined()
  await tapped('取消关联')
  await vi.waitFor(() => expect(shell.state.stack).toHaveLength(3))
  expect(change.mock.lastCall![0]).toMatchObject({
    sku: { id: '' },
    brandId: { id: '' },
    shoppePrice: '',
    productCategoryId: '',
    productType: 2,
  })
})
