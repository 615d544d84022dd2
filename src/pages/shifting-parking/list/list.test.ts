import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages, tapText } from '@/components/testing'
import type { TransferSummary } from '@/models/transfer'
import { inventoryService } from '@/services/inventory'
import { ok } from '@/services/testing'
import { wareHouseService } from '@/services/warehouse'
import { openPage } from '@/shell'
import { useUserStore } from '@/store/user'
import { today as day } from '@/utils/day'
import { toTransferQuery } from '../sections'
import TransferList from './list.vue'

const today = { startTime: day(), endTime: day() }

test("the list begins with one's own transfers of today; the figures follow its days only, and can be those of the whole shop", async () => {
  useUserStore().permission.powerList = ['products_stocktransfer_all']
  vi.spyOn(wareHouseService, 'loadWareHouse').mockResolvedValue(ok({ list: [], total: 0 }))
  const rows = vi.spyOn(inventoryService, 'getTransferList').mockResolvedValue(ok({ list: [], total: 0 }))
  const figures = vi
    .spyOn(inventoryService, 'getTransferStatistics')
    .mockImplementation(async (scope) =>
      ok<TransferSummary[]>(scope?.operateTimeRange ? [{ productCount: 3, wareHouseCount: 2, operatorCount: 1 }] : []),
    )
  const parts = vi
    .spyOn(inventoryService, 'getStatisticsByType')
    .mockResolvedValue(ok([{ name: '徐汇门店仓', productCount: 3 }]))
  await startPages({ home: { render: () => '' }, 'pages/shifting-parking/list/list': TransferList })
  await openPage('pages/shifting-parking/list/list')
  await expect.element(page.getByText('移库商品')).toBeVisible()
  expect(rows.mock.lastCall![0]).toMatchObject({ iQueryOwn: 1, select: { operateTimeRange: today } })
  expect(figures).toHaveBeenLastCalledWith({ operateTimeRange: today, iQueryOwn: 1 })
  expect(document.querySelector('.figures')!.textContent).not.toContain('移库人')

  await tapText('切换全店')
  await expect.element(page.getByText('移库人')).toBeVisible()
  expect([rows.mock.calls.length, figures.mock.lastCall]).toEqual([1, [{ operateTimeRange: today }]])
  await tapText('移入仓库')
  await expect.element(page.getByText('徐汇门店仓')).toBeVisible()
  expect(parts).toHaveBeenLastCalledWith({ operateTimeRange: today, statisticsType: 1, pageIndex: 1, pageSize: 20 })
  await page.getByRole('button', { name: '关闭' }).click()

  await tapText('今日移库')
  await expect.element(page.getByText('请筛选移库日期范围后查看')).toBeVisible()
  expect(document.querySelector('.figures')).toBeNull()
})

const nothing = {
  shopIds: [],
  oldWareHouseIds: [],
  targetWareHouseIds: [],
  operators: [],
  providers: [],
  brands: [],
  categorys: [],
  sources: [],
  newOrOlds: [],
  tagList: { lookList: [], lookNotList: [] },
}
test.each([
  ['nothing', {}, { ...nothing, operateTimeRange: {} }],
  [
    'a period, which goes before days',
    { period: 1, operateTimeRange: ['2026-01-01', undefined] as [string, undefined] },
    { ...nothing, operateTimeRange: today },
  ],
  [
    'what the page with all filters answers',
    {
      operateTimeRange: ['2026-01-01', undefined] as [string, undefined],
      wareHouseId: [{ id: 'w1' }],
      provider: [{ customerId: 'c1' }],
      tagList: [
        { id: 't1', type: 1 },
        { id: 't2', type: 2 },
      ],
      source: [3],
      trackStatus: [2],
    },
    {
      ...nothing,
      operateTimeRange: { startTime: '2026-01-01' },
      targetWareHouseIds: ['w1'],
      providers: ['c1'],
      tagList: { lookList: ['t1'], lookNotList: ['t2'] },
      sources: [3],
      trackStatus: [2],
    },
  ],
])('the server is asked for %s', (_, filter, select) => {
  expect(JSON.parse(JSON.stringify(toTransferQuery(filter)))).toEqual({ wareHouseIds: [], select })
})
