import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { mountInPage, startPages } from '@/components/testing'
import type { ChatImageHit, MarketSkuArchive } from '@/models/check-market'
import { checkMarketService } from '@/services/check-market'
import { imService } from '@/services/im'
import { ok } from '@/services/testing'
import { bus, openPage } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import MarketDetail from './market-detail.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openPage: vi.fn() }))
const told = vi.fn()
const stop = bus.on('REFRESH_EVENT', told)
afterEach(() => {
  stop()
  vi.restoreAllMocks()
})

test('what did not come is no answer: no price is missing, nothing counted, and each block asks again for itself', async () => {
  const refused = { code: 500, msg: '', data: null }
  const blocks = [
    vi
      .spyOn(checkMarketService, 'getSearchMarketAnalyses')
      .mockResolvedValueOnce(refused)
      .mockResolvedValue(ok({ levelName: '' })),
    vi
      .spyOn(checkMarketService, 'getSearchMarketSkuDetail')
      .mockResolvedValueOnce(refused)
      .mockResolvedValue(ok({ skuName: 'Kelly 28', price: 0 } as MarketSkuArchive)),
    vi
      .spyOn(imService, 'searchAliCloudImages')
      .mockResolvedValueOnce(refused)
      .mockResolvedValue(
        ok(
          Array.from(
            { length: 7 },
            (_, at) =>
              ({
                imgUrl: `blob:${at}`,
                userId: '9',
                userName: '梁思远',
                portraitUri: '',
                msgTimestamp: 1,
                msgUid: `${at}`,
              }) satisfies ChatImageHit,
          ),
        ),
      ),
    vi
      .spyOn(checkMarketService, 'getSearchMarketB2BSimilar')
      .mockResolvedValueOnce(refused)
      .mockResolvedValue(ok({ list: [], total: 0 })),
  ]
  const view = mountInPage(MarketDetail, { props: { skuNo: 'V1' } })
  await flushPromises()
  expect(view.text()).not.toMatch(/暂无|\(0\)/)
  expect(told).not.toHaveBeenCalled()

  for (const retry of view.findAll('button').filter((button) => button.text() === '重新加载'))
    await retry.trigger('click')
  await flushPromises()
  expect(blocks.map(({ mock }) => mock.calls.length)).toEqual([2, 2, 2, 2])
  expect(view.text()).toMatch(/实时供求\(7\)橱窗商品\(0\).*Kelly 28暂无公价.*暂无市场行情.*查看更多.*暂无商品/)
  expect(told).toHaveBeenCalledOnce()
  expect(told.mock.calls[0]![0]).toContain('marketPrice')

  const pictures = view.findAll('[data-section=group] .pictures button')
  expect(pictures).toHaveLength(6)
  await pictures[5]!.trigger('click')
  const [path, query] = vi.mocked(openPage as OwnPages['openPage']).mock.lastCall!
  expect([path, query!.current, query!.urls.length]).toEqual(['pages/check-market/preview', 5, 7])
})

test('the showcase goes on after each jump to its end', async () => {
  vi.spyOn(checkMarketService, 'getSearchMarketAnalyses').mockRejectedValue('')
  vi.spyOn(checkMarketService, 'getSearchMarketSkuDetail').mockRejectedValue('')
  vi.spyOn(imService, 'searchAliCloudImages').mockRejectedValue('')
  vi.spyOn(console, 'error').mockReturnValue()
  const ask = vi.spyOn(checkMarketService, 'getSearchMarketB2BSimilar').mockImplementation(async ({ pageIndex }) => {
    const list = Array.from({ length: 20 }, (_, at) => ({
      productId: `${pageIndex}-${at}`,
      imgUrl: '',
      conditionName: '',
      productName: 'Kelly 28',
      sellPrice: 1,
    }))
    return { code: 200, msg: '', data: { list, total: 100 } }
  })
  await startPages({ home: { render: () => null }, detail: MarketDetail }).then((shell) =>
    shell.open('detail?skuNo=V1'),
  )
  const scroller = document.querySelector('[data-path=detail] .scroll-list')!
  const shown = (count: number) =>
    vi.waitFor(() => expect(scroller.querySelectorAll('.goods > button')).toHaveLength(count))
  await shown(20)
  for (const page of [2, 3]) {
    expect(ask).toHaveBeenCalledTimes(page - 1)
    scroller.scrollTop = scroller.scrollHeight
    await shown(20 * page)
  }
})
