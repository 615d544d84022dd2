import { type Component, h, onMounted } from 'vue'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startPages } from '@/components/testing'
import { dailyIeService } from '@/services/daily-ie'
import { inventoryService } from '@/services/inventory'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { type PagePath, openPage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import DailyList from './daily-ie/list/list.vue'
import ReservationList from './reserve/list.vue'
import SaleList from './sell/list/list.vue'
import TransferList from './shifting-parking/list/list.vue'

const days = ['2026-01-05', '2026-01-19']
const none = { list: [], total: 0 }

// These lists begin with a period, such as this month, whose chip goes before the days of the filter page.
const lists: [PagePath, Component, PagePath, string, () => { mock: { lastCall?: unknown } }][] = [
  [
    'pages/daily-ie/list/list',
    DailyList,
    'pages/daily-ie/list/filter',
    'time',
    () =>
      vi
        .spyOn(dailyIeService, 'getExpenseList')
        .mockResolvedValue(ok({ ...none, surplus: '', income: '', expend: '' })),
  ],
  [
    'pages/shifting-parking/list/list',
    TransferList,
    'pages/shifting-parking/filter/filter',
    'operateTimeRange',
    () => vi.spyOn(inventoryService, 'getTransferList').mockResolvedValue(ok(none)),
  ],
  [
    'pages/sell/list/list',
    SaleList,
    'pages/sell/list/filter',
    'sellTimeRange',
    () => vi.spyOn(orderService, 'getOrderNewList').mockResolvedValue(ok(none)),
  ],
  [
    'pages/reserve/list',
    ReservationList,
    'pages/reserve/filter/filter',
    'sellTimeRange',
    () => vi.spyOn(orderService, 'getReserveList').mockResolvedValue(ok(none)),
  ],
]
const asksForDays = (rows: { mock: { lastCall?: unknown } }) =>
  expect.poll(() => JSON.stringify(rows.mock.lastCall)).toContain(`"startTime":"${days[0]}","endTime":"${days[1]}"`)

test.each(lists)('%s shows the days that it is opened with', async (list, component, _, section, listen) => {
  const rows = listen()
  await startPages({ home: { render: () => '' }, [list]: component })
  await openPage(list, { defaultQuery: { [section]: days } } as never)
  await asksForDays(rows)
})

test.each(lists)('%s shows the days that were chosen on its filter page', async (...given) => {
  const [list, component, filterPage, section, listen] = given
  const rows = listen()
  const filter = {
    setup() {
      const { answer } = useAnswerPage()
      onMounted(() => void answer({ [section]: days }))
      return () => h('p')
    },
  }
  await startPages({ home: { render: () => '' }, [list]: component, [filterPage]: filter })
  await openPage(list)
  await page.getByText('筛选', { exact: true }).click()
  await asksForDays(rows)
})
