/*
 * Runs the whole page of an item on mocked service answers and checks how it behaves as those
 * change: pictures left out, a count that has ended, rights to prices, and renewals that go wrong.
 * `beforeEach` sets good answers; a test replaces single ones before opening the page, or
 * afterwards to let the server move on while the page still holds what it loaded first.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { startPages, button } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { goodService } from '@/services/good'
import { useUserStore } from '@/store/user'
import Detail from './detail.vue'
import { base, details } from './testing'
import { ok } from '@/services/testing'

vi.mock('@/utils/guidance', () => ({ openGuidance: vi.fn() })) // it would lie over the page

/**
 * The other pages are needed as places to go to, not for what they show.
 */
const blank = { render: () => null }

beforeEach(() => {
  // Has to come first, as it would also undo the spies set below.
  vi.restoreAllMocks()
  vi.spyOn(goodService, 'getGoodBaseDetail').mockResolvedValue(ok(details()))
  vi.spyOn(goodService, 'getGoodDetail').mockResolvedValue(ok(base()))
  vi.spyOn(goodService, 'getGoodConfigs').mockResolvedValue(
    ok({ shopGoodNoStatus: 1, priceTypeStatus: 2, list: [], priceList: [] }),
  )
  vi.spyOn(goodService, 'getGoodOtherCostSummary').mockResolvedValue(
    ok({ comprehensiveCost: '80', productCost: '80', otherCost: '0', otherCostData: [] }),
  )
})
async function open() {
  const shell = await startPages({
    home: blank,
    detail: Detail,
    'pages/good/list/list': blank,
    'pages/shifting-parking/edit/edit': blank,
  })
  await shell.open('detail?id=7')
  // The edit button shows that the item has come; the flush then lets remaining answers settle.
  await vi.waitUntil(() => button('编辑'))
  await flushPromises()
  return shell
}

test('an item whose outward pictures the server leaves out keeps their block, and finds others alike by its own', async () => {
  // The cast is needed because the type demands the list that the server omits here.
  vi.mocked(goodService.getGoodDetail).mockResolvedValue(
    ok({ ...base({ imgUrlList: [{ url: '/bag.jpg', type: 1 }] }), showimgUrlList: undefined as never }),
  )
  const shell = await open()
  await vi.waitFor(() => expect(document.body.textContent).toContain('未上传对外展示图'))
  button('查找同款')!.click()
  await vi.waitFor(() => expect(shell.top()!.query).toEqual({ imageUrl: '/bag.jpg' }))
})

test('an item that a colleague has just counted can be moved after one refusal', async () => {
  useUserStore().permission.powerList = ['products_stocktransfer']
  vi.mocked(goodService.getGoodBaseDetail).mockResolvedValue(ok(details({ checkStatus: 1 })))
  const shell = await open()
  // The page still holds the item under count, so the first tap is refused although the server has
  // released it. The second one passes because the page knows the new state by then.
  vi.mocked(goodService.getGoodBaseDetail).mockResolvedValue(ok(details()))
  button('商品移库')!.click()
  await vi.waitFor(() => expect(document.body.textContent).toContain('盘点锁定中'))
  await flushPromises()
  button('商品移库')!.click()
  await vi.waitFor(() => expect(shell.top()!.route.path).toBe('pages/shifting-parking/edit/edit'))
})

test.each([
  ['a user who may see it', ['products_manage_otherprice'], '-'],
  ['nobody else', [], '¥***'],
] as const)("the first price of the merchant's own kind is entered by %s", async (_, rights, shown) => {
  useUserStore().permission.powerList = [...rights]
  vi.mocked(goodService.getGoodConfigs).mockResolvedValue(
    ok({
      shopGoodNoStatus: 1,
      priceTypeStatus: 1,
      list: [],
      priceList: [{ id: '1', groupName: '其他价格1', checked: 1 }],
    }),
  )
  await open()
  button('快捷改价')!.click()
  // With the right, a missing price reads as a dash; without it, the same item shows a hidden
  // price.
  await vi.waitFor(() => expect(button('修改其他价格1')!.textContent!.trim()).toBe(shown))
})

test.each([
  ['fails', () => Promise.reject(new Error('no reception'))],
  ['has no data', () => Promise.resolve(ok(null as never))],
])(
  'when a renewal %s the old item can be read, but nothing can be done with it before it has come',
  async (_, answer) => {
    vi.spyOn(console, 'error').mockReturnValue()
    await open()
    // A button inside an inert part is still in the document but can't be used, so it doesn't
    // count.
    const actions = () =>
      ['编辑', '打印', '去开单', '更多操作'].filter((name) => button(name) && !button(name)!.closest('[inert]'))
    expect(actions()).toHaveLength(4)
    // The choice made here has to survive the reloading, which the last check looks for.
    button('隐藏/显示价格')!.click()
    // This holds for one call: the retry further down gets the good answer from `beforeEach`
    // again.
    vi.mocked(goodService.getGoodBaseDetail).mockImplementationOnce(answer)
    dispatchRefreshEvent('goodPage')
    // The renewal has begun but its answer isn't in, and that alone takes no action away.
    expect(actions()).toHaveLength(4)
    await vi.waitUntil(() => button('重新加载'))
    expect(actions()).toEqual([])
    // The item loaded before stays on view after the failure.
    expect(document.body.textContent).toContain('Kelly 28')
    button('重新加载')!.click()
    await vi.waitFor(() => expect(actions()).toHaveLength(4), 5000)
    expect(document.body.textContent).not.toContain('综合成本') // a customer may be looking on
  },
)
